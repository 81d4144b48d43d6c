import { expect, test } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { mapParties } from '@/data/parties/partyList';
import type { Row } from '@/data/store/database';
import { partyFacts } from './partyFacts';

const { t } = createFormatter('en', english);
const facts = (row: Row, on = true) =>
  partyFacts(mapParties([row])[0] ?? null, { grouping: on, shipping: on, creditLimit: on }, t);

test.each([
  [500, 500, false],
  [500, 501, true],
  [0, 1, true],
  [0, -1, false],
  [null, 501, false],
])('with a credit limit of %s, a balance of %s exceeds it: %s', (limit, balance, over) => {
  expect(facts({ credit_limit_minor: limit, balance }).overLimit).toBe(over);
});

test('fields that the settings switch off are not shown, even with a stored value', () => {
  const row = { credit_limit_minor: 0, balance: 1, group_name: 'North', shipping_addresses: '[{"city":"Pune"}]' };
  expect(facts(row)).toMatchObject({ creditLimit: '₹0.00', groupName: 'North', shippingLines: [{ line: 'Pune' }] });
  expect(facts(row, false)).toMatchObject({ creditLimit: null, overLimit: false, groupName: null, shippingLines: [] });
});

test.each([
  ['customer', 500, ['in']],
  ['customer', -500, ['in', 'out']],
  ['supplier', -500, ['out']],
  ['supplier', 500, ['out', 'in']],
  ['both', -500, ['out']],
  ['customer', 0, ['in']],
  ['supplier', 0, ['out']],
  ['both', 0, ['in', 'out']],
])('for a %s with a balance of %s, the page offers these payments: %j', (kind, balance, payments) => {
  expect(facts({ kind, balance }).payments).toEqual(payments);
});
