import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { Hlc } from '../store/clock';
import { documentInput, line, now, openBooks } from '../testing/books';
import { shop } from '../testing/company';
import { read } from '../testing/read';
import type { LineBatch } from './batches';
import { BatchSerialRepository } from './batchSerialRepository';
import { StockRepository } from './stockRepository';

const { orgId, companyId } = shop;

async function openPharmacy() {
  const { db, finalizer } = await openBooks();
  const stock = new StockRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  const syrup = (qty: string, batch: LineBatch) => ({ lines: [line('syrup', qty, { batch })] });
  return {
    buy: (id: string, qty: string, batch: LineBatch) =>
      finalizer.finalizeNew(documentInput('purchase', syrup(qty, batch)), { id }),
    sell: (id: string, qty: string, batch: LineBatch) =>
      finalizer.finalizeNew(documentInput('sale', syrup(qty, batch)), { id }),
    returnGoods: (id: string, qty: string, batch: LineBatch) =>
      finalizer.finalizeNew(documentInput('credit_note', syrup(qty, batch)), { id }),
    deletePurchase: (id: string) => finalizer.deleteInvoice(id),
    /** Passes the id of the line's batch, like the form. */
    change: async (id: string, docType: 'purchase' | 'sale', qty: string, batch: LineBatch) => {
      const { batch_id } = await db.get('SELECT batch_id FROM invoice_lines WHERE invoice_id = ?', [id]);
      return finalizer.amendInvoice(id, documentInput(docType, syrup(qty, { ...batch, id: `${batch_id}` })));
    },
    open: (qty: string, batch: LineBatch) =>
      stock.recordOpeningStock({
        ...{ orgId, companyId, branchId: shop.godownId, itemId: shop.syrup, qty: toDecimal(qty), asOf: now },
        ...{ costPerUnit: toDecimal('1'), batches: [{ batch, qty: toDecimal(qty) }] },
      }),
    /** Stock of each batch, e.g. "B1 2026-05-01: 8". Empty batches are left out. */
    stockByBatch: async () => {
      const query = BatchSerialRepository.batchesQuery(companyId, shop.syrup);
      const batches = await read(db, query, BatchSerialRepository.mapBatches);
      return batches.flatMap(({ batchNo, expDate, stock: qty }) =>
        qty === '0' ? [] : `${batchNo} ${expDate}: ${qty}`,
      );
    },
    storedDetails: async (id: string) => db.get('SELECT batch_snapshot FROM invoice_lines WHERE invoice_id = ?', [id]),
  };
}

const expiresMay = { batchNo: 'B1', mrp: '80', expDate: '2026-05-01' };
const expiresJune = { ...expiresMay, expDate: '2026-06-01' };

test('a batch number typed on a sale finds the stored batch, and the bill gets its expiry date', async () => {
  const { buy, sell, change, stockByBatch, storedDetails } = await openPharmacy();
  await buy('p1', '20', expiresMay);
  await sell('s1', '0.5', expiresMay);
  await sell('s2', '10', { batchNo: ' b1' });
  expect(await stockByBatch()).toEqual(['B1 2026-05-01: 9.5']);
  expect(await storedDetails('s2')).toMatchObject({ batch_snapshot: expect.stringContaining('"exp":"2026-05-01"') });
  await buy('p2', '4', { batchNo: 'B1', expDate: '2027-01-01' });
  // Two batches have this number now. The bill keeps its batch.
  await change('s2', 'sale', '9', expiresMay);
  expect(await stockByBatch()).toEqual(['B1 2026-05-01: 10.5', 'B1 2027-01-01: 4']);
});

test('a purchase that is entered after the first sale adds its goods to the batch that was sold', async () => {
  const { buy, sell, stockByBatch } = await openPharmacy();
  await sell('s1', '2', { batchNo: 'b1' });
  await buy('p1', '10', expiresMay);
  await sell('s2', '1', expiresMay);
  expect(await stockByBatch()).toEqual(['B1 2026-05-01: 7']);
});

