import { expect, test } from 'vitest';
import { mapItem } from '@/data/items/item';
import { toDecimal, zero } from '@/domain/money/decimal';
import { changeItemForm } from './changeItemForm';
import { counterPrice } from './counterPrice';
import { duplicateFields, formCustomValues, formToFields } from './itemColumns';
import { blankItemForm, type ItemForm, itemToForm } from './itemForm';
import { withOpeningNames } from './openingNames';
import { openingStockToRecord } from './openingStock';
import { bothWays, factorInvertedFor, offeredFactors, typedFactor } from './unitFactor';
import { validateItemForm } from './validateItemForm';

const tea = (more: Partial<ItemForm> = {}): ItemForm => ({
  ...blankItemForm({ today: '2025-04-01', unitId: 'box' }),
  name: 'Tea',
  ...more,
});

const unitCode = (id: string | null) => id?.toUpperCase() ?? '';
const rules = { saleFromMrp: true, allowsKind: () => true, unitCode };
const typed = (form: ItemForm, ...changes: Partial<ItemForm>[]) =>
  changes
    .flatMap((change) => Object.entries(change) as [keyof ItemForm, never][])
    .reduce((last, [field, value]) => changeItemForm(last, field, value, rules), form);

test.each<[Partial<ItemForm>, object]>([
  [
    { name: ' ', salePrice: '1e3' },
    { salePrice: 'err_numberInvalid', name: 'itemError_name_required' },
  ],
  [
    { secondaryUnitId: 'box', conversionFactor: '0' },
    { secondaryUnitId: 'items_err_secondaryUnit', conversionFactor: 'items_err_conversion' },
  ],
  [{ secondaryUnitId: 'pcs', conversionFactor: '1,000' }, {}],
  [{ secondaryUnitId: 'pcs', conversionFactor: '12', factorInverted: null }, { conversionFactor: 'sales_unitTap' }],
  [{ secondaryUnitId: 'pcs', conversionFactor: '1' }, {}],
  [{ saleDiscount: '150' }, { saleDiscount: 'itemError_discount_invalid' }],
  [{ saleDiscount: '160', saleDiscountType: 'amount' }, {}],
  [{ wholesalePrice: '80' }, { wholesaleMinQty: 'itemError_wholesale_min_qty_required' }],
  [{ kind: 'service', hsnSac: '9983', openingQty: '-1', openingAsOf: 'soon' }, { hsnSac: 'itemError_sac_invalid' }],
  [
    { openingQty: '-1', openingPrice: '-2' },
    { openingQty: 'err_numberNegative', openingPrice: 'err_numberNegative' },
  ],
  // Fields that the form hides are checked, too.
  [{ trackStock: false, minStock: '2,5' }, { minStock: 'err_numberInvalid' }],
  [{ openingQty: '5', openingAsOf: '' }, { openingAsOf: 'itemError_opening_date_required' }],
  [{ openingAsOf: '2025-02-30' }, { openingAsOf: 'sales_err_dateInvalid' }],
  [
    { openingQty: '1', openingAsOf: '2025-04-01', tracking: 'serial', openingSerials: ['a', 'b'] },
    { openingQty: 'bs_err_serialsAboveQty' },
  ],
])('%j is refused with %j', (changes, errors) => {
  const check = validateItemForm(tea(changes));
  expect(check.errors).toEqual(errors);
  expect(check.first).toBe(Object.values(errors)[0] ?? null);
});

test('prices have no limit unless the form sets one, and a stored price may stay above it', () => {
  const prices = tea({ salePrice: '418901058000207', purchasePrice: '101', mrp: '100' });
  const tooLarge = 'err_amountTooLarge';
  expect(validateItemForm(prices).errors).toEqual({});
  expect(validateItemForm(prices, [], { maxPrice: 100 }).errors).toEqual({
    salePrice: tooLarge,
    purchasePrice: tooLarge,
  });
  expect(validateItemForm(prices, [], { maxPrice: 100, filled: prices }).errors).toEqual({});
});

