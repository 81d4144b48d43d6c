import { openTestDevice } from './testDevice';
import { openTestShop } from './testShop';

/** Two devices of the test company. Each learns of the other's changes only when a test calls `push` and `pull`. */
export async function openTwoDevices() {
  const company = await openTestShop();
  const counter = await openTestDevice(company, 'counter1');
  const office = await openTestDevice(company, 'office01');
  for (const device of [counter, office]) await device.pull();
  return { company, counter, office };
}
