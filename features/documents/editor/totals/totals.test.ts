import { expect, test } from 'vitest';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import type { GstRegistration } from '@/domain/gst/gstTerms';
import { toDecimal } from '@/domain/money/decimal';
import { conversionReduced } from '../loading/editorFromSources';
import { blankLine, type EditorLine } from '../state/editorLine';
import { blankEditor, type EditorState } from '../state/editorState';
import { lineTaxRate } from '../state/lineNumbers';
import { blankPaidRow, type PaidRow } from '../state/paidRow';
import { lowStockItems } from './billedStock';
import { computeTotals } from './computeTotals';
import { receivedRowsInput, toDocumentInput } from './toDocumentInput';
import { validateEditor } from './validateEditor';

const settings = { supplierState: '27', registration: 'regular', baseCurrency: 'INR', freeQty: true } as const;

const soap = (fields: Partial<EditorLine> = {}) =>
  blankLine({
    key: 'a',
    itemId: 'soap',
    name: 'Soap',
    qty: '1',
    unitPrice: '1,000',
    gstRate: '18',
    taxCode: 'gst',
    ...fields,
  });

const bill = (fields: Partial<EditorState> = {}): EditorState => ({
  ...blankEditor({ docType: 'sale', branchId: 'main', today: '2025-04-02', stateCode: '27' }),
  partyId: 'asha',
  lines: [soap()],
  ...fields,
});

const paid = (...rows: Partial<PaidRow>[]) => ({ receivedRows: rows.map((row) => blankPaidRow({ key: 'r', ...row })) });
const lined = (fields: Partial<EditorLine>) => ({ lines: [soap(fields)] });
const cashExpense = { docType: 'expense', paymentMode: 'cash', expenseAccountCode: 'RENT' } as const;
const mandi = [{ kind: 'other', rate: toDecimal('2') }] as const;
const kept = { roundOffKept: { amount: '-5', sum: '1180.00' } };

test.each<[Partial<EditorState>, object]>([
  [{ lines: [blankLine({ qty: '0', unitPrice: '0' })] }, { empty: true, grandTotal: '0' }],
  [
    { docDiscountEntry: 'pct', docDiscountPct: '10' },
    { docDiscount: '118', docDiscountPct: '10', grandTotal: '1062' },
  ],
  [{ docDiscount: '2000' }, { ok: false, errorId: 'sales_err_docDiscountTooBig' }],
  [kept, { grandTotal: '1175', roundOffTyped: true }],
  [
    { ...kept, ...lined({ qty: '2' }) },
    { grandTotal: '2360', roundOffTyped: false },
  ],
  [{ priceInclusive: true }, { grandTotal: '1000', lines: [{ withTax: '1000.00', taxable: '847.46' }] }],
  [
    { priceInclusive: true, ...lined({ gstRate: '0', taxCode: 'none', components: mandi }) },
    { grandTotal: '1020', lines: [{ withTax: '1020.00', taxable: '1000.00' }] },
  ],
  [
    { docType: 'purchase', reverseCharge: true },
    { grandTotal: '1000', billTotal: '1180' },
  ],
  [
    { docType: 'purchase', supplierGstType: 'composition' },
    { mode: 'none', grandTotal: '1000' },
  ],
  [lined({ discountEntry: 'pct', discountPct: '101' }), { ok: false }],
])('totals of %j', (fields, totals) => {
  expect(JSON.parse(JSON.stringify({ ...computeTotals(bill(fields), settings), calc: null }))).toMatchObject(totals);
});

test('a line is computed again when the tax of its document changes', () => {
  const state = bill();
  const taxOf = (registration: GstRegistration) => computeTotals(state, { ...settings, registration });
  expect([taxOf('regular'), taxOf('composition')]).toMatchObject([
    { lines: [{ tax: '180.00' }] },
    { lines: [{ tax: '0.00' }] },
  ]);
});

