import { openTestDevice } from './testDevice';
import { openTestShop } from './testShop';

/** Two devices of the seeded shop that know of each other's work only when they sync. */
export async function openTwoDevices() {
  const company = await openTestShop();
  const counter = await openTestDevice(company, 'counter1');
  const office = await openTestDevice(company, 'office01');
  for (const device of [counter, office]) await device.pull();
  return { company, counter, office };
}
