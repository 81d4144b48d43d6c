import { expect, test } from 'vitest';
import { mapItemListRow } from '@/data/items/item';
import type { Row } from '@/data/store/database';
import { toDecimal } from '@/domain/money/decimal';
import { buildItemPick, type PartyPick } from '../loading/picks';
import { restoreEditor } from '../loading/restoreEditor';
import { blankLine, type EditorLine } from '../state/editorLine';
import { blankEditor, type EditorState, snapshotEditor } from '../state/editorState';
import { nextLineKey } from '../state/lineKey';
import { isLiveLine } from '../state/lineNumbers';
import { blankPaidRow } from '../state/paidRow';
import { sameEditor } from '../state/sameEditor';
import type { EditorAction } from './editorAction';
import { changeLines } from './lineCases';
import { listedLine } from './linePrices';
import { reduceEditor, reduceEditorAll } from './reduceEditor';

const sale = (fields: Partial<EditorState> = {}): EditorState => ({
  ...blankEditor({ docType: 'sale', branchId: 'main', today: '2024-05-01', stateCode: '27' }),
  ...fields,
});

const key = 'line';
const soap = (fields: Partial<EditorLine> = {}) =>
  blankLine({ key, itemId: 'soap', qty: '2', unitPrice: '50.00', ...fields });

const item = (row: Row) => mapItemListRow({ id: 'soap', name: 'Soap', gst_rate: '18', ...row });

const options = {
  taxChoices: [],
  companyState: '27',
  placeOfSupply: '27',
  wholesale: true,
  discounts: true,
  scheme: { gst: true, registration: 'regular' },
  unitCodeOf: () => '',
};
const pick = (row: Row) => buildItemPick(item(row), options);

/** Applies actions. After each one, updates the prices that were not typed, as the editor does. */
const edited = (state: EditorState, actions: readonly EditorAction[]) =>
  actions.reduce((before, action) => {
    const next = reduceEditor(before, action);
    return changeLines(next, (line) => listedLine(line, { ...next, mode: 'intra' }));
  }, state);

const wholesale = pick({ sale_price: '100', wholesale_price: '90', wholesale_min_qty: '10' });
const partyRate = { type: 'applyPartyRates', rates: { soap: { price: '118', inclusive: true } } } as const;
const boxes = (factor: string) => ({ unitCode: 'BOX', unitChoices: { base: 'BOX', secondary: 'PCS', factor } });
const count = (qty: string) => ({ type: 'setQty', key, qty }) as const;
const unit = (unitCode: string) => ({ type: 'setLineUnit', key, unitCode }) as const;
const discount = (entry: 'pct' | 'amount', value: string) => ({ type: 'setDiscount', key, entry, value }) as const;
const fromMrp = {
  type: 'setLineBatch',
  key,
  batch: { batchNo: '', mrp: '236' },
  opts: { batchMrp: true, mrpPrice: true },
} as const;
const spentOn = (id: string) => {
  const fields = { id, name: id, hsnSac: '', description: '', price: toDecimal('100'), priceInclusive: false };
  return { type: 'pickExpenseItem', key, item: { ...fields, gstRate: toDecimal('18'), taxCode: 'gst' } } as const;
};
const mrpPriced = { type: 'pickItem', key, pick: pick({ mrp_sale_disc_pct: '10' }) } as const;

