import { expect, test } from 'vitest';
import { rowPartyLabel, saleStatus } from './saleStatus';

const today = '2025-03-16';

const bill = { docType: 'sale', status: 'finalized', dueDate: null };

test.each([
  ['cancelled', 500n, 0n, '2025-01-01', 'cancelled'],
  ['finalized', 0n, 500n, '2025-01-01', 'paid'],
  ['finalized', 500n, 200n, '2025-03-15', 'overdue'],
  ['finalized', 500n, 200n, today, 'partial'],
  ['finalized', 500n, 0n, null, 'unpaid'],
])('%s, %d due, %d received, due on %s: %s', (status, balanceMinor, receivedMinor, dueDate, expected) => {
  expect(saleStatus({ ...bill, status, balanceMinor, receivedMinor, dueDate }, today).status).toBe(expected);
});

test('the open amount of a return is shown as credited, not as unpaid', () => {
  const note = { ...bill, docType: 'credit_note', balanceMinor: 500n, receivedMinor: 0n };
  expect(saleStatus(note, today).label).toBe('sales_statusCredited');
  expect(saleStatus({ ...note, docType: 'debit_note', receivedMinor: 200n }, today).label).toBe('sales_statusCredited');
  expect(saleStatus({ ...note, balanceMinor: 0n }, today).label).toBe('sales_statusPaid');
});

test('a cash sale shows its typed name, if it has one', () => {
  expect(rowPartyLabel({ partyName: ' ', billingName: ' Ravi ' }).text).toBe('Ravi');
  expect(rowPartyLabel({ partyName: null, billingName: null })).toEqual({ text: null, fallback: 'sales_cashSale' });
});
