import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { ItemRepository } from '@/data/items/itemRepository';
import { LedgerQueries } from '@/data/ledger/ledgerQueries';
import { PartyRepository } from '@/data/parties/partyRepository';

const LOW_STOCK_ROWS = 5;

/** The queries of the home screen. They cover all firms and godowns. */
export const dashboardQueries = (companyId: string, today: string) => ({
  cash: LedgerQueries.cashAndBankQuery(companyId),
  sales: InvoiceRepository.totalsQuery({ companyId, docType: 'sale', from: today, to: today, today }),
  suppliers: PartyRepository.totalsQuery(companyId, 'supplier'),
  lowCount: ItemRepository.lowStockCountQuery(companyId),
  lowItems: ItemRepository.itemsQuery({ companyId, stockFilter: 'lowStock', sort: 'stockAsc', limit: LOW_STOCK_ROWS }),
});
