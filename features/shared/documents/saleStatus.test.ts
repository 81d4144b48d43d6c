import { expect, test } from 'vitest';
import { rowPartyLabel, saleStatus } from './saleStatus';

const today = '2025-03-16';

test.each([
  ['cancelled', 500n, 0n, '2025-01-01', 'cancelled'],
  ['finalized', 0n, 500n, '2025-01-01', 'paid'],
  ['finalized', 500n, 200n, '2025-03-15', 'overdue'],
  ['finalized', 500n, 200n, today, 'partial'],
  ['finalized', 500n, 0n, null, 'unpaid'],
])('%s, %d due, %d received, due on %s: %s', (status, balanceMinor, receivedMinor, dueDate, expected) => {
  expect(saleStatus({ status, balanceMinor, receivedMinor, dueDate }, today).status).toBe(expected);
});

test('a cash sale may carry a typed name', () => {
  expect(rowPartyLabel({ partyName: ' ', billingName: ' Ravi ' }).text).toBe('Ravi');
  expect(rowPartyLabel({ partyName: null, billingName: null })).toEqual({ text: null, fallback: 'sales_cashSale' });
});
