import { expect, test } from 'vitest';
import { documentPath, documentPrintPath } from './documentPath';

test.each([
  ['payment_in', '/sales/payments/7', true],
  ['payment_out', '/purchases/payments/7', true],
  ['sale', '/sales/7', true],
  ['purchase', '/purchases/7', true],
  ['expense', '/purchases/expenses/7', true],
  ['credit_note', '/sales/returns/7', true],
  ['debit_note', '/purchases/returns/7', true],
  ['sale_order', '/sales/orders/7', false],
  ['purchase_order', '/purchases/orders/7', false],
  ['estimate', null, false],
  ['opening', null, false],
])('a row of the kind %s opens %s', (kind, path, printed) => {
  expect([documentPath(kind, '7'), documentPrintPath(kind, '7')]).toEqual([path, printed ? `${path}/print` : null]);
});
