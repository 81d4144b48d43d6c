import { expect, onTestFinished, test, vi } from 'vitest';
import { seeded } from '@/domain/testing/seeded';
import { userByEmail } from '@/service/auth/users';
import { openTestShop } from '@/service/testing/testShop';
import { openSharedDevice } from './sharedDevice';

const people = ['owner', 'biller', 'stock_keeper', 'second'];

async function openCounter() {
  const company = await openTestShop();
  for (const role of ['biller', 'stock_keeper']) company.join(role);
  company.join('second', 'biller');
  const device = await openSharedDevice(company);
  onTestFinished(device.close);
  await device.signIn('biller');
  await vi.waitFor(() => expect(device.books.db.currentStatus.hasSynced).toBe(true), 10_000);

  const nameOf = (id: unknown) => people.find((name) => userByEmail(company.store, `${name}@example.in`)?.id === id);
  /** Each bill on the service, with who made it and who sent it. */
  const arrived = () =>
    company.rows('invoices').map(({ id, data }) => {
      const sent = company.store.all<{ user_id: string }>(
        "SELECT DISTINCT user_id FROM activity WHERE row_id = ? AND name = 'invoices'",
        id,
      );
      return `${id} ${data.number} ${nameOf(data.created_by)} ${sent.map(({ user_id }) => nameOf(user_id))}`;
    });
  const arrives = (bills: readonly string[]) =>
    vi.waitFor(() => expect(arrived().sort()).toEqual([...bills].sort()), { timeout: 20_000, interval: 50 });
  const idOf = (name: string) => userByEmail(company.store, `${name}@example.in`)?.id ?? '';
  /** The service ends all sessions of somebody, as a new password does. */
  const endSessions = (name: string) => company.store.run('DELETE FROM sessions WHERE user_id = ?', idOf(name));
  return { company, device, arrived, arrives, endSessions };
}

test('what a biller saved offline arrives in her name while a stock keeper, who may not bill, is signed in', async () => {
  const { company, device, arrives } = await openCounter();
  device.setOnline(false);
  for (const id of ['a', 'b', 'c']) await device.sell(id);
  await device.signOut();
  device.setOnline(true);
  await device.signIn('stock_keeper');
  await arrives(['a 1 biller biller', 'b 2 biller biller', 'c 3 biller biller']);
  expect(company.refusals()).toEqual([]);
});

test('a session that has ended keeps nobody waiting, and its bills and their numbers wait for whoever saved them', async () => {
  const { company, device, arrives, endSessions } = await openCounter();
  device.setOnline(false);
  for (const id of ['a', 'b']) await device.sell(id);
  await device.signOut();
  endSessions('biller');
  device.setOnline(true);
  await device.signIn('second');
  await vi.waitFor(async () => expect(await device.books.db.getAll('SELECT * FROM ps_crud')).toEqual([]), 10_000);
  await device.sell('c');
  device.setOnline(false);
  await device.sell('d');
  device.setOnline(true);
  await arrives(['c 3 second second', 'd 4 second second']);
  await device.signOut();

  await device.signIn('biller');
  await arrives(['a 1 biller biller', 'b 2 biller biller', 'c 3 second second', 'd 4 second second']);
  expect(company.refusals()).toEqual([]);
});

test('what was left behind goes out while nobody is signed in, also after the app was ended', async () => {
  const { device, arrives } = await openCounter();
  device.setOnline(false);
  await device.sell('a');
  await device.signOut();
  await device.kill();
  device.setOnline(true);
  await arrives(['a 1 biller biller']);
  await vi.waitFor(async () => expect(await device.core.senders.left()).toEqual([]), 10_000);
});

test.each([1, 2, 3, 4, 5, 6])(
  'people take turns, lines break and the app dies: every bill arrives once, in the name of whoever saved it (seed %i)',
  async (seed) => {
    const { company, device, arrives, endSessions } = await openCounter();
    const below = seeded(seed);
    const oneOf = <T>(list: readonly T[]) => list[below(list.length)] as T;
    const expected: string[] = [];
    let name = 'biller';
    for (let step = 0; step < 40; step += 1) {
      const action = oneOf(['sell', 'sell', 'sell', 'handOver', 'line', 'line', 'kill', 'end', 'wait']);
      if (action === 'line') device.setOnline(below(2) === 0);
      if (action === 'kill') await device.kill();
      if (action === 'end') endSessions(oneOf(people));
      if (action === 'wait') await new Promise((resolve) => setTimeout(resolve, below(200)));
      if (action === 'sell' && name !== 'stock_keeper' && device.isSignedIn) {
        const id = `bill ${step}`;
        expected.push(`${id} ${await device.sell(id)} ${name} ${name}`);
      }
      if (action === 'handOver' || !device.isSignedIn) {
        await device.signOut();
        device.setOnline(true);
        name = oneOf(people);
        await device.signIn(name);
        device.setOnline(below(2) === 0);
      }
    }
    device.setOnline(true);
    for (const last of people) {
      await device.signOut();
      await device.signIn(last);
      const { db } = device.books;
      await vi.waitFor(async () => expect(await db.getAll('SELECT * FROM ps_crud')).toEqual([]), 20_000);
    }
    expect(company.refusals()).toEqual([]);
    await arrives(expected);
  },
  120_000,
);
