import { v7 } from 'uuid';
import { Finalizer } from '@/data/finalizer/finalizer';
import { Hlc } from '@/data/store/clock';
import type { SqlValue } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { withStatementSpy } from '@/data/testing/statements';
import { openLargeCompany } from './largeCompany';
import { measure } from './measure';

/** How many times each measurement runs. */
const turns = { warmUp: 3, runs: 15 };

const names = ['soap', 'oil', 'cup', 'plain'] as const;
const sale = documentInput('sale', {
  lines: Array.from({ length: 10 }, (_, n) => line(names[n % 4] ?? 'soap', `${n + 1}`)),
  receivedRows: [{ mode: 'cash', amountMinor: 10_000n }],
});

const db = await openLargeCompany();
let statements: SqlQuery[] = [];
let newIds = new Set<SqlValue>();
const finalizer = new Finalizer({
  db: withStatementSpy(db, (sql, params) => statements.push({ sql, params })),
  hlc: new Hlc(shop.deviceId),
  deviceId: shop.deviceId,
  uuid: () => {
    const id = v7();
    newIds.add(id);
    return id;
  },
});

/** Compares an operation on a bill with its bare SQL statements, which run on a second, equal bill. */
async function measureOnBill(
  name: string,
  work: (id: string) => Promise<unknown>,
  before: (id: string) => Promise<unknown>,
) {
  const pairs = Array.from({ length: turns.warmUp + turns.runs }, () => ({ id: v7(), twin: v7() }));
  for (const { id, twin } of pairs) {
    await before(id);
    await before(twin);
  }
  let turn = 0;
  await measure(
    name,
    () => {
      statements = [];
      newIds = new Set();
      return work(pairs[turn]?.id ?? '');
    },
    async () => {
      const { id, twin } = pairs[turn++] ?? { id: '', twin: '' };
      const ids = new Map<SqlValue, string>([[id, twin], ...[...newIds].map((old) => [old, v7()] as const)]);
      await db.writeTransaction(async (tx) => {
        for (const { sql, params } of statements) {
          const twinParams = params.map((value) => ids.get(value) ?? value);
          await (/^\s*SELECT/.test(sql) ? tx.getAll(sql, twinParams) : tx.execute(sql, twinParams));
        }
      });
    },
    turns,
  );
  console.log(`  ${statements.length} statements`);
}

await measureOnBill(
  'save a sale of 10 lines',
  (id) => finalizer.finalizeNew(sale, { id }),
  async () => {},
);
await measureOnBill(
  'amend it',
  (id) => finalizer.amendInvoice(id, { ...sale, notes: 'Thank you' }),
  (id) => finalizer.finalizeNew(sale, { id }),
);
await measureOnBill(
  'cancel it',
  (id) => finalizer.cancelInvoice(id, 'Returned'),
  (id) => finalizer.finalizeNew(sale, { id }),
);
await db.close();
