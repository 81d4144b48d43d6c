/*
 * Checks when the service numbers bills for a second phone, although the first phone has a number
 * series for use offline. `openShop` opens two phones with equal clocks, and `ask` requests a
 * number for the second one straight from the API. The answer is `offline_series` until the first
 * phone has been connected, and then becomes `issued`.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { documentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { openTestShop } from '@/service/testing/testShop';
import { openPhones, type Phone } from './phones';

async function openShop() {
  const company = await openTestShop();
  const { phones, close } = await openPhones(company, [0, 0]);
  onTestFinished(close);
  const [sole, second] = phones as [Phone, Phone];
  const request = { deviceId: second.deviceId, firmId: shop.firmId, docType: 'sale', fy: '25-26', prefix: '' };
  return { company, sole, ask: () => second.api.nextBillNumber(shop.companyId, { ...request, cursors: [] }) };
}

test('bills that the only billing phone printed offline keep their numbers when a second phone begins to bill', async () => {
  const { company, sole, ask } = await openShop();
  for (let made = 0; made < 5; made += 1) await sole.finalizer.finalizeNew(documentInput('sale'));
  expect(await ask()).toMatchObject({ result: 'offline_series', letter: 'B' });
  await sole.sync();
  // Five bills took the numbers 1 to 5 offline, so the first number from the service must be 6.
  // The request is repeated because `sync` does not itself wait for the series to be shared.
  await vi.waitFor(async () => expect(await ask()).toMatchObject({ result: 'issued', number: '6' }), 10_000);
  expect(company.refusals()).toEqual([]);
});

test('the only phone that numbers bills shares its number series by itself while connected and idle', async () => {
  const { sole, ask } = await openShop();
  await sole.online();
  expect(await ask()).toMatchObject({ result: 'offline_series' });
  const issued = async () => expect(await ask()).toMatchObject({ result: 'issued', number: '1' });
  await vi.waitFor(issued, { timeout: 45_000, interval: 250 });
  expect(sole.db.currentStatus.dataFlowStatus.downloadError).toBeUndefined();
});
