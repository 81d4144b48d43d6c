/*
 * Checks how bank accounts are assigned to firms' printed documents. Small builders make accounts
 * with both print flags on and rows for the UPI QR code, so each test spells out only what
 * differs. The cases cover moving firms between accounts, the flags to turn off as a result, and
 * reading back the account to print.
 */
import { describe, expect, test } from 'vitest';
import { BankPrint, type BankPrintKind } from './bankPrint';

const bank = (id: string, flags = {}) => ({ id, printUpiQr: true, printDetails: true, ...flags });
const row = (bankId: string, firmId: string, kind: BankPrintKind = 'upi_qr') => ({ bankId, firmId, kind });
const banks = [bank('A'), bank('B')];

describe('choosing what an account prints', () => {
  test('takes the firms from the other account, which keeps its remaining firms', () => {
    const stored = { ...row('A', 'F3'), id: 'row-1' };
    // F1 is listed twice but gets one row. F9 is not listed, so B loses it without a move being
    // reported. A keeps its flag because F3 still prints it.
    const chosen = BankPrint.select([row('A', 'F1'), stored, row('B', 'F9')], banks, 'B', 'upi_qr', ['F1', 'F2', 'F1']);
    expect(chosen.rows).toEqual([stored, row('B', 'F1'), row('B', 'F2')]);
    expect(chosen.moves).toEqual([{ firmId: 'F1', kind: 'upi_qr', fromBankId: 'A' }]);
    expect(chosen.cleared).toEqual([]);
  });

  test("turns off the other account's flag if it prints for no firm any more", () => {
    const rows = [row('A', 'F1'), row('A', 'F1', 'details')];
    expect(BankPrint.select(rows, banks, 'B', 'upi_qr', ['F1']).cleared).toEqual([{ bankId: 'A', kind: 'upi_qr' }]);
    // Without a details row, nothing of A is left after the move, so both of its flags are
    // cleared.
    const last = [row('A', 'F1')];
    expect(BankPrint.select(last, banks, 'B', 'upi_qr', ['F1']).cleared).toEqual([
      { bankId: 'A', kind: 'upi_qr' },
      { bankId: 'A', kind: 'details' },
    ]);
    // Flags that are already off are not reported again.
    const off = [bank('A', { printUpiQr: false, printDetails: false })];
    expect(BankPrint.select(last, off, 'B', 'upi_qr', ['F1']).cleared).toEqual([]);
  });

  test('choosing no firms', () => {
    const chosen = BankPrint.select([row('B', 'F1'), row('A', 'F2')], banks, 'B', 'upi_qr', []);
    expect(chosen).toEqual({ rows: [row('A', 'F2')], moves: [], cleared: [] });
  });
});

test('a document shows the first account whose flag is on', () => {
  // A is passed over because its flag is off. "gone" is not among the accounts, so its row gives
  // no details.
  const rows = [row('A', 'F'), row('gone', 'F', 'details'), row('B', 'F')];
  expect(BankPrint.printedFor([bank('A', { printUpiQr: false }), bank('B')], rows, 'F')).toEqual({
    upiQr: 'B',
    details: null,
  });
});

test('a firm that is chosen for several accounts is reported once', () => {
  // B already conflicts with A, so C adds no second report. The details row and firm G are
  // separate cases.
  const rows = [row('A', 'F'), row('A', 'F', 'details'), row('B', 'F'), row('C', 'F'), row('A', 'G')];
  expect(BankPrint.conflicts(rows)).toEqual([{ firmId: 'F', kind: 'upi_qr' }]);
});

test('an account that prints needs an IFSC or a UPI id', () => {
  const blank = { ifsc: ' ', upiId: '' };
  expect(BankPrint.needsIfscOrUpi({ ...bank('A'), ...blank })).toBe(true);
  expect(BankPrint.needsIfscOrUpi({ ...bank('A'), ...blank, upiId: 'shop@bank' })).toBe(false);
  expect(BankPrint.needsIfscOrUpi({ ...bank('A', { printUpiQr: false, printDetails: false }), ...blank })).toBe(false);
});
