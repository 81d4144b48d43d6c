/*
 * Checks that changes waiting for upload keep their author, can be set aside while another user
 * works, and come back as they were. The tests save documents and payments through a finalizer,
 * which fills the upload queue `ps_crud`, and `noteAuthor` records whose changes follow.
 * Transactions then leave the queue from its oldest end, either by `complete` or by `setAside`,
 * and `requeue` puts one user's work back. Queue and book rows are compared whole, so a changed
 * id, order or value also fails.
 */
import { expect, test } from 'vitest';
import type { CompanyDatabase, QueuedTransaction } from '../store/database';
import { documentInput, finalizerOf, openBooks, paymentInput } from '../testing/books';
import { addRow, shop } from '../testing/company';
import { noteAuthor, originOf } from './authors';
import { forgetSetAside, requeue, setAside } from './setAside';
import { mapUnsent, unsentOfQuery, unsentPeople } from './waiting';

const person = (userId: string) => ({ userId, name: userId });

async function next(db: CompanyDatabase): Promise<QueuedTransaction> {
  const transaction = await db.getNextCrudTransaction();
  if (!transaction) throw new Error('nothing waits');
  return transaction;
}

/** The rows of documents and payments, with postings. */
async function books(db: CompanyDatabase) {
  const tables = ['invoices', 'invoice_lines', 'journal_lines', 'stock_movements', 'payments'];
  return Promise.all(tables.map((table) => db.getAll(`SELECT * FROM ${table} ORDER BY id`)));
}
const queue = (db: CompanyDatabase) => db.getAll('SELECT * FROM ps_crud ORDER BY id');

test("each queued change is attributed to the user who saved it, or to the record's creator if unknown", async () => {
  const { db, finalizer } = await openBooks();
  const sell = () => finalizer.finalizeNew(documentInput('sale'));
  const authors = async () => {
    const found: (string | null)[] = [];
    for (const { id } of await db.getAll('SELECT MIN(id) AS id FROM ps_crud GROUP BY tx_id ORDER BY id')) {
      // The transaction id is 0 for each lookup, so only `clientId`, the first queue id of the
      // transaction, can tell the authors apart. The entry does not point to the saved document,
      // so no creator is found for the first sale and its author is null.
      const crud = [{ clientId: Number(id), op: 'PATCH', table: 'items', id: '' } as const];
      found.push((await originOf(db, { transactionId: 0, crud })).userId);
    }
    return found;
  };
  await sell();
  expect((await originOf(db, await next(db))).userId).toBe(shop.userId);
  for (const userId of ['asha', 'asha', 'nobody', 'ravi', 'asha']) {
    await noteAuthor(db, person(userId));
    // "nobody" is noted but saves nothing, so the sale after it must count for ravi.
    if (userId !== 'nobody') await sell();
  }
  expect(await authors()).toEqual([null, 'asha', 'asha', 'ravi', 'asha']);
  const unsentOf = async (userId: string) => {
    const { sql, params } = unsentOfQuery(userId);
    return mapUnsent(await db.getAll(sql, params));
  };
  // Work of an unknown author counts for whoever asks: ravi has his own sale plus the first one,
  // and nobody has just the first one.
  expect([await unsentOf('ravi'), await unsentOf('nobody')]).toEqual([2, 1]);
  const remaining = [[...(await unsentPeople(db))].sort()];
  // Uploads run from the oldest: the unknown sale, asha's two, then ravi's. asha stays listed
  // throughout because her last sale is still queued.
  for (const _ of [1, 2, 3, 4]) {
    await (await next(db)).complete();
    remaining.push([...(await unsentPeople(db))].sort());
  }
  expect(remaining).toEqual([['', 'asha', 'ravi'], ['asha', 'ravi'], ['asha', 'ravi'], ['asha', 'ravi'], ['asha']]);
});

test('transactions that were set aside are queued again unchanged, before later ones, and their numbers are not reused', async () => {
  const { db, finalizer } = await openBooks();
  await noteAuthor(db, person('asha'));
  const { invoiceId } = await finalizer.finalizeNew(documentInput('sale'));
  await finalizer.amendInvoice(invoiceId, documentInput('sale', { notes: 'twice' }));
  await finalizer.finalizePayment(paymentInput(500n));
  const [saved, queued] = [await books(db), await queue(db)];

  await noteAuthor(db, person('ravi'));
  for (const _ of [1, 2, 3]) {
    const transaction = await next(db);
    // ravi is noted by now, but these changes were queued before that, so their origin must still
    // be asha.
    const origin = { ...(await originOf(db, transaction)), syncedThrough: '7' };
    // Two browser tabs may both set the transaction aside.
    for (const _page of [1, 2]) await setAside(db, transaction, origin);
  }
  expect(await queue(db)).toEqual([]);
  // Does what the sync client would do now: removes the rows, since the service does not have them.
  for (const { row_type: table } of await db.getAll('SELECT DISTINCT row_type FROM ps_updated_rows')) {
    await db.execute(`DELETE FROM ps_data__${table} WHERE data ->> 'sync_status' = 'pending'`);
  }
  const ravis = finalizerOf(db);
  // asha's sale and payment each took number 1, and deleting her pending rows must not free it.
  expect(await ravis.finalizeNew(documentInput('sale'))).toMatchObject({ number: '2' });
  expect(await ravis.finalizePayment(paymentInput(100n))).toMatchObject({ number: '2' });
  const laterQueue = await queue(db);

  await requeue(db, 'ravi');
  // The work set aside belongs to asha, so ravi's request leaves the queue as it is.
  expect(await queue(db)).toEqual(laterQueue);
  for (const _ of ['once', 'and no more']) await requeue(db, 'asha');
  // asha's rows return once despite two calls, and ahead of ravi's, so uploads keep the order in
  // which the work was saved.
  expect(await queue(db)).toEqual([...queued, ...laterQueue]);
  const reached = await db.getAll('SELECT next_number FROM number_series');
  // Both series gave out 1 and 2, so restoring asha's rows must not set them back to 2.
  expect(reached.map((series) => series.next_number)).toEqual([3, 3]);
  const booksAfter = await books(db);
  // Keeps only the rows whose ids were in asha's snapshot, which leaves out what ravi added since.
  expect(booksAfter.map((rows, table) => rows.filter(({ id }) => saved[table]?.some((row) => row.id === id)))).toEqual(
    saved,
  );

  const first = await next(db);
  expect(await originOf(db, first)).toMatchObject({ userId: 'asha', syncedThrough: '7', wasSetAside: true });
  await first.complete();
  await forgetSetAside(db, first);
  expect(await db.getAll('SELECT id FROM set_aside')).toHaveLength(2);
});

test('the service learns the next number of a shared series, even if its bills are set aside', async () => {
  const { db, finalizer } = await openBooks();
  const series = { id: 'series', firm_id: shop.firmId, doc_type: 'sale', fy: '25-26', prefix: '', next_number: 5 };
  await addRow(db, 'number_series', series);
  await finalizer.finalizeNew(documentInput('sale'));
  await setAside(db, await next(db), { userId: 'asha', name: '', syncedThrough: null });
  // Puts the series back to 5, although the bill that was set aside has already used 5. The cursor
  // must therefore be 6.
  await db.execute('DELETE FROM ps_data__number_series');
  await addRow(db, 'number_series', series);
  expect(await finalizer.sharedCursors(shop.companyId)).toEqual([{ seriesId: 'series', nextNumber: 6 }]);
});
