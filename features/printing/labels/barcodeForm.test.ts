import { expect, test } from 'vitest';
import type { BatchStock, SerialStock } from '@/data/stock/batchSerialRepository';
import { toDecimal } from '@/domain/money/decimal';
import { batchSerialSettings } from '../../stock/tracking/trackingSettings';
import { type BarcodeFieldContext, barcodeFields, barcodeFieldText } from './barcodeFields';
import { type BarcodeFormAction, barcodePendingPick, blankBarcodeForm, reduceBarcodeForm } from './barcodeForm';
import type { BarcodeItem } from './barcodeItem';
import { barcodeFileBase } from './barcodeOutput';
import { barcodeBatchRows, initBarcodeBatchSelect } from './barcodePicks';
import { addBarcodeRow, barcodeLabelCount } from './barcodeRows';
import { addBarcodeCustomSize, barcodeSettings } from './barcodeSettings';

const item: BarcodeItem = {
  id: 'rice',
  name: 'Rice',
  code: ' ITM0001 ',
  ...{ salePrice: toDecimal('49.495'), priceInclusive: false, gstRate: null, cessRate: null },
  ...{ taxGroupId: null, taxRateId: null },
  purchasePrice: null,
  mrp: toDecimal('120'),
  discount: null,
  discountType: null,
  stock: null,
  trackBatch: true,
  trackSerial: true,
  unitCode: null,
  unitDecimals: null,
};
const traded = { itemId: 'rice', sold: false, purchased: true };
const dates = { mfgDate: null, expDate: '2027-03-31' };
const batch: BatchStock = {
  ...traded,
  ...dates,
  id: 'b1',
  batchNo: 'B1',
  mrp: '120',
  modelNo: 'M7',
  size: '',
  stock: '4',
};
const serial: SerialStock = { ...traded, id: 's1', serialNo: 'S1', stock: 1, lastBill: null, wentOut: false };
const context: BarcodeFieldContext = {
  companyName: 'Shop',
  batchCfg: batchSerialSettings({}),
  names: { company_name: 'Company Name', item_name: 'Item Name', sale_price: 'Sale Price', discount: 'Discount' },
  fields: barcodeFields,
};

const after = (...actions: BarcodeFormAction[]) =>
  actions.reduce((form, action) => reduceBarcodeForm(form, action, context), blankBarcodeForm());
const pick = { type: 'pickItem', item } as const;

test('each field has its text, and all can be used at first', () => {
  expect(barcodeSettings({}).fields).toEqual(barcodeFields);
  const texts = barcodeFields.map((field) => barcodeFieldText(field, { ...context, item, batch, serial }));
  expect(texts.join('|')).toBe(
    'Shop|Rice|Sale Price: 49.5|Discount: 0%|MRP: 120.00|Batch No.: B1|Model No.: M7|Mfg. Date: |Exp. Date: 03/2027|Serial No.: S1',
  );
  const plain = { ...item, mrp: null, discount: toDecimal('5.50'), discountType: 'amount' };
  expect([
    barcodeFieldText('mrp', { ...context, item, batch: { ...batch, mrp: ' ' } }),
    barcodeFieldText('mrp', { ...context, item: plain }),
    barcodeFieldText('discount', { ...context, item: plain }),
  ]).toEqual(['MRP: 120', '', 'Discount: 5.5']);
});

test('free text stays when an item is picked, fields stay when the form is cleared, and switched-off fields are removed', () => {
  const typed = after({ type: 'text', slot: 1, text: 'Fresh' }, { type: 'text', slot: 5, text: 'lost' }, pick);
  expect([typed.code, typed.codeLocked]).toEqual(['ITM0001', true]);
  expect(typed.slots.map(({ text }) => text)).toEqual(['Shop', 'Fresh', 'Sale Price: 49.5', '', '']);
  expect(reduceBarcodeForm(typed, { type: 'clear' }, context)).toEqual(
    blankBarcodeForm(['company_name', null, 'sale_price']),
  );
  const off = reduceBarcodeForm(typed, { type: 'fields' }, { ...context, fields: ['company_name'] });
  expect(off.slots[2]).toEqual({ field: null, text: '' });
});

test('the batch is asked for before the serial number, and both again for the next item', () => {
  const steps: BarcodeFormAction[] = [
    pick,
    { type: 'field', slot: 3, field: 'serial_no' },
    { type: 'field', slot: 4, field: 'exp_date' },
    { type: 'batch', batch },
    { type: 'serial', serial },
    pick,
  ];
  const asked = steps.map((_, at) => barcodePendingPick(after(...steps.slice(0, at + 1))));
  expect(asked).toEqual([null, 'serial', 'batch', 'serial', null, 'batch']);
});

test('the list shows the matching batches in stock, and always the selected batch', () => {
  const batches = [batch, { ...batch, id: 'b2', stock: '0' }, { ...batch, id: 'b3', mrp: null, modelNo: '' }];
  const asked = [
    {},
    { showOutOfStock: true },
    { search: '0.00' },
    { search: ' M7 ' },
    { search: 'x', selectedId: 'b2' },
  ];
  const found = asked.map((more) => barcodeBatchRows({ ...initBarcodeBatchSelect(), ...more }, batches));
  expect(found.map((rows) => rows.map(({ id }) => id).join())).toEqual(['b1,b3', 'b1,b2,b3', 'b1', 'b1', 'b2']);
});

test('a row needs an item, a code that a barcode can hold, and a number of labels', () => {
  const counts = ['0', '00012', ' 7 ', '', '-1', '1.5', '123456'];
  expect(counts.map(barcodeLabelCount)).toEqual([0, 12, 7, null, null, null, null]);
  expect(addBarcodeRow(after(), 'k')).toEqual({
    errors: [
      { field: 'item', message: 'barcode_errItem' },
      { field: 'code', message: 'barcode_errCode' },
      { field: 'labels', message: 'barcode_errLabels' },
    ],
  });
  const counted = { type: 'labels', labels: ' 0 ' } as const;
  expect(addBarcodeRow(after(pick, counted, { type: 'code', code: 'x'.repeat(81) }), 'k')).toEqual({
    errors: [{ field: 'code', message: 'barcode_errCodeChars' }],
  });
  const lines = ['Rice', 'Sale Price: 49.5', '', ''];
  expect(addBarcodeRow(after(pick, counted), 'k')).toEqual({
    row: { key: 'k', itemId: 'rice', itemName: 'Rice', code: 'ITM0001', labels: '0', header: 'Shop', lines },
  });
});

test('a custom size is stored only if it can be printed', () => {
  const draft = { name: ' Jar ', perRow: '1', widthMm: '5', heightMm: ' 300 ', gapMm: '70' };
  expect(addBarcodeCustomSize([], draft, 'c')).toMatchObject({
    json: '[{"id":"c","name":"Jar","perRow":1,"widthMm":5,"heightMm":300,"gapMm":0}]',
  });
  const widths = ['4.99', '301', '1000', '-5', '5.123', '1e2'].map((widthMm) => ({ widthMm }));
  const rows = ['6', '1.5', ''].map((perRow) => ({ perRow, gapMm: '' }));
  for (const fault of [...widths, ...rows, { name: ' ' }, { perRow: '2' }, { gapMm: 'x' }]) {
    expect([fault, addBarcodeCustomSize([], { ...draft, ...fault }, 'c')]).toEqual([
      fault,
      { error: 'barcode_errCustomSize' },
    ]);
  }
});

test("file names have the device's local date", () => {
  expect(barcodeFileBase(new Date(2027, 2, 5, 0, 5))).toBe('labels_05_03_27');
});
