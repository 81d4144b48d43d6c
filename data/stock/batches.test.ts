import { describe, expect, test } from 'vitest';
import { Decimal } from '@/domain/money/decimal';
import { openTestCompany, shop } from '../testing/company';
import { type BatchSerialLine, parseBatchSnapshot, parseSerialNos, resolveBatchSerials } from './batches';
import { ensureBatches, ensureSerial, serialReversal, writeSerialMovements } from './batchWriters';

const line = { qty: new Decimal(1) };
const long = (length: number) => '𝄞'.repeat(length);

describe('batches and serial numbers are validated', () => {
  test.each<[problem: string | null, line: Omit<BatchSerialLine, 'qty'>]>([
    [null, {}],
    [null, { itemId: shop.syrup, batch: { batchNo: long(40), mrp: ' 12.5 ', expDate: '2024-02-31' } }],
    ['batch_without_item', { batch: { batchNo: 'A' } }],
    ['batch_without_item', { itemId: '', serialNos: ['1'] }],
    ['batch_not_tracked', { itemId: shop.soap, batch: { batchNo: 'A' } }],
    ['batch_not_tracked', { itemId: 'gone', batch: { batchNo: 'A' } }],
    ['batch_no_too_long', { itemId: shop.syrup, batch: { batchNo: long(41), modelNo: long(51) } }],
    ['batch_field_too_long', { itemId: shop.syrup, batch: { batchNo: 'A', size: long(51), mrp: '-1' } }],
    ['batch_mrp_invalid', { itemId: shop.syrup, batch: { batchNo: 'A', mrp: '12.', mfgDate: '1.5.24' } }],
    ['batch_date_invalid', { itemId: shop.syrup, batch: { batchNo: 'A', mfgDate: '2024-5-1' } }],
    ['serial_not_tracked', { itemId: shop.soap, serialNos: ['1'] }],
    ['serial_no_invalid', { itemId: shop.phone, serialNos: ['A', 'a', ' '] }],
    ['serial_no_invalid', { itemId: shop.phone, serialNos: [long(61)] }],
    ['serial_duplicate', { itemId: shop.phone, serialNos: [' a', 'A'] }],
    ['serial_count', { itemId: shop.phone, serialNos: ['1', '2'] }],
    [null, { itemId: shop.phone, serialNos: ['1', '2'], freeQty: new Decimal(1) }],
  ])('%s', async (problem, entry) => {
    const db = await openTestCompany();
    const resolved = await resolveBatchSerials(db, shop.companyId, [line, { ...line, ...entry }]);
    expect(resolved.problem).toBe(problem);
    expect(resolved.lines).toHaveLength(problem ? 1 : 2);
  });
});

test('a line keeps its batch and serial numbers as they were entered', async () => {
  const db = await openTestCompany();
  const batch = { batchNo: ' B-7', mrp: ' 12.50', modelNo: 'M1', expDate: '' };
  const { lines } = await resolveBatchSerials(db, shop.companyId, [
    { ...line, itemId: shop.syrup, batch },
    { ...line, itemId: shop.phone, serialNos: [' SN 1 '] },
  ]);
  expect(lines[0]?.snapshot).toBe('{"batch_no":" B-7","mrp":"12.50","model_no":"M1","size":"","mfg":null,"exp":null}');
  expect(parseBatchSnapshot(lines[0]?.snapshot ?? null)).toEqual({
    batchNo: ' B-7',
    mrp: '12.50',
    modelNo: 'M1',
    size: '',
    mfgDate: null,
    expDate: null,
  });
  expect(lines[1]?.serialNos).toEqual(['SN 1']);
});

test('the valid parts of stored batches and serial numbers are read, even if others are not valid', () => {
  expect([parseBatchSnapshot(null), parseBatchSnapshot(''), parseBatchSnapshot('null')]).toEqual([null, null, null]);
  expect(parseBatchSnapshot('{"batch_no":7,"mrp":""}')).toMatchObject({ batchNo: '', mrp: null });
  expect([parseSerialNos(null), parseSerialNos('{}'), parseSerialNos('[1,"a"]')]).toEqual([[], [], ['a']]);
});

test('a batch has one row even if its number is spelt differently, and serial movements are stored by unit', async () => {
  const db = await openTestCompany();
  const { orgId, companyId } = shop;
  let stamps = 0;
  const writer = { uuid: () => `id${++stamps}`, hlc: () => `h${++stamps}`, deviceId: 'device', now: 'now' };
  const batches = ['b-7', 'B-7 '].map((batchNo) => ({ batchNo }));
  const { lines } = await resolveBatchSerials(
    db,
    companyId,
    batches.map((batch) => ({ ...line, itemId: shop.syrup, batch })),
  );
  const batchesToStore = lines.map(({ batchId }, n) => ({
    itemId: shop.syrup,
    batchId: `${batchId}`,
    batch: batches[n] ?? { batchNo: '' },
  }));
  await ensureBatches(db, writer, orgId, companyId, batchesToStore);
  await ensureBatches(db, writer, orgId, companyId, batchesToStore.toReversed());
  expect(await db.getAll('SELECT batch_no FROM item_batches')).toEqual([{ batch_no: 'b-7' }]);

  const serialId = await ensureSerial(db, writer, orgId, companyId, shop.phone, 'SN 1');
  expect(await ensureSerial(db, writer, orgId, companyId, shop.phone, 'sn 1')).toBe(serialId);
  const source = { orgId, companyId, sourceType: 'invoice', sourceId: 'bill', movedAt: 'now' };
  const out = { itemId: shop.phone, serialId, branchId: shop.godownId, qtyDelta: -3, sourceLineId: 'line' };
  await writeSerialMovements(db, writer, source, [out, { ...out, qtyDelta: 0 }]);
  expect(await db.getAll('SELECT qty_delta, COUNT(DISTINCT hlc) AS n FROM serial_movements GROUP BY 1')).toEqual([
    { qty_delta: -1, n: 3 },
  ]);

  const reversal = await serialReversal(db, 'bill', ['invoice', 'reversal']);
  expect(reversal).toEqual([{ ...out, qtyDelta: 3, sourceLineId: null }]);
  await writeSerialMovements(db, writer, { ...source, sourceType: 'reversal' }, reversal);
  expect(await serialReversal(db, 'bill', ['invoice', 'reversal'])).toEqual([]);
});

test('a bill opens even if the batch or serial numbers of a line are unreadable', () => {
  expect([parseBatchSnapshot('no JSON'), parseSerialNos('no JSON'), parseSerialNos('["S1",null]')]).toEqual([
    null,
    [],
    ['S1'],
  ]);
});
