import { expect, test } from 'vitest';
import { parseReceivedSplit, splitJson } from './splits';

test('a money row is stored only with the fields of its mode', () => {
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
  'an invalid stored split gives no rows: %j',
  (json) => {
    expect(parseReceivedSplit(json)).toEqual([]);
  },
);
