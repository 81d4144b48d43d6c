import { v7 } from 'uuid';
import { Hlc } from '@/data/clock';
import type { CompanyDatabase, SqlValue } from '@/data/database';
import { Finalizer } from '@/data/finalizer/finalizer';
import type { SqlQuery } from '@/data/sql';
import { documentInput, line } from '@/data/testing/books';
import { openTestCompany, shop } from '@/data/testing/company';
import { overheard } from '@/data/testing/statements';
import { measure } from './measure';

const bills = 10_000;

/** Rows per bill with their columns, as SQL over the bill's number `b` and the row's number `k`. */
const trade: [table: string, perBill: number, columns: Record<string, string>][] = [
  [
    'invoices',
    1,
    { doc_type: "'sale'", status: "'finalized'", doc_date: "'2025-05-01'", party_id: "'p' || (b % 500)" },
  ],
  ['invoice_lines', 5, { invoice_id: "'invoices-' || b || '-0'", line_no: 'k + 1', item_id: "'i' || ((b + k) % 300)" }],
  ['invoice_taxes', 2, { invoice_id: "'invoices-' || b || '-0'", gst_rate: "'18'" }],
  ['journal_entries', 1, { source_type: "'invoice'", source_id: "'invoices-' || b || '-0'" }],
  ['journal_lines', 10, { entry_id: "'journal_entries-' || b || '-0'", account_code: "'SALES'", debit_minor: 'k' }],
  ['stock_movements', 5, { source_type: "'invoice'", source_id: "'invoices-' || b || '-0'", qty_delta: "'-1'" }],
];

/** Two years of a busy shop: 100,000 journal lines and 50,000 stock movements. */
async function trades(db: CompanyDatabase) {
  for (const [table, perBill, columns] of trade) {
    const fields = Object.entries({ company_id: `'${shop.companyId}'`, ...columns });
    const data = fields.map(([name, value]) => `'${name}', ${value}`).join(', ');
    await db.execute(
      `WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < ${bills * perBill - 1}),
        row(b, k) AS (SELECT i / ${perBill}, i % ${perBill} FROM n)
        INSERT INTO ps_data__${table} (id, data) SELECT '${table}-' || b || '-' || k, json_object(${data}) FROM row`,
    );
  }
}

const names = ['soap', 'oil', 'cup', 'plain'] as const;
const sale = documentInput('sale', {
  lines: Array.from({ length: 10 }, (_, n) => line(names[n % 4] ?? 'soap', `${n + 1}`)),
  receivedRows: [{ mode: 'cash', amountMinor: 10_000n }],
});

const db = await openTestCompany();
await trades(db);
let statements: SqlQuery[] = [];
let made = new Set<SqlValue>();
const finalizer = new Finalizer({
  db: overheard(db, (sql, params) => statements.push({ sql, params })),
  hlc: new Hlc(shop.deviceId),
  deviceId: shop.deviceId,
  uuid: () => {
    const id = v7();
    made.add(id);
    return id;
  },
});

/**
 * Measures an operation on a bill beside the bare statements that it has just issued, which run again on a twin of the bill,
 * with ids of their own.
 */
async function beside(name: string, work: (id: string) => Promise<unknown>, before: (id: string) => Promise<unknown>) {
  const pairs = Array.from({ length: 18 }, () => ({ id: v7(), twin: v7() }));
  for (const { id, twin } of pairs) {
    await before(id);
    await before(twin);
  }
  let turn = 0;
  await measure(
    name,
    () => {
      statements = [];
      made = new Set();
      return work(pairs[turn]?.id ?? '');
    },
    async () => {
      const { id, twin } = pairs[turn++] ?? { id: '', twin: '' };
      const ids = new Map<SqlValue, string>([[id, twin], ...[...made].map((old) => [old, v7()] as const)]);
      await db.writeTransaction(async (tx) => {
        for (const { sql, params } of statements) {
          const own = params.map((value) => ids.get(value) ?? value);
          await (/^\s*SELECT/.test(sql) ? tx.getAll(sql, own) : tx.execute(sql, own));
        }
      });
    },
  );
  console.log(`  ${statements.length} statements`);
}

await beside(
  'save a sale of 10 lines',
  (id) => finalizer.finalizeNew(sale, { id }),
  async () => {},
);
await beside(
  'amend it',
  (id) => finalizer.amendInvoice(id, { ...sale, notes: 'Thank you' }),
  (id) => finalizer.finalizeNew(sale, { id }),
);
await beside(
  'cancel it',
  (id) => finalizer.cancelInvoice(id, 'Returned'),
  (id) => finalizer.finalizeNew(sale, { id }),
);
await db.close();