test.each<[string, Partial<EditorLine>, EditorAction[], Partial<EditorLine>]>([
  ['a percent gives the amount', {}, [discount('pct', '10')], { discount: '10.00' }],
  ['an amount gives the percent', {}, [discount('amount', '5')], { discountPct: '5.00' }],
  ['an amount off nothing has no percent', { unitPrice: '0' }, [discount('amount', '5')], { discountPct: '' }],
  [
    'a percentage above 100 does not change the amount',
    {},
    [discount('pct', '10'), discount('pct', '150')],
    { discount: '10.00' },
  ],
  [
    'emptying the percentage empties the amount',
    {},
    [discount('pct', '10'), discount('pct', '')],
    { discount: '', discountEntry: null },
  ],
  [
    'the price of a box is converted to pieces',
    { ...boxes('12'), unitPrice: '120' },
    [unit('PCS')],
    { unitPrice: '10.00', unitFactor: '12' },
  ],
  [
    'a price divided by three is the same again in the old unit',
    { ...boxes('3'), unitPrice: '100', mrp: '110' },
    [unit('PCS'), unit('BOX')],
    { unitPrice: '100.00', mrp: '110.00' },
  ],
  [
    'a small quantity has the retail price',
    { qty: '5' },
    [{ type: 'pickItem', key, pick: wholesale }],
    { qty: '5', unitPrice: '100.00' },
  ],
  [
    'a large quantity has the wholesale price',
    { qty: '12' },
    [{ type: 'pickItem', key, pick: wholesale }],
    { unitPrice: '90.00' },
  ],
  [
    'so does a quantity that is raised after the item was picked',
    {},
    [{ type: 'pickItem', key, pick: wholesale }, count('10')],
    { unitPrice: '90.00' },
  ],
  [
    'a quantity that is lowered again has the retail price',
    { qty: '12' },
    [{ type: 'pickItem', key, pick: wholesale }, count('9')],
    { unitPrice: '100.00' },
  ],
  [
    'a typed price stays, whatever the quantity',
    {},
    [{ type: 'pickItem', key, pick: wholesale }, { type: 'setLine', key, patch: { unitPrice: '95' } }, count('12')],
    { unitPrice: '95' },
  ],
  [
    'and so does a price that is the party’s own',
    {},
    [{ type: 'pickItem', key, pick: wholesale }, partyRate, count('12')],
    { unitPrice: '100.00' },
  ],
  [
    'an item brings its discount',
    { qty: '' },
    [{ type: 'pickItem', key, pick: pick({ sale_price: '80', sale_discount: '5' }) }],
    { qty: '1', discountEntry: 'pct', discount: '4.00' },
  ],
  [
    'a party’s price with tax is converted to one without',
    {},
    [{ type: 'pickItem', key, pick: wholesale }, partyRate],
    { unitPrice: '100.00' },
  ],
  [
    'a party’s price that is read late does not replace a typed one',
    {},
    [{ type: 'pickItem', key, pick: wholesale }, { type: 'setLine', key, patch: { unitPrice: '7' } }, partyRate],
    { unitPrice: '7' },
  ],
  [
    'the price can be computed from the MRP of a batch',
    {},
    [mrpPriced, fromMrp],
    { unitPrice: '180.00', mrp: '236.00' },
  ],
  [
    'but not a typed price',
    {},
    [mrpPriced, { type: 'setLine', key, patch: { unitPrice: '7' } }, fromMrp],
    { unitPrice: '7' },
  ],
  [
    'a price typed for an expense item is restored with the item',
    { itemId: null },
    [spentOn('Tea'), { type: 'setPrice', key, price: '7' }, spentOn('Rent'), spentOn('Tea')],
    { name: 'Tea', unitPrice: '7' },
  ],
  [
    'input tax that cannot be claimed for one expense item can be for the next',
    { itemId: null },
    [spentOn('Tea'), { type: 'setLine', key, patch: { itc: 'ineligible_17_5' } }, spentOn('Rent')],
    { name: 'Rent', itc: 'input' },
  ],
  [
    'a GST rate becomes IGST if the supply leaves the state',
    { taxCode: 'gst' },
    [{ type: 'remapTax', companyState: '29' }],
    { taxCode: 'igst' },
  ],
  [
    'a tax with components of its own does not',
    { taxCode: 'gst', components: [{ kind: 'cgst', rate: toDecimal('6') }] },
    [{ type: 'remapTax', companyState: '29' }],
    { taxCode: 'gst' },
  ],
])('%s', (_, before, actions, after) => {
  expect(edited(sale({ lines: [soap(before)] }), actions).lines[0]).toMatchObject(after);
});

test('an item whose tax was deleted on another device still bears the rate that is written on it', () => {
  const taxOf = (placeOfSupply: string, row: Row) => {
    return buildItemPick(item(row), { ...options, placeOfSupply }).tax.taxCode;
  };
  const deleted = { tax_group_id: 'gone' };
  expect([taxOf('27', deleted), taxOf('29', deleted), taxOf('27', { gst_rate: '0' })]).toEqual(['gst', 'igst', 'none']);
});

test('a purchase is priced at cost, without the tax that the cost includes', () => {
  const row = { sale_price: '200', purchase_price: '118', purchase_price_inclusive: 1, sale_discount: '5' };
  const { lines } = edited(sale({ docType: 'purchase', lines: [soap()] }), [
    { type: 'pickItem', key, pick: pick(row) },
  ]);
  expect(lines[0]).toMatchObject({ unitPrice: '100.00', discountEntry: null });
});

