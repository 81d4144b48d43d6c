import { expect, test } from 'vitest';
import type { DocType } from '@/domain/documents/documentTypes';
import { toDecimal } from '@/domain/money/decimal';
import { parseQty } from '../parseQty';
import { expiredBatchLines, savedLineTracking, showMrp } from './batchCells';
import { formatBatchDate, parseBatchDate } from './batchDates';
import { batchMrpDiscount, batchSalePrice } from './batchPrice';
import { batchGap, serialGap, unitsWithoutSerial } from './missingSerials';
import { groupScannedSerials, scanTokens } from './scannedSerials';
import { stepQty } from './stepQty';
import { batchSerialSettings, trackingOf } from './trackingSettings';

const cfg = batchSerialSettings({});

test('batch fields are only used if batches are switched on, and items are only tracked in a way that is switched on', () => {
  const fields = { 'item_fields.mrp': true, 'item_fields.sale_price_from_mrp': true, 'item_fields.size': true };
  const serialsOnly = batchSerialSettings({ ...fields, 'item_fields.serial': true });
  expect(serialsOnly).toMatchObject({ fields: { mrp: false, size: false }, priceFromBatchMrp: false });
  const batches = batchSerialSettings({ ...fields, 'item_fields.batch': true });
  expect(batches).toMatchObject({ fields: { mrp: true, size: true, expiry: false }, priceFromBatchMrp: true });
  const both = { trackBatch: true, trackSerial: true };
  expect([undefined, batches, serialsOnly, cfg].map((of) => trackingOf(both, of))).toEqual([
    'batch',
    'batch',
    'serial',
    'none',
  ]);
});

test.each([
  ['mm_yy', '5/26', '2026-05-01', '05/2026'],
  ['mm_yy', ' 05.2026 ', '2026-05-01', '05/2026'],
  ['mm_yy', '2026-05-17', '2026-05-01', '05/2026'],
  ['mm_yy', '2026-02-30', 'invalid', ''],
  ['mm_yy', '13/26', 'invalid', ''],
  ['mm_yy', '1/5/26', 'invalid', ''],
  ['mm_yy', ' ', null, ''],
  ['dd_mm_yy', '29/02/24', '2024-02-29', '29/02/2024'],
  ['dd_mm_yy', '5.3/2026', '2026-03-05', '05/03/2026'],
  ['dd_mm_yy', '29/02/25', 'invalid', ''],
  ['dd_mm_yy', '5/3/026', 'invalid', ''],
  ['dd_mm_yy', '05/26', 'invalid', ''],
] as const)('as %s, "%s" is stored as %s', (form, typed, stored, shown) => {
  expect([parseBatchDate(typed, form), formatBatchDate(stored, form)]).toEqual([stored, shown]);
});

test('a batch expires at the end of its month or day', () => {
  const lines = [{ name: 'Soap' }, { name: 'Syrup', batch: { batchNo: 'B7', expDate: '2026-05-01' } }];
  // Only the date counts, even while expiry dates are switched off.
  const daily = { ...cfg, expiryFormat: 'dd_mm_yy' } as const;
  expect(expiredBatchLines(lines, '2026-05-31', cfg)).toEqual([]);
  expect(expiredBatchLines(lines, '2026-06-01', cfg)).toEqual([{ name: 'Syrup', batchNo: 'B7', exp: '05/2026' }]);
  expect(['2026-05-01', '2026-05-02', 'soon'].map((day) => expiredBatchLines(lines, day, daily).length)).toEqual([
    0, 1, 0,
  ]);
});

test('only digits with an optional fraction are a quantity or an MRP', () => {
  const typed = ['2.5', ' 12 ', '.5', '5.', '1,000', '+2', '-1', ''];
  expect(typed.map((text) => parseQty(text)?.toFixed())).toEqual(['2.5', '12', ...Array(6)]);
  expect([' 120 ', '1,250.5', null].map(showMrp)).toEqual(['120.00', '1,250.5', '']);
});

test('a saved line shows its batch and serial numbers, even if their fields are switched off now', () => {
  expect(savedLineTracking(cfg, { batchNo: 'B7', expDate: '2026-05-01', mrp: '120' }, ['S1', 'S2'])).toBe(
    'Batch No. B7 · Exp. Date 05/2026 · MRP 120.00 · Serial No.: S1, S2',
  );
  expect(savedLineTracking(cfg, null, [])).toBe('');
});

