import { AccountRepository } from '@/data/accounts/accountRepository';
import { BankRepository } from '@/data/banks/bankRepository';
import type { Hlc } from '@/data/clock';
import { CompanyRepository } from '@/data/companyRepository';
import type { CompanyDatabase } from '@/data/database';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { ExpenseItemRepository } from '@/data/expenses/expenseItemRepository';
import { PartyRateRepository } from '@/data/expenses/partyRateRepository';
import { UnitConversionRepository } from '@/data/expenses/unitConversionRepository';
import { FirmRepository } from '@/data/firms/firmRepository';
import { ItemRepository } from '@/data/items/itemRepository';
import { LedgerQueries } from '@/data/ledgerQueries';
import { LoyaltyRepository } from '@/data/loyalty/loyaltyRepository';
import { MasterRepository } from '@/data/masters/masterRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import { ItemImageRepository } from '@/data/pictures/itemImageRepository';
import { PrintingRepository } from '@/data/printing/printingRepository';
import { HelpRepository } from '@/data/settings/helpRepository';
import { SettingsRepository } from '@/data/settings/settingsRepository';
import { StockRepository } from '@/data/stockRepository';
import { TaxRepository } from '@/data/taxes/taxRepository';

/** One repository of each kind, all over the same database and clock. */
export function createRepos(db: CompanyDatabase, hlc: Hlc, deviceId: string) {
  const device = { deviceId };
  return {
    company: new CompanyRepository(db, hlc),
    firms: new FirmRepository(db, hlc),
    items: new ItemRepository(db, hlc),
    itemImages: new ItemImageRepository(db, hlc),
    masters: new MasterRepository(db, hlc),
    settings: new SettingsRepository(db, hlc),
    tax: new TaxRepository(db, hlc),
    stock: new StockRepository(db, hlc, device),
    help: new HelpRepository(db),
    ledger: new LedgerQueries(db),
    parties: new PartyRepository(db, hlc, device),
    loyalty: new LoyaltyRepository(db, hlc),
    invoices: new InvoiceRepository(db, hlc),
    printing: new PrintingRepository(db, hlc),
    accounts: new AccountRepository(db, hlc, device),
    banks: new BankRepository(db, hlc, device),
    expenseItems: new ExpenseItemRepository(db, hlc),
    partyRates: new PartyRateRepository(db, hlc),
    unitConversions: new UnitConversionRepository(db, hlc),
  };
}

export type CompanyRepos = ReturnType<typeof createRepos>;