test('a quantity with too many decimals is refused, unless it was stored so or follows from serial numbers', () => {
  const form = tea({ openingQty: '2.5', minStock: '2.5', wholesaleMinQty: '10' });
  const { openingQty: _, ...stored } = form;
  const errors = (filled: ItemForm | null, typed = form) =>
    validateItemForm(typed, [], { filled, qtyDecimals: 0 }).errors;
  const tooMany = 'xferStock_err_decimals';
  expect(errors(null)).toEqual({ openingQty: tooMany, minStock: tooMany });
  expect(errors(tea(stored))).toEqual({ openingQty: tooMany });
  const ofBox = { unitId: 'box', secondaryUnitId: 'pcs', conversionFactor: '2' };
  const serials = { tracking: 'serial', openingQty: '0.5', openingSerials: ['a'] } as const;
  expect(errors(null, tea({ ...ofBox, ...serials }))).toEqual({});
});

test('removing the second unit of a stored item is possible although its serial numbers no longer fit', () => {
  const opened = {
    openingQty: '1',
    openingAsOf: '2025-04-01',
    tracking: 'serial',
    openingSerials: ['a', 'b'],
  } as const;
  const stored = tea({ ...opened, unitId: 'box', secondaryUnitId: 'pcs', conversionFactor: '2' });
  const without = { ...stored, secondaryUnitId: null, conversionFactor: '' };
  expect(validateItemForm(without, [], { filled: stored }).errors).toEqual({});
});

test.each<[Partial<ItemForm>, ReturnType<typeof validateItemForm>['warnings']]>([
  [{ mrp: '90', salePrice: '100' }, { mrp: 'itemError_mrp_below_sale_price' }],
  // The purchase price is probably for a dozen, and the sale price for one.
  [{ salePrice: '30', purchasePrice: '240' }, { purchasePrice: 'items_aboveSalePrice' }],
  [{ salePrice: '100', purchasePrice: '110', purchaseInclusive: true, gstRate: '18' }, {}],
  [{ purchasePrice: '240' }, {}],
])('%j warns of %j and does not block', (changes, warnings) => {
  expect(validateItemForm(tea(changes))).toEqual({ errors: {}, warnings, blocking: false, first: null });
});

test('required custom fields must be filled or ticked, and fields that were never set are not written', () => {
  const defs = ['text', 'checkbox', 'number', 'date'].map((type) => ({ id: type, type, required: type !== 'date' }));
  const form = tea({ custom: { text: '  ', checkbox: false, number: ' a dozen', withdrawn: 'x' } });
  expect(Object.keys(validateItemForm(form, defs).errors)).toEqual(['custom:text', 'custom:checkbox']);
  expect(formCustomValues(form, defs)).toEqual({ text: null, checkbox: false, number: ' a dozen' });
});

test('typed numbers are stored in plain form, and read back the same', () => {
  const form = tea({
    salePrice: '1,999.50',
    mrp: '0',
    gstRate: '',
    secondaryUnitId: 'pcs',
    conversionFactor: '1,000',
    factorInverted: false,
    taxGroupId: 'igst',
    taxIsRate: true,
    wholesalePrice: '.5',
    wholesaleInclusive: true,
    tracking: 'serial',
  });
  const row = formToFields(form, false);
  expect(row).toMatchObject({
    sale_price: '1999.5',
    mrp: null,
    gst_rate: '0',
    conversion_factor: '1000',
    tax_group_id: null,
  });
  expect(row).not.toHaveProperty('is_active');
  const item = mapItem({ ...row, sku: 'T1', opening_qty: '5' });
  const plain = { salePrice: '1999.5', mrp: '', gstRate: '0', conversionFactor: '1000', wholesalePrice: '0.5' };
  expect(itemToForm(item)).toEqual({ ...form, ...plain, sku: 'T1', openingQty: '5', openingAsOf: '' });
  expect(duplicateFields(item, '(copy)')).toEqual({ ...row, name: 'Tea (copy)', sku: '', is_active: 1 });
});

