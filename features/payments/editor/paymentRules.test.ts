import { expect, test } from 'vitest';
import type { OpenBillRow } from '@/data/payments/allocations';
import { blankPaidRow } from '../../documents/editor/state/paidRow';
import { summarizePayment, toMinor } from './paymentAmounts';
import { restorePayment, snapshotPayment } from './paymentDraft';
import { blankPayment, type PaymentEditorState, paymentFirm } from './paymentState';
import { type PaymentEditorAction, reducePayment } from './reducePayment';
import { toPaymentInput } from './toPaymentInput';
import { validatePayment } from './validatePayment';

const bill = (number: string, docDate: string, openMinor: bigint, linkedHereMinor = 0n): OpenBillRow => ({
  invoiceId: number,
  docType: 'sale',
  number,
  docDate,
  dueDate: null,
  grandTotalMinor: 20000n,
  openMinor,
  linkedHereMinor,
});
const bills = [bill('A', '2024-04-01', 10000n), bill('B', '2024-04-05', 8000n)];
const blank = blankPayment({ branchId: 'main', firmId: 'firm', partyId: 'asha', today: '2024-05-01' });

const amount = (value: string, openBills = bills) => ({ type: 'setAmount', value, bills: openBills }) as const;
const discount = (value: string) => ({ type: 'setDiscount', value, bills }) as const;
const tick = (invoiceId: string) => ({ type: 'toggleBill', invoiceId, bills }) as const;
const link = (invoiceId: string, value: string) => ({ type: 'setLink', invoiceId, value }) as const;
const fromB = { type: 'settleOne', invoiceId: 'B', bills } as const;
const after = (...actions: PaymentEditorAction[]) => actions.reduce(reducePayment, blank);
const row = (fields: Parameters<typeof blankPaidRow>[0]) => blankPaidRow({ key: 'r', ...fields });

test('typed amounts are converted to paise exactly, or are invalid', () => {
  const read = ['1,00,000.50', '.5', '1.230', '0.29', '-0', ' ', '1.234', '-1', '1e3', '9'.repeat(16)].map(toMinor);
  expect(read).toEqual([10000050n, 50n, 123n, 29n, 0n, null, 'invalid', 'invalid', 'invalid', 'invalid']);
});

test.each([
  [{}, { pickable: true, locked: false }],
  [{ multiFirm: false }, { pickable: false, locked: false }],
  [{ firms: 1 }, { pickable: false, locked: false }],
  [{ isNew: false }, { pickable: true, locked: true }],
  [{ fromBill: true }, { pickable: false, locked: true }],
])('the firm of a payment with %j: %j', (facts, firm) => {
  expect(paymentFirm({ multiFirm: true, firms: 2, isNew: true, fromBill: false, ...facts })).toEqual(firm);
});