test.each<[Partial<EditorState>, object]>([
  [{ dueDate: '2025-04-02', docTime: '23:59' }, {}],
  [
    { partyId: null, lines: [] },
    { party: 'sales_err_partyRequired', lines: 'sales_err_noLines' },
  ],
  [{ partyId: null, paymentMode: 'cash' }, {}],
  [{ partyId: null, paymentMode: 'cash', docType: 'purchase' }, { party: 'sales_err_partyRequired' }],
  [{ dueDate: '2025-04-01' }, { dueDate: 'sales_err_dueBeforeDate' }],
  [
    { dueDate: '2025-04-31', poDate: '5/3/2025' },
    { dueDate: 'sales_err_dateInvalid', poDate: 'sales_err_dateInvalid' },
  ],
  [{ docDate: '31/02/2025', dueDate: '2025-04-02' }, { docDate: 'sales_err_dateInvalid' }],
  [{ docTime: '24:00' }, { docTime: 'sales_err_timeInvalid' }],
  [{ docType: 'purchase', supplierBillDate: '2025-02-29' }, { supplierBillDate: 'sales_err_dateInvalid' }],
  [{ docType: 'debit_note', refInvoiceNumber: 'x'.repeat(41) }, { refInvoiceNumber: 'ret_err_refNumberTooLong' }],
  [{ ...cashExpense, number: 'no 1' }, { number: 'exp_err_numberInvalid' }],
  [lined({ qty: '0' }), { 'line:a:qty': 'sales_err_lineQty' }],
  [lined({ qty: '-1' }), { 'line:a:qty': 'sales_err_lineQtyMinus' }],
  [lined({ freeQty: '-10' }), { 'line:a:qty': 'err_numberInvalid' }],
  [lined({ qty: '8901234567890', unitPrice: '20' }), { 'line:a:qty': 'err_numberInvalid' }],
  [lined({ discountEntry: 'pct', discountPct: '100.5' }), { 'line:a:discount': 'err_numberInvalid' }],
  [lined({ discountEntry: 'amount', discount: '1000' }), {}],
  [lined({ discountEntry: 'amount', discount: '1000.01' }), { 'line:a:discount': 'itemError_discount_invalid' }],
  [lined({ kind: 'charge', unitPrice: '-50', taxCode: 'none' }), {}],
  [
    lined({ kind: 'charge', unitPrice: '-50', hsnSac: '99' }),
    { 'line:a:name': 'charges_err_sac', 'line:a:price': 'err_numberInvalid' },
  ],
  [paid({ amount: '301' }), { received: 'sales_err_receivedAboveTotal' }],
  [
    { docDiscount: '10.005', ...paid({ amount: '.5' }, { key: 'a', amount: '10.005' }, { key: 'b', amount: '-1' }) },
    { docDiscount: 'err_numberInvalid', 'paid:a:amount': 'err_numberInvalid', 'paid:b:amount': 'err_numberInvalid' },
  ],
  [{ docType: 'purchase', ...paid({ amount: '301' }) }, { received: 'purchase_err_paidAboveBill' }],
  [{ docType: 'purchase_order', ...paid({ amount: '301' }) }, { received: 'purchase_err_paidAboveBill' }],
  [paid({ mode: 'upi', amount: '1' }), { 'paid:r:bank': 'pay_err_bankRequired' }],
  [paid({ mode: 'cheque', chequeDate: '2025-02-30' }), { 'paid:r:chequeDate': 'pay_err_chequeDate' }],
  [{ ...cashExpense, ...paid({ amount: '100' }, { amount: '50' }) }, { received: 'exp_err_paymentNotTotal' }],
  [{ ...cashExpense, ...paid({ amount: '300' }, { amount: '150' }) }, { received: 'purchase_err_paidAboveTotal' }],
])('errors of %j, with 100 of 400 linked', (fields, errors) => {
  const state = bill(fields);
  const options = { grandTotal: toDecimal('400'), linked: toDecimal('100') };
  expect(validateEditor(state, DocTypeSpecs.of(state.docType), options).errors).toEqual(errors);
});

test('payments above the total have an error for links and another for entered money', () => {
  const check = (amount: string, linked: string, grandTotal: string) =>
    validateEditor(bill({ docType: 'purchase', ...paid({ amount }) }), DocTypeSpecs.of('purchase'), {
      grandTotal: toDecimal(grandTotal),
      linked: toDecimal(linked),
    }).errors.received;
  expect(check('5000', '7994', '12994')).toBeUndefined();
  expect(check('5000', '7994', '12640')).toBe('purchase_err_paidAboveBill');
  expect(check('0', '12994', '12640')).toBe('purchase_err_linkedAboveTotal');
  expect(check('5000', '7994', '4000')).toBe('purchase_err_linkedAboveTotal');
});

