import { expect, test } from 'vitest';
import { Decimal } from '../money/decimal';
import { Fx } from '../money/fx';
import { Transfer, type TransferKind } from './transfer';

const posting = (kind: string, from = '', to = '', amountMinor: bigint | number = 500n) =>
  Transfer.posting({ kind, amountMinor, fromBankAccountId: from, toBankAccountId: to });

test.each<[TransferKind, string, string, string, string]>([
  ['cash_to_bank', '', 'B', 'BANK B', 'CASH'],
  ['bank_to_cash', 'A', '', 'CASH', 'BANK A'],
  ['bank_to_bank', 'A', 'B', 'BANK B', 'BANK A'],
  ['bank_adjust_add', '', 'B', 'BANK B', 'BANK_ADJ_INC'],
  ['bank_adjust_reduce', 'A', '', 'BANK_ADJ_DEC', 'BANK A'],
  ['cash_adjust_add', '', '', 'CASH', 'CASH_ADJ_ADD'],
  ['cash_adjust_reduce', '', '', 'CASH_ADJ_REDUCE', 'CASH'],
  ['cheque_deposit', '', '', 'CASH', 'CHQ_UNDEPOSITED'],
  ['cheque_deposit', '', 'B', 'BANK B', 'CHQ_UNDEPOSITED'],
  ['cheque_withdraw', '', '', 'CHQ_UNWITHDRAWN', 'CASH'],
  ['cheque_withdraw', 'A', '', 'CHQ_UNWITHDRAWN', 'BANK A'],
])('%s from "%s" to "%s": Dr %s, Cr %s', (kind, from, to, debit, credit) => {
  const lines = posting(kind, from, to);
  expect(lines.map((line) => `${line.accountCode} ${line.bankAccountId}`.trim())).toEqual([debit, credit]);
  expect(lines.map((line) => [line.debitMinor, line.creditMinor])).toEqual([
    [500n, 0n],
    [0n, 500n],
  ]);
});

test.each<[string, string, string, bigint | number, string]>([
  ['gift', '', '', 0n, 'transfer_kind_invalid'],
  ['cash_to_bank', '', '', 0n, 'transfer_amount_invalid'],
  ['cash_to_bank', '', 'B', 1.5, 'transfer_amount_invalid'],
  ['cash_to_bank', '', 'B', 2n ** 53n, 'transfer_amount_invalid'],
  ['cash_to_bank', 'A', '', 5n, 'bank_account_required'],
  ['cash_to_bank', 'A', 'B', 5n, 'transfer_bank_unexpected'],
  ['bank_to_bank', 'B', 'B', 5n, 'transfer_same_bank'],
])('%s from "%s" to "%s" of %s is refused: %s', (kind, from, to, amount, code) => {
  expect(() => posting(kind, from, to, amount)).toThrow(expect.objectContaining({ name: 'TransferError', code }));
});

test.each([
  ['100', '82.50', '83.10', 'receivable', { diffMinor: 6000n, accountCode: 'FX_GAIN' }],
  ['100', '82.50', '83.10', 'payable', { diffMinor: -6000n, accountCode: 'FX_LOSS' }],
  ['0.333', '80', '80.015', 'payable', { diffMinor: 0n, accountCode: null }],
] as const)('%s booked at %s and paid at %s, %s: %o', (allocated, invoice, payment, side, expected) => {
  const [allocatedFx, invoiceRate, paymentRate] = [new Decimal(allocated), new Decimal(invoice), new Decimal(payment)];
  expect(Fx.compute({ allocatedFx, invoiceRate, paymentRate, side })).toEqual(expected);
});
