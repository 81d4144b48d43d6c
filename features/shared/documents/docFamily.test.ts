import { expect, test } from 'vitest';
import { docFamilyOf, docRights, moneyFamilyOf, paymentTypeOf } from './docFamily';

test.each([
  ['credit_note', 'sales purchases sales.return sales.amend sales.cancel'],
  ['debit_note', 'purchases sales purchases.return purchases.amend purchases.cancel'],
  ['expense', 'purchases purchases expenses.write expenses.write expenses.write'],
  ['gift', 'sales sales sales.invoice sales.amend sales.cancel'],
])('family, direction of the money and permissions of a %s', (docType, facts) => {
  expect([docFamilyOf(docType), moneyFamilyOf(docType), ...Object.values(docRights(docType))].join(' ')).toBe(facts);
});

const row = (mode: string) => ({ id: '', mode, amountMinor: 1n, bankAccountId: null, reference: '', chequeDate: '' });

test.each([
  [{}, []],
  [{ paymentMode: 'cash' }, ['pay_modeCash']],
  [{ paymentMode: 'bank' }, ['pay_modeCard']],
  [{ paymentMode: 'bank', receivedMode: 'cash' }, ['pay_modeBank']],
  [{ receivedOnBillMinor: 1n }, ['pay_modeCard']],
  [{ receivedRows: [row('advance'), row('upi')] }, ['report_col_advance', 'pay_modeUpi']],
])('the payment modes of bill %#', (fields, modes) => {
  const bill = { receivedRows: [], paymentMode: 'credit', receivedOnBillMinor: 0n, receivedMode: 'card', ...fields };
  expect(paymentTypeOf(bill).map(({ mode }) => mode.label)).toEqual(modes);
});
