import type { Hlc } from '@/data/clock';
import { CompanyRepository } from '@/data/companyRepository';
import type { CompanyDatabase } from '@/data/database';
import { ItemRepository } from '@/data/items/itemRepository';
import { LedgerQueries } from '@/data/ledgerQueries';
import { PartyRepository } from '@/data/parties/partyRepository';
import { ItemImageRepository } from '@/data/pictures/itemImageRepository';
import { StockRepository } from '@/data/stockRepository';

/** One repository of each kind, all over the same database and clock. */
export function createRepos(db: CompanyDatabase, hlc: Hlc, deviceId: string) {
  const device = { deviceId };
  return {
    company: new CompanyRepository(db, hlc),
    items: new ItemRepository(db, hlc),
    itemImages: new ItemImageRepository(db, hlc),
    stock: new StockRepository(db, hlc, device),
    ledger: new LedgerQueries(db),
    parties: new PartyRepository(db, hlc, device),
  };
}

export type CompanyRepos = ReturnType<typeof createRepos>;