test('12 for pieces and boxes means 12 pieces in a box; for strips the user has to choose', () => {
  const pieces = tea({ unitId: 'pcs' });
  const twelveInBox = { conversionFactor: '12', factorInverted: true };
  const form = typed(pieces, { secondaryUnitId: 'box' }, { conversionFactor: '12' });
  expect(form).toMatchObject(twelveInBox);
  expect(typed(tea(), { secondaryUnitId: 'pcs' }, { conversionFactor: '12' }).factorInverted).toBe(false);

  const strips = typed(pieces, { secondaryUnitId: 'str' }, { conversionFactor: '12' });
  expect(strips.factorInverted).toBeNull();
  const offered = offeredFactors(bothWays(toDecimal('12')), ['6', '12'].map(toDecimal));
  expect(offered.map((factor) => factor.toFixed(2))).toEqual(['0.08', '12.00', '6.00']);
  expect(offered.slice(0, 1).map(typedFactor)).toEqual([twelveInBox]);
  const row = formToFields(form, false);
  expect(row.conversion_factor).toBe('0.083333333333333333333');
  expect(itemToForm(mapItem(row))).toMatchObject(twelveInBox);
});

test.each([
  ['BAG', 'KGS', 'BAG'],
  ['BAG', 'TON', 'TON'],
  ['DRM', 'KLR', 'KLR'],
  ['CTN', 'CBM', 'CBM'],
  ['BAG', 'QTL', null],
  ['BAL', 'MTS', null],
  ['BDL', 'TON', null],
])('of %s and %s, the larger unit is %s, whichever the stock is counted in', (one, other, larger) => {
  expect(factorInvertedFor(one, other)).toBe(larger && larger === other);
  expect(factorInvertedFor(other, one)).toBe(larger && larger === one);
});

test('a service stores no cost and no stock, even if its form still has them', () => {
  const form = tea({ kind: 'service', purchasePrice: '50', tracking: 'batch', location: 'A1', minStock: '3' });
  expect(formToFields(form, true)).toMatchObject({
    purchase_price: '0',
    track_stock: 0,
    min_stock: '0',
    location: '',
    track_batch: 0,
  });
});

test.each<[Partial<ItemForm>, object | null]>([
  [
    { salePrice: '118', gstRate: '18', salePriceInclusive: true },
    { value: '100.00', inclusive: false },
  ],
  [
    { salePrice: '249', gstRate: '28', cessRate: '12', salePriceInclusive: true },
    { value: '177.86', inclusive: false },
  ],
  [
    { salePrice: '100', gstRate: '18' },
    { value: '118.00', inclusive: true },
  ],
  [{ salePrice: '100' }, null],
  [
    { salePrice: '135', gstRate: '5', mrp: '135' },
    { value: '141.75', inclusive: true, aboveMrp: true },
  ],
  [
    { salePrice: '128.57', gstRate: '5', mrp: '135' },
    { value: '135.00', inclusive: true, aboveMrp: false },
  ],
])('the price with or without tax for %j is %j', (changes, expected) => {
  expect(counterPrice(tea(changes), 'salePrice')).toEqual(expected && expect.objectContaining(expected));
});

const batches = [{ batch: { batchNo: 'B1' }, qty: '10' }];
const openingBatches = [{ batch: { batchNo: 'B1' }, qty: '3' }];
const openingSerials = [...'1234567'];