const sameDay = [bill('B-9', '2024-04-01', 500n), bill('B-10', '2024-04-01', 500n)];
test.each<[string, PaymentEditorAction[], string, string]>([
  ['the oldest bill is filled first', [amount('150')], '150', 'A 100.00, B 50.00'],
  ['a discount settles as money does', [amount('150'), discount('30')], '150', 'A 100.00, B 80.00'],
  ['bills of one day go in text order', [amount('6', sameDay)], '6', 'B-10 5.00, B-9 1.00'],
  ['a saved link keeps its amount', [amount('50', [bill('A', '2024-04-01', 0n, 3000n)])], '50', 'A 30.00'],
  ['an invalid amount counts as nothing', [amount('x'), discount('10')], 'x', 'A 10.00'],
  ['a link by hand stays', [link('B', '7'), amount('150')], '150', 'B 7'],
  ['"Auto" replaces links made by hand', [link('B', '7'), amount('9'), { type: 'autoFill', bills }], '9', 'A 9.00'],
  ['clearing an amount removes the link', [amount('150'), link('A', ' ')], '150', 'B 50.00'],
  [
    'ticking a bill fills in the amount, less the discount',
    [{ type: 'clearLinks' }, discount('5'), tick('A')],
    '95.00',
    'A 100.00',
  ],
  [
    'ticking a bill links the unused part of the payment',
    [amount('120'), link('A', '100'), tick('B'), tick('B')],
    '120',
    'A 100, B 20.00',
  ],
  ['ticking a bill links nothing if the payment is used up', [amount('100'), tick('B')], '100', 'A 100.00'],
  ['the amount follows the ticked bills', [tick('A'), tick('B'), tick('A')], '80.00', 'B 80.00'],
  [
    'the amount follows when all links are cleared at once',
    [tick('A'), { type: 'clearLinks' }, tick('B')],
    '80.00',
    'B 80.00',
  ],
  [
    'a typed amount stays when the links are cleared',
    [amount('90'), { type: 'clearLinks' }, tick('B')],
    '90',
    'B 80.00',
  ],
  [
    'a suggested amount changes with the discount',
    [tick('A'), tick('B'), discount('30')],
    '150.00',
    'A 100.00, B 80.00',
  ],
  ['the amount follows a lower link, less the discount', [fromB, link('B', '50'), discount('5')], '45.00', 'B 50'],
  ['a payment for one bill settles all of it', [amount('5'), fromB], '80.00', 'B 80.00'],
  ['a payment for one bill suggests no more than the party owes', [{ ...fromB, owedMinor: 3000n }], '30.00', 'B 30.00'],
  [
    'an amount typed for one bill settles it even if the party owes nothing',
    [{ ...fromB, owedMinor: -1n }, amount('10')],
    '10',
    'B 10.00',
  ],
  ['a payment for one bill can settle a part of it', [fromB, amount(''), amount('30'), discount('5')], '30', 'B 35.00'],
  ['the part of the payment above the bill is an advance', [fromB, amount('30'), amount('200')], '200', 'B 80.00'],
  ['a discount reduces the suggested amount', [fromB, discount('30')], '50.00', 'B 80.00'],
  ['removing the discount restores the suggested amount', [fromB, discount('30'), discount('')], '80.00', 'B 80.00'],
  ['a discount typed first also reduces the suggested amount', [discount('30'), fromB], '50.00', 'B 80.00'],
  ['a discount above the bill leaves nothing to pay', [fromB, discount('90')], '', 'B 80.00'],
  ['a typed amount does not change with the discount', [fromB, amount('80'), discount('30')], '80', 'B 80.00'],
  ['a link changed by hand no longer follows the amount', [fromB, link('B', '70'), amount('30')], '30', 'B 70'],
  ['a link removed by hand stays removed', [fromB, tick('B'), amount('30')], '30', ''],
  [
    '"Auto" links the oldest bills instead of the one bill',
    [fromB, { type: 'autoFill', bills }, amount('30')],
    '30',
    'A 30.00',
  ],
  [
    'picking another party removes the links',
    [amount('5'), { type: 'setParty', party: { id: 'bina', name: '' } }],
    '5',
    '',
  ],
  [
    'picking the same party keeps the links',
    [amount('5'), { type: 'setParty', party: { id: 'asha', name: '' } }],
    '5',
    'A 5.00',
  ],
])('%s', (_, actions, typed, links) => {
  const state = after(...actions);
  expect([state.amount, [...state.links].map((pair) => pair.join(' ')).join(', ')]).toEqual([typed, links]);
});

test('money in other rows reduces the suggested amount', () => {
  const added = after(fromB, { type: 'addRow', bankAccountId: 'bank' });
  const patch = { amount: '30' };
  const split = reducePayment(added, { type: 'setRow', key: `${added.moreRows[0]?.key}`, patch, bills });
  expect(summarizePayment(split, bills)).toMatchObject({ amountMinor: 8000n, linkedMinor: 8000n, unusedMinor: 0n });
  expect(split.amount).toBe('50.00');
});

test('all rows settle bills, and have a bank account only if their mode uses one', () => {
  const added = after(amount('50'), { type: 'addRow', bankAccountId: 'bank' });
  const key = `${added.moreRows[0]?.key}`;
  expect(added.moreRows).toMatchObject([{ mode: 'bank', bankAccountId: 'bank' }]);
  const paid = reducePayment(added, { type: 'setRow', key, patch: { mode: 'cheque', amount: '150' }, bills });
  expect(paid.moreRows).toMatchObject([{ bankAccountId: null }]);
  expect(summarizePayment(paid, bills)).toMatchObject({
    toReceiveMinor: 18000n,
    totalMinor: 20000n,
    linkedMinor: 18000n,
    unusedMinor: 2000n,
  });
  expect([...reducePayment(paid, { type: 'removeRow', key, bills }).links]).toEqual([['A', '50.00']]);
});