test.each<[Partial<EditorLine>, string[]]>([
  [{ qty: '' }, ['3']],
  [{ unitPrice: '50' }, ['2', '2']],
  [{ discountEntry: 'pct' }, ['2', '2']],
  [{ serialNos: ['A'] }, ['2', '2']],
  [{ itemDescription: 'IMEI …689' }, ['2', '2']],
  [{ name: 'Soap, blue' }, ['2', '2']],
  [{ hsnSac: '3401' }, ['2', '2']],
  [{ mrp: '90' }, ['2', '2']],
  [{ taxGroupId: 'gst-5' }, ['2', '2']],
  [{ itc: 'ineligible_17_5' }, ['2', '2']],
  [{ unitFactor: '12' }, ['2', '2']],
  // On the bill of an order, scanned goods are added to the order's line.
  [{ sourceLineId: 'ordered', gstRate: '0.00' }, ['4']],
])('lines merge only if they are the same: %j', (quick, quantities) => {
  const state = sale({ lines: [soap()], quick: soap({ ...quick, key: 'quick' }) });
  expect(reduceEditor(state, { type: 'commitQuick', merge: true }).lines.map(({ qty }) => qty)).toEqual(quantities);
});

test('goods that are scanned one by one reach the wholesale price together', () => {
  const scan: EditorAction[] = [
    { type: 'pickItem', key, pick: wholesale },
    { type: 'commitQuick', merge: true },
  ];
  const quickOf = (state: EditorState) => ({ ...state, quick: blankLine({ key }) });
  let state = sale();
  const prices = Array.from({ length: 11 }, () => {
    state = edited(quickOf(state), scan);
    return state.lines.map(({ qty, unitPrice }) => `${qty} at ${unitPrice}`).join();
  });
  expect(prices.slice(8)).toEqual(['9 at 100.00', '10 at 90.00', '11 at 90.00']);
});

test('a line that is split into two batches keeps its free piece only once', () => {
  const picks = ['A', 'B'].map((batchNo) => ({ batch: { batchNo }, qty: '5' }));
  const split = { type: 'applyBatches', key, picks, opts: { batchMrp: false, mrpPrice: false } } as const;
  const { lines } = reduceEditor(sale({ lines: [soap({ qty: '10', freeQty: '1' })] }), split);
  expect(lines.map(({ qty, freeQty }) => [qty, freeQty])).toEqual([
    ['5', '1'],
    ['5', ''],
  ]);
});

test('lines are split, copied and moved, and charges stay last', () => {
  const charge = (name: string, amount: string) =>
    ({ type: 'setCharge', name, amount, sac: '', gstRate: '18', taxCode: 'gst' }) as const;
  const picks = ['A', 'B'].map((batchNo) => ({ batch: { batchNo }, qty: '1' }));
  const state = reduceEditorAll(sale({ lines: [soap({ name: 'Soap', serialNos: ['1'] })] }), [
    charge('Packing', '-10'),
    charge(' PACKING ', '10'),
    charge('Freight', '5'),
    { type: 'addLine', line: { name: 'Oil' } },
    { type: 'applyBatches', key, picks, opts: { batchMrp: false, mrpPrice: false } },
    { type: 'duplicateLine', key },
    { type: 'moveLine', key, to: 99 },
    charge('freight', '0'),
  ]);
  expect(
    state.lines
      .filter(isLiveLine)
      .map((line) => [line.name, line.batch?.batchNo ?? line.taxCode, line.serialNos.length].join()),
  ).toEqual(['Soap,A,0', 'Soap,B,1', 'Oil,none,0', 'Soap,A,1', 'Packing,gst,0']);
  expect(new Set(state.lines.map((line) => line.key)).size).toBe(6);
  const reversed = { ...state, lines: [...state.lines].reverse() };
  expect(reduceEditor(state, { type: 'restore', state: reversed }).lines.at(-1)?.kind).toBe('charge');
});

const asha: PartyPick = {
  id: 'asha',
  name: 'Asha',
  phone: '',
  stateCode: null,
  creditDays: 15,
  gstType: 'regular',
  billingAddress: '',
  shippingAddress: '',
};
const setParty = (party: PartyPick | null, dueDates = true) =>
  ({ type: 'setParty', party, companyState: '27', dueDates }) as const;