test('totals and checks never throw, whatever text is in a field', () => {
  const ofLine = ['qty', 'freeQty', 'unitPrice', 'discount', 'discountPct', 'gstRate', 'cessRate', 'mrp', 'unitFactor'];
  const ofBill = ['docDate', 'dueDate', 'docDiscount', 'docDiscountPct', 'loyaltyPoints'];
  for (const text of ['', ' ', '-', '.', '0', '-100', '1e400', 'NaN', '9'.repeat(400), '१२', '__proto__']) {
    const states = [
      ...ofLine.map((name) => bill(lined({ [name]: text }))),
      ...ofBill.map((name) => bill({ [name]: text })),
    ];
    for (const state of [...states, bill(paid({ amount: text }))]) {
      const totals = computeTotals(state, settings);
      const grandTotal = totals.ok ? totals.grandTotal : null;
      expect(() => validateEditor(state, DocTypeSpecs.of('sale'), { grandTotal })).not.toThrow();
    }
  }
});

test.each([
  ['10', ['Soap']],
  ['11', []],
])(
  'six units on two lines, in two units of measure, reduce a stock of %s below its minimum of five: %j',
  (stockHint, names) => {
    const hints = { stockHint, minStockHint: '5' };
    const lines = [soap({ ...hints, qty: '3' }), soap({ ...hints, qty: '24', freeQty: '12', unitFactor: '12' })];
    expect(lowStockItems(bill({ lines }), true)).toEqual(names);
  },
);

test('twelve pieces count as one box when an order for two boxes is billed in part', () => {
  const conversion = {
    sources: [],
    bulk: false,
    lines: [{ id: 's', sourceId: 'order', remaining: '2', unitFactor: '1' }],
  };
  const reduced = (qty: string) =>
    conversionReduced(bill({ conversion, ...lined({ sourceLineId: 's', qty, unitFactor: '12' }) }));
  expect(['12', '24'].map(reduced)).toEqual([true, false]);
});

test('the tax rate of a line includes all its taxes', () => {
  const part = (kind: 'cgst' | 'sgst' | 'other', rate: string) => ({ kind, rate: toDecimal(rate) });
  const components = [part('cgst', '6'), part('sgst', '6'), part('other', '1')];
  const taxes = [{ gstRate: '12' }, { gstRate: '12', cessRate: '2.50' }, { gstRate: '12', components }];
  expect(taxes.map((tax) => lineTaxRate(blankLine(tax)))).toEqual(['12', '14.5', '13']);
});

test('only payment rows of at least one paisa are saved', () => {
  const rows = paid({ amount: '10.5', bankAccountId: 'bank' }, ...['', '0', '-1', 'x'].map((amount) => ({ amount })));
  expect(receivedRowsInput(bill(rows), null)).toEqual([
    { mode: 'cash', amountMinor: 1050n, bankAccountId: null, reference: '' },
  ]);
  expect(receivedRowsInput(bill({ ...rows, paymentMode: 'cash' }), null)).toBeNull();
});

test('the saved fields depend on the type of the document, and on whether it is new', () => {
  const fields = {
    shippingAddress: ' Dock 4 ',
    reverseCharge: true,
    loyaltyUse: true,
    loyaltyPoints: '12.5',
    source: { type: 'a.b', id: 'c' },
  };
  const inputOf = (more: Partial<EditorState>) =>
    toDocumentInput(bill({ ...fields, ...more }), { ...settings, orgId: 'org', companyId: 'shop' });
  expect(inputOf({})).toMatchObject({
    shippingAddress: 'Dock 4',
    reverseCharge: false,
    loyaltyPointsC: 1250n,
    source: fields.source,
  });
  const purchase = inputOf({ docType: 'purchase', invoiceId: 'stored' });
  expect(purchase).toMatchObject({
    shippingAddress: '',
    reverseCharge: true,
    loyaltyPointsC: 0n,
    lines: [{ itc: 'input' }],
  });
  expect(purchase).not.toHaveProperty('source');
});
