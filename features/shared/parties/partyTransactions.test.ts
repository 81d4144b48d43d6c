import { expect, test } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { partyTxnStatuses } from '@/data/parties/partyTransactions';
import { partyTxnFilterColumns, partyTxnText, partyTxnTime, partyTxnTypeLabel } from './partyTransactions';

const { t } = createFormatter('en', { ...english, ptx_typeSale: 'Sale' });
const row = {
  source: 'invoice',
  id: 'i1',
  type: 'sale',
  docType: 'sale',
  number: 'INV-7',
  date: '2025-03-16',
  time: '00:05',
  createdAt: '',
  totalMinor: 123450n,
  balanceMinor: -5n,
  dueDate: '2025-03-20',
  status: 'overdue',
  overdueDays: 12,
};

test('the texts for a row of a statement', () => {
  expect(partyTxnText(row, t)).toEqual({
    type: 'Sale',
    number: 'INV-7',
    date: '16/03/2025, 12:05 AM',
    total: '1234.50',
    balance: '0.05',
    dueDate: '20/03/2025',
    status: { tone: 'warning', icon: 'alert', text: 'Overdue 12 Days' },
    cancelled: false,
  });
  const bare = { ...row, time: '', totalMinor: null, balanceMinor: null, dueDate: null, status: '' };
  expect(partyTxnText(bare, t)).toMatchObject({
    date: '16/03/2025',
    total: null,
    balance: null,
    dueDate: '',
    status: null,
  });
});

test('the type of a cancelled document', () => {
  expect(partyTxnTypeLabel('sale_cancelled', t)).toBe('Sale[Cancelled]');
  expect(partyTxnTypeLabel('barter_cancelled', t)).toBe('barter[Cancelled]');
});

test.each([
  ['12:30', '12:30 PM'],
  ['23:59', '11:59 PM'],
  ['soon', ''],
])('the time %s is shown as %j', (time, shown) => {
  expect(partyTxnTime({ time, createdAt: '' })).toBe(shown);
});

test("a row without a time shows when it was created, in the device's time zone", () => {
  expect(partyTxnTime({ time: '', createdAt: new Date(2025, 2, 16, 17, 7).toISOString() })).toBe('05:07 PM');
});

test('every choice of a filter has a text of its own', () => {
  const { type, status, total } = partyTxnFilterColumns(t);
  expect(type.options?.at(13)).toEqual({ id: 'sale_cancelled', label: 'Sale[Cancelled]' });
  expect(status.options?.map(({ id }) => id)).toEqual(partyTxnStatuses);
  expect(new Set(status.options?.map(({ label }) => label)).size).toBe(partyTxnStatuses.length);
  expect(total).toEqual({ id: 'total', label: 'ptx_colTotal', kind: 'number' });
});
