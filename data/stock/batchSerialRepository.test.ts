import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { Hlc } from '../store/clock';
import { documentInput, line, now, openBooks } from '../testing/books';
import { addRow, addSetting, shop } from '../testing/company';
import { read } from '../testing/read';
import { BatchSerialRepository } from './batchSerialRepository';
import { type OpeningStockInput, StockRepository } from './stockRepository';

const { orgId, companyId } = shop;
const place = { orgId, companyId, branchId: shop.godownId };

async function openTracked() {
  const { db, finalizer } = await openBooks();
  const batches = (changedId?: string) =>
    read(db, BatchSerialRepository.batchesQuery(companyId, shop.syrup, changedId), BatchSerialRepository.mapBatches);
  const serials = (changedId?: string) =>
    read(db, BatchSerialRepository.serialsQuery(companyId, shop.phone, changedId), BatchSerialRepository.mapSerials);
  const lookUp = (typed: string) =>
    read(db, BatchSerialRepository.serialLookupQuery(companyId, typed), BatchSerialRepository.mapLookup(typed));
  const stock = new StockRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  const open = (entry: Pick<OpeningStockInput, 'itemId' | 'batches' | 'serialNos'>, qty: string) =>
    stock.recordOpeningStock({ ...place, ...entry, qty: toDecimal(qty), costPerUnit: toDecimal('1'), asOf: now });
  return { db, finalizer, batches, serials, lookUp, open };
}

test('a batch has its exact stock, and whether it was sold or purchased on a document that is not cancelled', async () => {
  const { db, finalizer, batches } = await openTracked();
  const syrup = (qty: string, batchNo: string) => [line('syrup', qty, { batch: { batchNo, mrp: '80' } })];
  await finalizer.finalizeNew(documentInput('purchase', { lines: syrup('10.1', 'B1') }));
  await finalizer.finalizeNew(documentInput('sale', { lines: syrup('0.3', 'B1') }), { id: 'sale' });
  await addRow(db, 'item_batches', { id: 'unused', item_id: shop.syrup, created_at: '2099' });
  const shown = async () => (await batches()).map((each) => [each.batchNo, each.stock, each.sold, each.purchased]);
  const unused = ['', '0', false, false];
  expect(await shown()).toEqual([['B1', '9.8', true, true], unused]);
  // While the sale is edited, its own quantity is available again.
  expect(await batches('sale')).toMatchObject([{ stock: '10.1' }, { stock: '0' }]);
  await finalizer.cancelInvoice('sale', 'Returned');
  expect(await shown()).toEqual([['B1', '10.1', false, true], unused]);
  expect((await batches())[1]).toMatchObject({ itemId: shop.syrup, mrp: null, modelNo: '', expDate: null });
});

test('a serial number has its stock and its latest document', async () => {
  const { finalizer, serials, lookUp } = await openTracked();
  const phone = (serialNo: string) => [line('phone', '1', { serialNos: [serialNo] })];
  await finalizer.finalizeNew(documentInput('purchase', { lines: phone('SN 1') }));
  await finalizer.finalizeNew(documentInput('sale', { lines: phone('SN 1') }), { id: 'sale' });
  expect(await serials()).toMatchObject([{ stock: 0, sold: true, purchased: true, lastBill: { invoiceId: 'sale' } }]);
  expect(await serials('sale')).toMatchObject([{ stock: 1, lastBill: { docType: 'purchase' } }]);
  const creditNote = await finalizer.finalizeNew(
    documentInput('credit_note', { lines: phone('SN 1'), refInvoiceId: 'sale' }),
  );
  const lastBill = {
    invoiceId: creditNote.invoiceId,
    number: creditNote.number,
    docType: 'credit_note',
    date: '2025-06-15',
  };
  expect(await lookUp(' sn 1')).toMatchObject([{ serialNo: 'SN 1', stock: 1, sold: true, lastBill }]);
  // The serial number on this bill is corrected from SN 2 to SN 3, so SN 2 is on no document.
  await finalizer.finalizeNew(documentInput('sale', { lines: phone('SN 2') }), { id: 'mistaken' });
  await finalizer.amendInvoice('mistaken', documentInput('sale', { lines: phone('SN 3') }));
  expect(await lookUp('SN 2')).toMatchObject([{ stock: 0, sold: false, lastBill: null }]);
  expect(await lookUp('SN 3')).toMatchObject([{ stock: -1, sold: true, lastBill: { invoiceId: 'mistaken' } }]);
  await finalizer.finalizeNew(documentInput('purchase', { lines: phone('É7') }));
  expect([await lookUp('é7'), await lookUp("x' OR 1=1 --")]).toEqual([[], []]);
});

