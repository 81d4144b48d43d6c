import { expect, test } from 'vitest';
import { type BankEditorForm, emptyBankEditor, openingMinor, validateBankEditor } from './bankForm';

test.each<[Partial<BankEditorForm>, object]>([
  [{ name: ` ${'x'.repeat(80)} `, openingAmount: '-1,200.5', ifsc: 'city0000a01', upiId: 'a.-_b@ok' }, {}],
  [
    { name: '  ', holderName: 'x'.repeat(81) },
    { name: 'bank_err_nameRequired', holderName: 'bank_err_tooLong' },
  ],
  [
    { openingAmount: '12a', openingAsOf: '' },
    { openingAmount: 'err_numberInvalid', openingAsOf: 'bank_err_asOfRequired' },
  ],
  [{ openingAsOf: '2025-02-30' }, { openingAsOf: 'sales_err_dateInvalid' }],
  [
    { accountNo: '1234 56789', ifsc: 'CITY1000001', upiId: 'shop@ok1' },
    { accountNo: 'bank_err_accountNo', ifsc: 'bank_err_ifsc', upiId: 'bank_err_upi' },
  ],
  [{ printDetails: true, accountNo: 'ABCD12345' }, { print: 'bank_err_ifscOrUpi' }],
  [
    { printUpiQr: true },
    { accountNo: 'bank_err_accountNoRequired', upiId: 'bank_err_upiRequired', print: 'bank_err_ifscOrUpi' },
  ],
])('%j has the errors %j', (typed, errors) => {
  expect(validateBankEditor({ ...emptyBankEditor('2025-04-01'), name: 'Current', ...typed })).toEqual(errors);
});

test('an opening balance can be negative, but cannot have three decimals', () => {
  const typed = ['1,00,000.5', '-.05', '0.005', '', 'abc'];
  expect(typed.map((openingAmount) => openingMinor({ openingAmount }))).toEqual([10_000_050n, -5n, 1n, 0n, 0n]);
  const errors = typed.map(
    (openingAmount) => validateBankEditor({ ...emptyBankEditor('2025-04-01'), openingAmount }).openingAmount,
  );
  expect(errors).toEqual([undefined, undefined, 'err_numberInvalid', undefined, 'err_numberInvalid']);
});
