import { expect, test } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { defaultSalesFilter, isSalesFilterActive } from '../documents/salesFilter';
import { paymentTypesOf, paymentTypesText } from './paymentModes';
import { defaultPaymentsFilter, isPaymentsFilterActive } from './paymentsFilter';
import { receiptStatus } from './receiptStatus';

const { t } = createFormatter('en', english);
const part = { id: '', amountMinor: 5000n, bankAccountId: null, chequeDate: '' };

test('the modes of a payment as text', () => {
  const text = (...args: Parameters<typeof paymentTypesOf>) => paymentTypesText(paymentTypesOf(...args), t);
  const split = [
    { ...part, mode: 'cash', reference: '' },
    { ...part, mode: 'upi', reference: '4512' },
  ];
  expect(text({ rows: split, mode: 'cash', reference: 'not this one' })).toBe('Cash, UPI (4512)');
  expect(text({ rows: [], mode: 'barter', reference: '' })).toBe('Cash');
});

test('the status of a payment, and its unused amount', () => {
  expect(receiptStatus({ status: 'cancelled', unusedMinor: 500n })).toMatchObject({
    status: 'cancelled',
    amount: null,
  });
  expect(receiptStatus({ status: 'finalized', unusedMinor: 500n })).toMatchObject({
    status: 'unused',
    amount: '₹5.00',
  });
  expect(receiptStatus({ status: 'finalized', unusedMinor: 0n })).toMatchObject({ status: 'settled', amount: null });
});

test('only what hides rows makes a filter active', () => {
  const dates = { from: '2025-01-01', to: '2025-01-31' };
  expect(isPaymentsFilterActive({ ...defaultPaymentsFilter, ...dates, search: ' ' })).toBe(false);
  expect(isPaymentsFilterActive({ ...defaultPaymentsFilter, firmId: 'f1' })).toBe(true);
  expect(isSalesFilterActive({ ...defaultSalesFilter, ...dates, sort: 'amount', columns: { number: undefined } })).toBe(
    false,
  );
  expect(isSalesFilterActive({ ...defaultSalesFilter, columns: { type: { kind: 'list', values: ['sale'] } } })).toBe(
    true,
  );
});
