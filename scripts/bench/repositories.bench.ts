import { BankRepository } from '@/data/cashbank/bankRepository';
import type { InvoiceListFilter } from '@/data/documents/invoiceFilter';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import type { ItemFilter } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import { PartyTransactions } from '@/data/parties/partyTransactions';
import { PaymentRepository } from '@/data/payments/paymentRepository';
import { type SqlQuery, sql } from '@/data/store/sql';
import { dashboardQueries } from '@/features/home/dashboardQueries';
import { busy, openLargeCompany } from './largeCompany';
import { measure } from './measure';

const { companyId, partyId, bankId, today } = busy;
const limit = 300;
const db = await openLargeCompany();
const run = (...queries: SqlQuery[]) => Promise.all(queries.map((query) => db.getAll(query.sql, query.params)));

/**
 * The baseline for each list: reads the stored columns of 300 documents through an index, with the names of their
 * parties.
 */
const floor = sql`SELECT i.id, i.doc_type, i.number, i.status, i.doc_date, i.doc_time, i.due_date, i.party_id,
    p.name AS party_name, i.billing_name, i.payment_mode, i.grand_total_minor, i.revision, i.sync_status, i.created_at,
    i.supplier_bill_no, i.received_mode, i.received_split, i.received_minor, i.loyalty_value_minor
  FROM invoices i LEFT JOIN parties p ON p.id = i.party_id
  WHERE i.company_id = ${companyId} AND i.doc_type = 'sale' ORDER BY i.doc_date DESC LIMIT ${limit}`;

const sales = { companyId, docType: 'sale', today, limit } as const;
const salesList = (more: Partial<InvoiceListFilter> = {}) => {
  const filter = { ...sales, ...more };
  return [
    InvoiceRepository.invoicesQuery(filter),
    InvoiceRepository.invoicesCountQuery(filter),
    InvoiceRepository.totalsQuery(filter),
  ];
};
const itemsList = (more: Partial<ItemFilter>) => {
  const filter = { companyId, kind: 'goods', includeInactive: true, limit, ...more };
  return [ItemRepository.itemsQuery(filter), ItemRepository.itemsCountQuery(filter)];
};
const payments = { companyId, limit };

const lists: Record<string, SqlQuery[]> = {
  'sales of a month with count and totals, as the list opens': salesList({ from: '2025-12-01', to: today }),
  'all sales, first page': [InvoiceRepository.invoicesQuery(sales)],
  'all sales, first page with its count, as the list first shows (at most 3 times)': salesList().slice(0, 2),
  'all sales, first page with count and totals': salesList(),
  'the same while "bina" is typed': salesList({ search: 'bina' }),
  'the same while "1,250" is typed': salesList({ search: '1,250' }),
  'payments with count and totals': [
    PaymentRepository.paymentsQuery(payments),
    PaymentRepository.paymentsCountQuery(payments),
    PaymentRepository.totalsQuery(payments),
  ],
  'parties by balance': [PartyRepository.partiesQuery({ companyId, sort: 'balanceDesc', limit })],
  'items with stock': [ItemRepository.itemsQuery({ companyId, limit })],
  'items with their count while "rice" is typed (at most 10 times)': itemsList({ search: 'rice' }),
  'items in stock, the most first (at most 25 times)': itemsList({ stockFilter: 'inStock', sort: 'stockDesc' }),
  'items out of stock, the least first (at most 25 times)': itemsList({ stockFilter: 'outOfStock', sort: 'stockAsc' }),
  "one party's statement with its count": [
    PartyTransactions.windowQuery(companyId, partyId, limit, 0, { today }),
    PartyTransactions.countQuery(companyId, partyId, { today }),
  ],
  "one bank's transactions": [BankRepository.transactionsQuery(bankId, limit, 0)],
  ...Object.fromEntries(
    Object.entries(dashboardQueries(companyId, today)).map(([name, query]) => [`home, ${name}`, [query]]),
  ),
};
for (const [name, queries] of Object.entries(lists)) {
  await measure(
    name,
    () => run(...queries),
    () => run(floor),
  );
}
await db.close();