test.each<[Partial<ItemForm>[], Partial<ItemForm>]>([
  [
    [{ wholesalePrice: '7', mrp: '200', mrpSaleDiscPct: '10' }],
    { salePrice: '180', salePriceInclusive: true, wholesalePrice: '7' },
  ],
  [[{ mrp: '200', mrpWholesaleDiscPct: '12.5' }], { salePrice: '200', wholesalePrice: '175' }],
  [[{ salePrice: '9', mrp: '0' }], { salePrice: '9' }],
  [[{ purchasePrice: '5', kind: 'service' }, { kind: 'goods' }], { purchasePrice: '', trackStock: true }],
  [
    [{ openingBatches: batches, tracking: 'batch' }, { tracking: 'none', openingQty: '5' }, { tracking: 'batch' }],
    { openingQty: '10' },
  ],
  [
    [
      {
        secondaryUnitId: 'pcs',
        conversionFactor: '10',
        factorInverted: false,
        openingSerials: ['a', 'b'],
        tracking: 'serial',
      },
    ],
    { openingQty: '0.2' },
  ],
  [[{ openingQty: '5', tracking: 'batch' }], { openingQty: '5' }],
])('typing %j leaves %j', (changes, expected) => {
  expect(typed(tea(), ...changes)).toMatchObject(expected);
});

test('the opening quantity survives switching from serial numbers to batches and back', () => {
  const bought = toDecimal('2');
  const numbered = withOpeningNames(
    typed(tea({ openingQty: '5' }), { tracking: 'serial' }),
    { openingSerials },
    bought,
    [],
  );
  const byBatch = withOpeningNames(typed(numbered, { tracking: 'batch' }), { openingBatches }, bought, []);
  const bySerialAgain = typed(byBatch, { tracking: 'serial' });
  expect([numbered, byBatch, bySerialAgain].map(({ openingQty }) => openingQty)).toEqual(['5', '5', '5']);
  expect(typed(bySerialAgain, { tracking: 'none' }, { openingQty: '1' }, { tracking: 'serial' }).openingQty).toBe('5');

  // A box of 7 pieces has 7 serial numbers. Without the second unit, a box has only one serial number. When the other 6
  // are removed, the quantity must stay 1 box.
  const boxed = tea({ secondaryUnitId: 'pcs', conversionFactor: '7', factorInverted: false, tracking: 'serial' });
  const box = withOpeningNames(boxed, { openingSerials }, zero, []);
  const one = withOpeningNames({ ...box, secondaryUnitId: null }, { openingSerials: ['1'] }, zero, []);
  expect([box.openingQty, one.openingQty]).toEqual(['1', '1']);
});

const ten = { openingQty: '10', purchasePrice: '45.5' };

test.each<[string, Partial<ItemForm>, Partial<ItemForm> | null, string | null]>([
  ['new without a quantity', {}, null, null],
  ['new, at the purchase price', ten, null, '10 at 45.5 on 2025-04-01'],
  [
    'new, at a purchase price with tax',
    { ...ten, purchasePrice: '118', purchaseInclusive: true, gstRate: '18' },
    null,
    '10 at 100 on 2025-04-01',
  ],
  ['the same numbers typed otherwise', { openingQty: '10.0', openingPrice: '45.50' }, ten, null],
  ['another date', { ...ten, openingAsOf: '2025-05-01' }, ten, '10 at 45.5 on 2025-05-01'],
  ['stock kept again', ten, { ...ten, trackStock: false }, '10 at 45.5 on 2025-04-01'],
  ['split into batches', { ...ten, tracking: 'batch', openingBatches: batches }, ten, '10 at 45.5 on 2025-04-01'],
  ['no longer in batches', ten, { ...ten, tracking: 'batch', openingBatches: batches }, '10 at 45.5 on 2025-04-01'],
  [
    'batches switched off',
    { ...ten, openingBatches: batches },
    { ...ten, tracking: 'batch', openingBatches: batches },
    null,
  ],
  ['quantity and date emptied', { openingAsOf: '' }, ten, '0 at 0 on 2025-04-01'],
  ['no longer kept', { trackStock: false }, ten, null],
])('opening stock: %s', (_, now, before, written) => {
  const record = openingStockToRecord(tea(now), before && tea(before), {
    shop: { gst: true, registration: 'regular' },
  });
  const day = record?.asOf.toISOString().replace('T00:00:00.000Z', '');
  expect(record && `${record.qty} at ${record.costPerUnit} on ${day}`).toBe(written);
});