const long = 'x'.repeat(41);
const oneRupee = { amount: '1' };
test.each<[Partial<PaymentEditorState>, Record<string, string>]>([
  [
    { kind: 'out', partyId: null },
    { party: 'pay_err_supplierRequired', amount: 'pay_err_amountRequired' },
  ],
  [{ ...oneRupee, payDate: '2024-03-31' }, { payDate: 'sales_err_locked' }],
  [{ ...oneRupee, payDate: '2024-04-31' }, { payDate: 'sales_err_dateInvalid' }],
  [{ ...oneRupee, mode: 'cheque', chequeDate: '2024-02-31' }, { chequeDate: 'pay_err_chequeDate' }],
  [{ amount: '0', discount: '5' }, { amount: 'pay_err_amountRequired' }],
  [
    { amount: 'x', discount: '-1' },
    { amount: 'err_numberInvalid', discount: 'err_numberInvalid' },
  ],
  [{ ...oneRupee, mode: 'upi', reference: long }, { bank: 'pay_err_bankRequired' }],
  [{ mode: 'upi', moreRows: [row(oneRupee)] }, {}],
  [
    { reference: long, moreRows: [row({ mode: 'cheque', chequeDate: '2024-02-31', reference: long })] },
    {
      'pay:r:reference': 'purchase_err_referenceTooLong',
      'pay:r:chequeDate': 'pay_err_chequeDate',
      reference: 'purchase_err_referenceTooLong',
      amount: 'pay_err_amountRequired',
    },
  ],
  [
    { ...oneRupee, links: new Map(Object.entries({ B: '80.01', A: 'x' })) },
    { 'row:A': 'err_numberInvalid', 'row:B': 'pay_err_rowAboveBalance', links: 'pay_err_overAllocated' },
  ],
])('each field is checked: %#', (fields, errors) => {
  const check = validatePayment({ ...blank, ...fields }, bills, { lockBefore: '2024-04-01' });
  expect(Object.entries(check.errors)).toEqual(Object.entries(errors));
  expect(check.first).toBe(Object.values(errors)[0] ?? null);
});

const cheque = { mode: 'cheque', amountMinor: 50000n, bankAccountId: null, reference: '' };
test.each<[string, Partial<PaymentEditorState>, object]>([
  [
    'a single row with money is stored as the payment itself',
    { moreRows: [row({ mode: 'upi', amount: '100', bankAccountId: 'bank', reference: ' u1 ' })] },
    { mode: 'upi', bankAccountId: 'bank', reference: 'u1', amountMinor: 10000n, rows: null },
  ],
  [
    'a cheque with a date is stored as a row',
    { mode: 'cheque', amount: '500', chequeDate: '2024-05-10' },
    { ...cheque, rows: [{ ...cheque, chequeDate: '2024-05-10' }] },
  ],
  [
    'a stored row keeps its id',
    { moreRows: [row({ id: 'kept', mode: 'cheque', amount: '500' })] },
    { ...cheque, rows: [{ ...cheque, id: 'kept' }] },
  ],
  [
    'a stored cheque keeps its row id when the other rows are removed',
    { mode: 'cheque', headRowId: 'kept', amount: '500' },
    { ...cheque, rows: [{ ...cheque, id: 'kept' }] },
  ],
  [
    'links keep their order, and links of 0 are left out',
    {
      links: new Map([
        ['10', '1'],
        ['x', '0'],
        ['9', '2'],
      ]),
    },
    {
      links: [
        { invoiceId: '10', amountMinor: 100n },
        { invoiceId: '9', amountMinor: 200n },
      ],
    },
  ],
])('%s', (_, fields, input) => {
  expect(toPaymentInput({ ...blank, ...fields }, { orgId: 'org', companyId: 'shop' })).toMatchObject(input);
});

test('a snapshot restores the same form, and other texts are rejected', () => {
  const state = after(link('10', '1'), link('9', '2'), { type: 'addRow', bankAccountId: null });
  const restored = restorePayment(snapshotPayment(state));
  expect(restored).toEqual(state);
  expect(restored && snapshotPayment(restored)).toBe(snapshotPayment(state));
  expect(['{', '[]', 'null', '{"payDate":1}'].map(restorePayment)).toEqual([null, null, null, null]);
  expect(restorePayment('{"payDate":"2024-05-01","kind":"x","mode":"gold","links":{"A":"1"}}')).toMatchObject({
    kind: 'in',
    mode: 'cash',
    links: new Map([['A', '1']]),
  });
});
