import { expect, test } from 'vitest';
import { Decimal } from '../money/decimal';
import { type ItemFields, ItemValidation } from './itemValidation';

const d = (text: string) => new Decimal(text);
const problemsOf = (fields: ItemFields) => ItemValidation.validate({ name: 'Soap', ...fields }).map(String);

test.each<[ItemFields, string[]]>([
  [{}, []],
  [{ name: ' ' }, ['name_required(name)']],
  [{ kind: '', hsnSac: '1234' }, []],
  [{ kind: 'Goods', hsnSac: '12345' }, ['kind_invalid(kind)', 'hsn_invalid(hsn_sac)']],
  [{ hsnSac: ' 12345678 ' }, []],
  [{ kind: 'service', hsnSac: '998311' }, []],
  [{ kind: 'service', hsnSac: '1234' }, ['sac_invalid(hsn_sac)']],
  [{ sku: '  ' }, []],
  [{ sku: 'A.b_1/2-3'.padEnd(32, '0') }, []],
  [{ sku: 'A'.repeat(33) }, ['item_code_invalid(sku)']],
  [{ sku: 'A 1' }, ['item_code_invalid(sku)']],
  [{ discount: d('150') }, ['discount_invalid(sale_discount)']],
  [{ discount: d('150'), discountType: 'amount' }, []],
  [{ discount: d('150'), discountType: 'amount', salePrice: d('100') }, ['discount_invalid(sale_discount)']],
  [{ discount: d('-1'), discountType: 'amount' }, ['discount_invalid(sale_discount)']],
  [{ conversionFactor: d('0') }, ['conversion_unit_missing(secondary_unit_id)']],
  [{ conversionFactor: d('0'), secondaryUnitId: 'U1' }, ['conversion_invalid(conversion_factor)']],
  [{ wholesalePrice: d('90') }, ['wholesale_min_qty_required(wholesale_min_qty)']],
  [{ wholesalePrice: d('0') }, []],
  [{ kind: 'service', trackStock: true }, ['service_no_stock(track_stock)']],
  [{ openingQty: d('0') }, []],
  [{ openingQty: d('-5'), openingAsOf: ' ' }, ['opening_date_required(opening_as_of)']],
  [{ mrp: d('0'), salePrice: d('100') }, []],
  [{ mrp: d('100.00'), salePrice: d('100') }, []],
  [
    {
      salePrice: d('-1'),
      purchasePrice: d('-1'),
      wholesalePrice: d('-1'),
      mrp: d('-1'),
      gstRate: d('100.01'),
      cessRate: d('-1'),
      mrpSaleDiscPct: d('101'),
      mrpWholesaleDiscPct: d('-1'),
    },
    [
      'sale_price_negative(sale_price)',
      'purchase_price_negative(purchase_price)',
      'wholesale_price_negative(wholesale_price)',
      'mrp_negative(mrp)',
      'gst_rate_invalid(gst_rate)',
      'cess_rate_invalid(cess_rate)',
      'mrp_disc_pct_invalid(mrp_sale_disc_pct)',
      'mrp_disc_pct_invalid(mrp_wholesale_disc_pct)',
    ],
  ],
])('%o: %o', (fields, problems) => {
  expect(problemsOf(fields)).toEqual(problems);
});

test('an MRP below the price is only a warning', () => {
  const problems = ItemValidation.validate({ name: 'Soap', mrp: d('90'), salePrice: d('100') });
  expect(problems.map(String)).toEqual(['mrp_below_sale_price(mrp) [warning]']);
  expect(ItemValidation.blocking(problems)).toBe(false);
  expect(ItemValidation.forField(problems, 'mrp')).toBe(problems[0]);
  expect(ItemValidation.forField(problems, 'name')).toBeNull();
  expect(ItemValidation.blocking(ItemValidation.validate({}))).toBe(true);
});
