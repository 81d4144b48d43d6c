import { expect, test } from 'vitest';
import { documentInput, openBooks, paymentInput } from '../../testing/books';
import { anyLinkCount, assertOrderAdvanceKept, linkCount, sourcesAdvance } from './linkCounts';

type Books = Awaited<ReturnType<typeof openBooks>>;

const counts = async ({ db }: Books, id: string) =>
  db.writeTransaction(async (tx) => [
    await linkCount(tx, id),
    await anyLinkCount(tx, await tx.get('SELECT * FROM invoices WHERE id = ?', [id])),
  ]);

test('receipts, set-offs and returns count as links of a sale, and the sale as a link of its return', async () => {
  const books = await openBooks();
  const { finalizer } = books;
  await finalizer.finalizeNew(documentInput('sale'), { id: 'sale' });
  expect(await counts(books, 'sale')).toEqual([0, 0]);
  await finalizer.finalizePayment(paymentInput(1_800n, { links: [{ invoiceId: 'sale', amountMinor: 1_800n }] }));
  expect(await counts(books, 'sale')).toEqual([1, 1]);
  const billLinks = [{ invoiceId: 'sale', amountMinor: 10_000n }];
  await finalizer.finalizeNew(documentInput('credit_note', { refInvoiceId: 'sale', billLinks }), { id: 'note' });
  expect([await counts(books, 'sale'), await counts(books, 'note')]).toEqual([
    [2, 3],
    [1, 2],
  ]);
});

test('the advance of an order counts for its bill, and the order cannot be cancelled until the bill is', async () => {
  const { db, finalizer } = await openBooks();
  const order = documentInput('sale_order', { receivedRows: [{ mode: 'cash', amountMinor: 50_00n }] });
  await finalizer.finalizeNew(order, { id: 'order' });
  const assertKept = () =>
    db.writeTransaction(async (tx) =>
      assertOrderAdvanceKept(tx, await tx.get("SELECT * FROM invoices WHERE id = 'order'")),
    );
  await assertKept();
  const receivedRows = [{ mode: 'advance', amountMinor: 50_00n }];
  const conversion = { sources: ['order'], bulk: false };
  await finalizer.finalizeNew(documentInput('sale', { receivedRows, conversion }), { id: 'bill' });
  const advanceOf = (id: string) => db.writeTransaction((tx) => sourcesAdvance(tx, id));
  expect([await advanceOf('bill'), await advanceOf('order')]).toEqual([50_00n, 0n]);
  await expect(assertKept()).rejects.toThrow(/^order_advance_billed$/);
  await finalizer.cancelInvoice('bill', 'Wrong customer');
  await assertKept();
});