test('units without a serial number are counted in pieces', () => {
  const lines = [
    { tracking: 'serial', qty: '2', freeQty: '1', serialFactor: '10', serialNos: ['A', 'B'] },
    { tracking: 'batch', qty: '7' },
  ];
  expect([serialGap(lines, false), serialGap(lines, true)]).toEqual([
    { missing: '18', total: '20' },
    { missing: '28', total: '30' },
  ]);
  expect(serialGap([{ tracking: 'serial', qty: '1', serialNos: ['A'] }], true)).toBeNull();
  const serials = [1, 1, 1, -1].map((stock) => ({ stock }));
  expect(['5', '2'].map((stock) => unitsWithoutSerial(toDecimal(stock), serials))).toEqual(['2', '0']);
  expect(unitsWithoutSerial(toDecimal('2'), serials, '12')).toBe('21');
  const eleven = Array.from({ length: 11 }, () => ({ stock: 1 }));
  expect(unitsWithoutSerial(toDecimal('0.9167'), eleven, '12')).toBe('0');
  // 0.0834 boxes are one piece, and so have one serial number.
  expect(unitsWithoutSerial(toDecimal('0.0834'), eleven.slice(0, 1), '12')).toBe('0');
});

test('lines without a batch count on documents that move stock', () => {
  const batch = { batchNo: 'B7' };
  const lines = [
    { tracking: 'batch', batch: null },
    { tracking: 'batch', batch },
    { tracking: null, batch: null },
  ];
  const gapOn = (docType: DocType) => batchGap({ docType, lines }, true);
  expect((['sale', 'purchase', 'credit_note', 'debit_note'] as const).map(gapOn)).toEqual(Array(4).fill({ count: 1 }));
  expect((['estimate', 'sale_order', 'purchase_order', 'challan'] as const).map(gapOn)).toEqual(Array(4).fill(null));
  expect(batchGap({ docType: 'sale', lines }, false)).toBeNull();
  expect(batchGap({ docType: 'sale', lines: [{ tracking: 'batch', batch }] }, true)).toBeNull();
});

test('repeated scanned codes are ignored, and serial numbers are grouped by item', () => {
  expect(scanTokens('K7, k7;M2\nM2 ')).toEqual(['K7', 'M2']);
  const found = (itemId: string, serialNo: string) => ({ token: serialNo.toLowerCase(), serial: { itemId, serialNo } });
  expect(
    groupScannedSerials([found('tv', 'K7'), found('fan', 'M2'), { token: 'x', serial: null }, found('tv', 'K8')]),
  ).toEqual({
    byItem: [
      { itemId: 'tv', serialNos: ['K7', 'K8'] },
      { itemId: 'fan', serialNos: ['M2'] },
    ],
    unknown: ['x'],
  });
});

test('reducing a quantity to 0 leaves a blank', () => {
  expect([stepQty('2.5', -1), stepQty('0.5', -1), stepQty('', 1), stepQty('-3', 1), stepQty('2,5', 1)]).toEqual([
    '1.5',
    '',
    '1',
    '1',
    '2,5',
  ]);
});

test.each([
  [{}, '76.27'],
  [{ billInclusive: true }, '90.00'],
  [{ itemInclusive: false, billInclusive: true, cessRate: '2' }, '108.00'],
  [{ taxed: false }, '90.00'],
  [{ discPct: '150' }, '0.00'],
  [{ discPct: '' }, '84.75'],
  [{ mrp: 'much' }, null],
])('10 %% off a batch marked ₹100, and %o: %s', (changes, price) => {
  const base = { mrp: '100', discPct: '10', taxed: true, gstRate: '18', cessRate: '' };
  expect(batchSalePrice({ ...base, itemInclusive: true, billInclusive: false, ...changes })).toBe(price);
});

test('the wholesale discount on the MRP applies from its minimum quantity on', () => {
  const off = (minQty: string | null, qty: string) =>
    batchMrpDiscount({ discPct: '5', inclusive: true, wholesale: { discPct: '20', inclusive: false, minQty } }, qty);
  const [retail, many] = [
    { discPct: '5', inclusive: true },
    { discPct: '20', inclusive: false },
  ];
  expect([off('10', '9'), off('10', '10'), off('10', '1,000'), off(null, '1')]).toEqual([retail, many, retail, many]);
});
