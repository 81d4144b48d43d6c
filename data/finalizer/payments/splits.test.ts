import { expect, test } from 'vitest';
import { parseReceivedSplit, splitJson } from './splits';

test('a money row keeps only what its mode has', () => {
  const more = { amountMinor: 500n, bankAccountId: 'bank', reference: ' 42 ', chequeDate: '2025-06-15' };
  const rows = ['cash', 'upi', 'cheque', 'advance'].map((mode) => ({ id: mode, mode, ...more }));
  const stored = { amountMinor: 500n, bankAccountId: null, reference: '42', chequeDate: '' };
  expect(parseReceivedSplit(splitJson(rows, () => 'new'))).toEqual([
    { ...stored, id: 'cash', mode: 'cash' },
    { ...stored, id: 'upi', mode: 'upi', bankAccountId: 'bank' },
    { ...stored, id: 'cheque', mode: 'cheque', chequeDate: '2025-06-15' },
    { ...stored, id: 'advance', mode: 'advance' },
  ]);
  expect(splitJson([{ mode: 'card', amountMinor: 1n }], () => 'new')).toBe(
    '[{"id":"new","mode":"card","amount_minor":1,"bank_account_id":"","reference":"","cheque_date":""}]',
  );
  expect(splitJson([], () => 'new')).toBe('');
});

test.each([null, '', '{}', '{"mode":"cash"}', 'cash', '[{"mode":"cash","amount_minor":1.5}]', '[null]'])(
  'a stored split of %j reads as none',
  (json) => {
    expect(parseReceivedSplit(json)).toEqual([]);
  },
);