test('a scanned serial number belongs to the item that is left after its double was deleted', async () => {
  const { db, finalizer, open } = await openTracked();
  await finalizer.finalizeNew(documentInput('purchase', { lines: [line('phone', '1', { serialNos: ['SN 1'] })] }));
  await finalizer.finalizeNew(documentInput('sale', { lines: [line('phone', '1', { serialNos: ['SN 1'] })] }));
  await addRow(db, 'items', { id: 'double', name: 'Phone', track_serial: 1 });
  await open({ itemId: 'double', serialNos: ['SN 1'] }, '1');
  const owner = async () => {
    const query = BatchSerialRepository.serialOwnersQuery(companyId, ['sn 1']);
    return (await read(db, query, BatchSerialRepository.mapSerialOwners)).get('sn 1')?.itemId;
  };
  expect(await owner()).toBe('double');
  await db.execute("UPDATE items SET deleted_at = '2025-06-16' WHERE id = 'double'");
  expect(await owner()).toBe(shop.phone);
});

test('a serial number lies in the godown that got it, until goods of its item are transferred out', async () => {
  const { db, finalizer, serials } = await openTracked();
  await addSetting(db, 'godown.enabled', true);
  const godowns = async () => (await serials()).map(({ serialNo, godown }) => `${serialNo} ${godown?.id}`);
  const buy = (serialNo: string, docDate: string) =>
    finalizer.finalizeNew(
      documentInput('purchase', { docDate, lines: [line('phone', '1', { serialNos: [serialNo] })] }),
    );
  await buy('A', '2025-06-10');
  expect(await godowns()).toEqual([`A ${shop.godownId}`]);
  const { godownId: fromGodownId, otherGodownId: toGodownId } = shop;
  const lines = [{ itemId: shop.phone, qty: toDecimal('1') }];
  const transfer = { orgId, companyId, date: '2025-06-12', fromGodownId, toGodownId, lines };
  const id = await finalizer.saveStockTransfer(transfer);
  await buy('B', '2025-06-14');
  expect(await godowns()).toEqual(['A undefined', `B ${shop.godownId}`]);
  await finalizer.deleteStockTransfer(id);
  expect(await godowns()).toEqual([`A ${shop.godownId}`, `B ${shop.godownId}`]);
});

test('only the latest opening stock of an item counts', async () => {
  const { db, batches, open } = await openTracked();
  const opening = async (itemId: string) =>
    read(db, BatchSerialRepository.openingQuery(itemId), BatchSerialRepository.mapOpening(await batches()));
  await open({ itemId: shop.syrup, batches: [{ batch: { batchNo: 'B1' }, qty: toDecimal('5') }] }, '5');
  await open({ itemId: shop.syrup, batches: [{ batch: { batchNo: 'B2' }, qty: toDecimal('2.5') }] }, '2.5');
  await open({ itemId: shop.phone, serialNos: ['A', 'B'] }, '2');
  await open({ itemId: shop.phone, serialNos: ['B'] }, '1');
  expect(await opening(shop.syrup)).toMatchObject({
    batches: [{ batch: { batchNo: 'B2' }, qty: '2.5' }],
    serialNos: [],
  });
  expect(await opening(shop.phone)).toEqual({ batches: [], serialNos: ['B'] });
});

test('items tell whether they have batches or serial numbers', async () => {
  const { db } = await openTracked();
  const tracking = (ids: string[]) =>
    read(db, BatchSerialRepository.trackingQuery(ids), BatchSerialRepository.mapTracking);
  expect(await tracking([shop.phone, shop.cup])).toEqual({
    phone: { trackBatch: false, trackSerial: true, conversionFactor: null },
    cup: { trackBatch: false, trackSerial: false, conversionFactor: '12' },
  });
  expect(await tracking([])).toEqual({});
});