test('an expiry date corrected on the purchase also applies to goods that were already sold', async () => {
  const { buy, sell, change, stockByBatch } = await openPharmacy();
  await buy('p1', '10', expiresMay);
  await sell('s1', '2', expiresMay);
  expect(await change('p1', 'purchase', '10', expiresJune)).not.toHaveProperty('soldStays');
  expect(await stockByBatch()).toEqual(['B1 2026-06-01: 8']);
  await change('s1', 'sale', '3', expiresMay);
  await sell('s2', '1', expiresJune);
  await buy('p2', '5', expiresJune);
  expect(await stockByBatch()).toEqual(['B1 2026-06-01: 11']);
});

test('a purchase that is deleted and entered again with another expiry date corrects the goods that were already sold', async () => {
  const { buy, sell, deletePurchase, stockByBatch } = await openPharmacy();
  await buy('p1', '10', expiresMay);
  await sell('s1', '2', expiresMay);
  await deletePurchase('p1');
  await buy('p2', '10', expiresJune);
  await buy('p3', '5', { ...expiresMay, expDate: '2027-01-01' });
  expect(await stockByBatch()).toEqual(['B1 2026-06-01: 8', 'B1 2027-01-01: 5']);
});

test('a bill keeps its batch when it is changed or returned after the batch was corrected', async () => {
  const { buy, sell, change, returnGoods, stockByBatch } = await openPharmacy();
  await sell('s1', '1', { batchNo: 'B1' });
  await buy('p1', '10', expiresMay);
  await sell('s2', '2', expiresMay);
  await change('p1', 'purchase', '10', expiresJune);
  await change('s2', 'sale', '3', expiresMay);
  await returnGoods('r1', '1', expiresMay);
  expect(await stockByBatch()).toEqual(['B1 2026-06-01: 7']);
  await buy('p2', '4', expiresMay);
  await change('s2', 'sale', '2', expiresMay);
  expect(await stockByBatch()).toEqual(['B1 2026-06-01: 8', 'B1 2026-05-01: 4']);
});

test('a number that a batch had by mistake can be used for the right batch after the correction', async () => {
  const { buy, sell, change, stockByBatch } = await openPharmacy();
  await buy('p1', '10', { batchNo: 'B2' });
  await change('p1', 'purchase', '10', { batchNo: 'B1' });
  await buy('p2', '5', { batchNo: 'B2' });
  await sell('s1', '1', { batchNo: 'B2' });
  await change('p2', 'purchase', '6', { batchNo: 'B2' });
  expect(await stockByBatch()).toEqual(['B1 null: 10', 'B2 null: 5']);
});

test.each<[string, LineBatch, string]>([
  ['the batch number', { ...expiresMay, batchNo: 'B11' }, 'B11 2026-05-01: 8'],
  ['an expiry date that the batch does not have', { batchNo: 'B1' }, 'B1 null: 8'],
])('correcting %s keeps the batch, on a purchase and in an opening stock', async (_, corrected, stockByBatch) => {
  const bought = await openPharmacy();
  await bought.buy('p1', '10', expiresMay);
  await bought.sell('s1', '2', expiresMay);
  await bought.change('p1', 'purchase', '10', corrected);
  const opened = await openPharmacy();
  await opened.open('10', expiresMay);
  await opened.sell('s1', '2', expiresMay);
  await opened.open('10', corrected);
  expect([await bought.stockByBatch(), await opened.stockByBatch()]).toEqual([[stockByBatch], [stockByBatch]]);
});

test('a batch from two purchases keeps its details, and correcting one purchase warns about goods that were already sold', async () => {
  const { buy, sell, change, stockByBatch } = await openPharmacy();
  await buy('p1', '10', expiresMay);
  await buy('p2', '5', expiresMay);
  await sell('s1', '7', expiresMay);
  expect(await change('p1', 'purchase', '10', expiresJune)).toHaveProperty('soldStays', true);
  expect(await stockByBatch()).toEqual(['B1 2026-05-01: -2', 'B1 2026-06-01: 10']);
});
