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
    takeBack: (id: string, qty: string, batch: LineBatch) =>
      finalizer.finalizeNew(documentInput('credit_note', syrup(qty, batch)), { id }),
    drop: (id: string) => finalizer.deleteInvoice(id),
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
    held: async () => {
      const query = BatchSerialRepository.batchesQuery(companyId, shop.syrup);
      const batches = await read(db, query, BatchSerialRepository.mapBatches);
      return batches.flatMap(({ batchNo, expDate, stock: qty }) =>
        qty === '0' ? [] : `${batchNo} ${expDate}: ${qty}`,
      );
    },
    printed: async (id: string) => db.get('SELECT batch_snapshot FROM invoice_lines WHERE invoice_id = ?', [id]),
  };
}

const may = { batchNo: 'B1', mrp: '80', expDate: '2026-05-01' };
const june = { ...may, expDate: '2026-06-01' };

test('a number that is typed alone is the batch that has it, and the bill tells its expiry', async () => {
  const { buy, sell, change, held, printed } = await openPharmacy();
  await buy('p1', '20', may);
  await sell('s1', '0.5', may);
  await sell('s2', '10', { batchNo: ' b1' });
  expect(await held()).toEqual(['B1 2026-05-01: 9.5']);
  expect(await printed('s2')).toMatchObject({ batch_snapshot: expect.stringContaining('"exp":"2026-05-01"') });
  await buy('p2', '4', { batchNo: 'B1', expDate: '2027-01-01' });
  // Two batches have this number now. The bill keeps the one that it had.
  await change('s2', 'sale', '9', may);
  expect(await held()).toEqual(['B1 2026-05-01: 10.5', 'B1 2027-01-01: 4']);
});

test('a purchase that is entered after the first sale brings in the batch that was sold', async () => {
  const { buy, sell, held } = await openPharmacy();
  await sell('s1', '2', { batchNo: 'b1' });
  await buy('p1', '10', may);
  await sell('s2', '1', may);
  expect(await held()).toEqual(['B1 2026-05-01: 7']);
});

test('an expiry that is corrected on its purchase is corrected for what was sold', async () => {
  const { buy, sell, change, held } = await openPharmacy();
  await buy('p1', '10', may);
  await sell('s1', '2', may);
  expect(await change('p1', 'purchase', '10', june)).not.toHaveProperty('soldStays');
  expect(await held()).toEqual(['B1 2026-06-01: 8']);
  await change('s1', 'sale', '3', may);
  await sell('s2', '1', june);
  await buy('p2', '5', june);
  expect(await held()).toEqual(['B1 2026-06-01: 11']);
});

test('so is one whose purchase is deleted and entered anew', async () => {
  const { buy, sell, drop, held } = await openPharmacy();
  await buy('p1', '10', may);
  await sell('s1', '2', may);
  await drop('p1');
  await buy('p2', '10', june);
  await buy('p3', '5', { ...may, expDate: '2027-01-01' });
  expect(await held()).toEqual(['B1 2026-06-01: 8', 'B1 2027-01-01: 5']);
});

test('a bill that was made between two corrections stays with its batch, changed or returned', async () => {
  const { buy, sell, change, takeBack, held } = await openPharmacy();
  await sell('s1', '1', { batchNo: 'B1' });
  await buy('p1', '10', may);
  await sell('s2', '2', may);
  await change('p1', 'purchase', '10', june);
  await change('s2', 'sale', '3', may);
  await takeBack('r1', '1', may);
  expect(await held()).toEqual(['B1 2026-06-01: 7']);
  await buy('p2', '4', may);
  await change('s2', 'sale', '2', may);
  expect(await held()).toEqual(['B1 2026-06-01: 8', 'B1 2026-05-01: 4']);
});

test('what a batch was called by mistake is free for the one that is called so', async () => {
  const { buy, sell, change, held } = await openPharmacy();
  await buy('p1', '10', { batchNo: 'B2' });
  await change('p1', 'purchase', '10', { batchNo: 'B1' });
  await buy('p2', '5', { batchNo: 'B2' });
  await sell('s1', '1', { batchNo: 'B2' });
  await change('p2', 'purchase', '6', { batchNo: 'B2' });
  expect(await held()).toEqual(['B1 null: 10', 'B2 null: 5']);
});

test.each<[string, LineBatch, string]>([
  ['its number', { ...may, batchNo: 'B11' }, 'B11 2026-05-01: 8'],
  ['an expiry that it has not', { batchNo: 'B1' }, 'B1 null: 8'],
])('so is %s, also in an opening stock', async (_, corrected, held) => {
  const bought = await openPharmacy();
  await bought.buy('p1', '10', may);
  await bought.sell('s1', '2', may);
  await bought.change('p1', 'purchase', '10', corrected);
  const opened = await openPharmacy();
  await opened.open('10', may);
  await opened.sell('s1', '2', may);
  await opened.open('10', corrected);
  expect([await bought.held(), await opened.held()]).toEqual([[held], [held]]);
});

test('a batch that came in twice stays as it is, and a purchase that leaves it short says so', async () => {
  const { buy, sell, change, held } = await openPharmacy();
  await buy('p1', '10', may);
  await buy('p2', '5', may);
  await sell('s1', '7', may);
  expect(await change('p1', 'purchase', '10', june)).toHaveProperty('soldStays', true);
  expect(await held()).toEqual(['B1 2026-05-01: -2', 'B1 2026-06-01: 10']);
});