const setDate = (date: string) => ({ type: 'setDate', date, terms: [{ name: 'Net 15', days: 15 }] }) as const;
const tied = { partyId: 'asha', loyaltyUse: true, billLinks: [{ invoiceId: 'x', amountMinor: '1' }] };
const termed = { paymentTerm: 'Net 15', dueDate: '2024-05-31' };

test.each<[string, Partial<EditorState>, EditorAction, Partial<EditorState>]>([
  ['credit days replace the term', termed, setParty(asha), { dueDate: '2024-05-16', paymentTerm: '' }],
  ['but give no date without due dates', {}, setParty(asha, false), { dueDate: '' }],
  ['the same party keeps links and points', tied, setParty(asha), tied],
  ['another party loses them', tied, setParty({ ...asha, id: 'bina' }), { loyaltyUse: false, billLinks: [] }],
  ['without a party only a term keeps the due date', { dueDate: '2024-05-16' }, setParty(null), { dueDate: '' }],
  ['the due date keeps its distance', { dueDate: '2024-05-31' }, setDate('2024-06-10'), { dueDate: '2024-07-10' }],
  ['or follows its term', termed, setDate('2024-06-10'), { dueDate: '2024-06-25' }],
  [
    'and stays while the date is not a real day',
    termed,
    setDate('2024-06-31'),
    { dueDate: '2024-05-31', docDate: '2024-06-31' },
  ],
  ['an estimate is never cash', { docType: 'estimate' }, { type: 'setMode', mode: 'cash' }, { paymentMode: 'credit' }],
  [
    'a percent replaces the bill’s discount, so that emptying it leaves none',
    { docDiscount: '100' },
    { type: 'setDocDiscountPct', value: '' },
    { docDiscount: '' },
  ],
  [
    'the place of supply stays with the party when the firm changes',
    { ...tied, partyState: '27' },
    { type: 'setFirm', firmId: 'south', firmState: '29' },
    { placeOfSupply: '27' },
  ],
])('%s', (_, before, action, after) => {
  expect(reduceEditor(sale(before), action)).toMatchObject(after);
});

test.each<[string[], EditorAction, string[]]>([
  [['advance 500'], { type: 'receiveAll', remaining: '500' }, ['advance 500']],
  [['cash 100', 'bank '], { type: 'receiveAll', remaining: '750' }, ['cash 100', 'bank 650.00']],
  [['advance 500', 'upi 1', 'cash 2'], { type: 'clearPaid' }, ['advance 500', 'upi ']],
  [['advance 500'], { type: 'removePaidRow', key: '0' }, ['advance 500']],
  [['advance 500'], { type: 'setPaidRow', key: '0', patch: { amount: '1' } }, ['advance 500']],
  [['upi 5'], { type: 'removePaidRow', key: '0' }, ['cash ']],
  [['upi 5'], { type: 'addPaidRow' }, ['upi 5', 'cash ']],
  [['cash 5'], { type: 'addPaidRow' }, ['cash 5', 'bank ']],
])('payment rows %j after %j', (before, action, after) => {
  const receivedRows = before
    .map((row) => row.split(' '))
    .map(([mode, amount], at) => blankPaidRow({ key: `${at}`, mode, amount }));
  expect(
    reduceEditor(sale({ receivedRows }), action).receivedRows.map(({ mode, amount }) => `${mode} ${amount}`),
  ).toEqual(after);
});

test('a draft from an earlier run is restored in full, and new lines do not get its keys', () => {
  const farKey = `l${Number(nextLineKey().slice(1)) + 1000}`;
  const state = sale({ lines: [soap({ key: farKey, components: [{ kind: 'other', rate: toDecimal('1.5') }] })] });
  const restored = restoreEditor(snapshotEditor(state));
  expect(restored && sameEditor(restored, state)).toBe(true);
  expect(Number(nextLineKey().slice(1))).toBeGreaterThan(Number(farKey.slice(1)));

  const older =
    '{"docType":"sale","lines":[],"received":"5","receivedMode":"upi","billLinks":[{"invoiceId":"x","amountMinor":"1.5"}]}';
  expect(restoreEditor(older)).toMatchObject({ receivedRows: [{ mode: 'upi', amount: '5' }], billLinks: [] });
  expect(['', 'null', '[]', '{"docType":"gift","lines":[]}'].map(restoreEditor)).toEqual([null, null, null, null]);
});
