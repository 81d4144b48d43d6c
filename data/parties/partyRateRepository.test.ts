/*
 * Checks how prices remembered from bills are saved and read back for one party. Saving goes
 * through `remember`, whose result tells how many rates were really written. Rows are then added
 * directly to imitate a second device and an unreadable price.
 */
import { expect, test } from 'vitest';
import { toDecimal } from '@/domain/money/decimal';
import { Hlc } from '../store/clock';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { PartyRateRepository } from './partyRateRepository';

const { orgId, companyId, customer: partyId, soap, oil } = shop;

test('the last price of an item for a party is saved, but only if it changed', async () => {
  const db = await openTestCompany();
  const rates = new PartyRateRepository(db, new Hlc(shop.deviceId));
  const remember = (...entries: [itemId: string, price: string, inclusive: boolean][]) =>
    rates.remember(
      { orgId, companyId, partyId, side: 'sale' },
      entries.map(([itemId, price, inclusive]) => ({ itemId, price: toDecimal(price), inclusive })),
    );
  expect(await remember()).toBe(0);
  // Soap appears twice and its last price wins, so two rates are saved, not three.
  expect(await remember([soap, '12', false], [oil, '250', true], [soap, '10.00', false])).toBe(2);
  // 10 equals the stored 10.00, so soap is not written again. Oil counts because its tax flag
  // changed, though its price did not.
  expect(await remember([soap, '10', false], [oil, '250', false])).toBe(1);
  expect(await rates.rateOf(companyId, partyId, soap, 'sale')).toEqual({
    itemId: soap,
    price: toDecimal('10'),
    inclusive: false,
  });
  expect(await rates.rateOf(companyId, partyId, soap, 'purchase')).toBeNull();

  // This `hlc` sorts after those of the rows saved above, so these rows are read last.
  const later = { party_id: partyId, side: 'sale', hlc: '9' };
  await addRow(db, 'party_item_rates', { ...later, id: 'other phone', item_id: soap, unit_price: '11' });
  await addRow(db, 'party_item_rates', { ...later, id: 'unreadable', item_id: oil, unit_price: 'free' });
  const all = await read(db, PartyRateRepository.ratesQuery(companyId, partyId, 'sale'), PartyRateRepository.mapRates);
  // The later soap price replaces the earlier one, while the unreadable oil price is skipped and
  // 250 remains.
  expect([...all.values()].map(({ itemId, price }) => [itemId, `${price}`])).toEqual([
    [soap, '11'],
    [oil, '250'],
  ]);
  // Without a party the query is still valid but finds nothing.
  expect(await read(db, PartyRateRepository.ratesQuery(companyId, null, 'sale'), (rows) => rows)).toEqual([]);
});
