import { AccountRepository } from '@/data/cashbank/accountRepository';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { ExpenseItemRepository } from '@/data/cashbank/expenseItemRepository';
import { CompanyRepository } from '@/data/company/companyRepository';
import { FirmRepository } from '@/data/company/firmRepository';
import { HelpRepository } from '@/data/company/helpRepository';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { TaxRepository } from '@/data/company/taxRepository';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { ItemImageRepository } from '@/data/items/itemImageRepository';
import { ItemRepository } from '@/data/items/itemRepository';
import { MasterRepository } from '@/data/items/masterRepository';
import { UnitConversionRepository } from '@/data/items/unitConversionRepository';
import { LedgerQueries } from '@/data/ledger/ledgerQueries';
import { LoyaltyRepository } from '@/data/parties/loyaltyRepository';
import { PartyRateRepository } from '@/data/parties/partyRateRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import { PrintingRepository } from '@/data/printing/printingRepository';
import { StockRepository } from '@/data/stock/stockRepository';
import type { Hlc } from '@/data/store/clock';
import type { CompanyDatabase } from '@/data/store/database';

/** The repositories of a company. They use the same database, and those that write use the same clock. */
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
