import { expect, test } from 'vitest';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { openTestDevice, type TestDevice } from '../../testing/testDevice';
import { openTestShop } from '../../testing/testShop';

const owner = { orgId: shop.orgId, companyId: shop.companyId };
const [march, june] = ['2026-03-31', '2026-06-01'];

const owes = (rupees: number, asOf: string) => (device: TestDevice) =>
  device.parties.save({
    ...owner,
    id: shop.customer,
    fields: {},
    opening: { side: 'receivable', amountMinor: rupees * 100, asOf },
  });
const stock = { ...owner, branchId: shop.godownId, itemId: shop.oil, costPerUnit: toDecimal('1') };
const opens = (qty: string, day: string) => (device: TestDevice) =>
  device.stock.recordOpeningStock({ ...stock, qty: toDecimal(qty), asOf: new Date(day) });
const counts = (day: string) => (device: TestDevice) =>
  device.stock.adjustStock({ ...stock, costPerUnit: toDecimal('0'), delta: toDecimal('-1'), at: new Date(day) });

test.each([
  ['a party', 'salesman', owes(5_000, march), 'period_locked'],
  ['a party', 'salesman', owes(5_000, june), 'period_locked'],
  [
    'a phone number',
    'salesman',
    (d: TestDevice) => d.parties.save({ ...owner, id: shop.customer, fields: { phone: '98' } }),
    null,
  ],
  ['a party', 'accountant_edit', owes(5_000, march), null],
  ['opening stock', 'stock_keeper', opens('9', march), 'period_locked'],
  ['a count', 'stock_keeper', counts(march), 'period_locked'],
  ['a count', 'stock_keeper', counts(june), null],
  ['opening stock', 'secondary_admin', opens('9', march), null],
] as const)('changes after the month was locked: %s by a %s (%#)', async (_, role, work, refusal) => {
  const company = await openTestShop();
  const boss = await openTestDevice(company, 'boss0001');
  await boss.pull();
  await owes(25_000, march)(boss);
  await opens('10', march)(boss);
  await boss.push();
  company.set('tax.lock_before', '2026-04-01');
  const member = await openTestDevice(company, 'member01', company.join('member', role));
  await member.pull();
  await work(member);
  await member.push();
  expect(company.refusals().map((one) => one.split(' ')[0])).toEqual(refusal ? [refusal] : []);
});

test('the owner cannot change opening stock in a locked period from a device that did not know of the lock', async () => {
  const company = await openTestShop();
  const boss = await openTestDevice(company, 'boss0001');
  await boss.pull();
  await opens('10', march)(boss);
  await boss.push();
  company.set('tax.lock_before', '2026-04-01');
  await opens('9', march)(boss);
  await boss.push();
  expect(company.refusals()).toEqual(['period_locked stock_event']);
  await boss.pull();
  await opens('9', march)(boss);
  await boss.push();
  expect(company.row('items', shop.oil)?.opening_qty).toBe('9');
});
