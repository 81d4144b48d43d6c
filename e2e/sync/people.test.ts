/*
 * Takes several users through one shared device, and checks on the service that bills arrive under
 * the name of their maker, also after sign-outs, ended sessions, lost connections and a killed
 * app. `openCounter` sets up the shop and signs the biller in; the tests then sell on the device
 * and pass the expected bills to `arrives`, written as "id number maker uploaders". The last test
 * draws such steps from a seed and builds its list of expected bills as it goes.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { registerUnsaved } from '@/core/navigation/leaveQuestions';
import { paymentInput } from '@/data/testing/books';
import { noteAuthor } from '@/data/unsent/authors';
import { seeded } from '@/domain/testing/seeded';
import { userByEmail } from '@/service/auth/users';
import { openTestShop } from '@/service/testing/testShop';
import { cashSale, openSharedDevice } from './sharedDevice';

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
  /** Each bill that the service has, with the user who made it and those who uploaded it. */
  const arrived = () =>
    company.rows('invoices').map(({ id, data }) => {
      const sent = company.store.all<{ user_id: string }>(
        "SELECT DISTINCT user_id FROM activity WHERE row_id = ? AND name = 'invoices'",
        id,
      );
      // The uploaders are joined by commas: a bill of the biller that `second` also uploaded would
      // read "a 1 biller biller,second" and match no expected line.
      return `${id} ${data.number} ${nameOf(data.created_by)} ${sent.map(({ user_id }) => nameOf(user_id))}`;
    });
  // Both lists are sorted, so the order of arrival does not matter, but a missing, extra or
  // doubled bill fails.
  const arrives = (bills: readonly string[]) =>
    vi.waitFor(() => expect(arrived().sort()).toEqual([...bills].sort()), { timeout: 20_000, interval: 50 });
  const idOf = (name: string) => userByEmail(company.store, `${name}@example.in`)?.id ?? '';
  /** Ends all sessions of a user on the service, as a password reset does. */
  const endSessions = (name: string) => company.store.run('DELETE FROM sessions WHERE user_id = ?', idOf(name));
  return { company, device, arrived, arrives, endSessions };
}

test("a biller's offline bills are uploaded in her name while a stock keeper, who may not bill, is signed in", async () => {
  const { company, device, arrives } = await openCounter();
  device.setOnline(false);
  for (const id of ['a', 'b', 'c']) await device.sell(id);
  await device.signOut();
  device.setOnline(true);
  await device.signIn('stock_keeper');
  await arrives(['a 1 biller biller', 'b 2 biller biller', 'c 3 biller biller']);
  expect(company.refusals()).toEqual([]);
});

test('bills of a user whose session has ended do not block other users, and are uploaded once that user signs in again', async () => {
  const { company, device, arrives, endSessions } = await openCounter();
  device.setOnline(false);
  for (const id of ['a', 'b']) await device.sell(id);
  await device.signOut();
  endSessions('biller');
  device.setOnline(true);
  await device.signIn('second');
  // `ps_crud` is PowerSync's queue of local changes to upload. It must become empty although the
  // biller's session has ended, as her two bills would otherwise stand before those of `second`.
  await vi.waitFor(async () => expect(await device.books.db.getAll('SELECT * FROM ps_crud')).toEqual([]), 10_000);
  await device.sell('c');
  device.setOnline(false);
  await device.sell('d');
  device.setOnline(true);
  // The numbers go on at 3, since the biller's bills took 1 and 2 on this device. The list is
  // complete, so her two bills must not have reached the service yet.
  await arrives(['c 3 second second', 'd 4 second second']);
  await device.signOut();

  await device.signIn('biller');
  await arrives(['a 1 biller biller', 'b 2 biller biller', 'c 3 second second', 'd 4 second second']);
  expect(company.refusals()).toEqual([]);
});

test('changes that waited for their user are uploaded once she signs in, even if she opens another company', async () => {
  const { device, arrives, endSessions } = await openCounter();
  device.setOnline(false);
  await device.sell('a');
  await device.signOut();
  endSessions('biller');
  device.setOnline(true);
  await device.signIn('second');
  await vi.waitFor(async () => expect(await device.books.db.getAll('SELECT * FROM ps_crud')).toEqual([]), 10_000);
  await device.signOut();
  await device.core.session.getState().signIn({ email: 'biller@example.in', password: '' });
  await arrives(['a 1 biller biller']);
});

test('a user who returns to an unfinished bill saves it in her own name, though somebody else used another page', async () => {
  const { device, arrives } = await openCounter();
  const { expire, signIn } = device.core.session.getState();
  onTestFinished(registerUnsaved(1));
  expire();
  // Does what another page would do if `second` had used the same database in the meantime. The
  // bill must still carry the biller's name after this.
  await noteAuthor(device.books.db, { userId: 'second', name: 'Second' });
  await signIn({ email: 'biller@example.in', password: '' });
  await device.sell('a');
  await arrives(['a 1 biller biller']);
});

test('changes that were saved before switching to another company are uploaded from there', async () => {
  const { device, arrives } = await openCounter();
  device.setOnline(false);
  await device.sell('a');
  device.leave();
  device.setOnline(true);
  await arrives(['a 1 biller biller']);
});

test('changes of a user who signed out are uploaded while nobody is signed in, even after the app was killed', async () => {
  const { device, arrives } = await openCounter();
  device.setOnline(false);
  await device.sell('a');
  await device.signOut();
  await device.kill();
  device.setOnline(true);
  await arrives(['a 1 biller biller']);
  // The kept session must not outlast the changes that needed it. It may go a moment after the
  // bill has arrived, hence the wait.
  await vi.waitFor(async () => expect(await device.core.senders.keptSessions()).toEqual([]), 10_000);
});

/**
 * Entries that occur more than once are drawn more often: 'sell' has 3 chances in 12, 'line' has 2
 * in 12.
 */
const steps = ['sell', 'sell', 'sell', 'other', 'amend', 'receive', 'handOver', 'line', 'line', 'kill', 'end', 'wait'];

// Seeds 106 and 110 once found a fault: a device was told online to share its number series, but went on numbering
// bills from it when offline.
test.each([2, 104, 106, 110])(
  'users take turns, connections break and the app dies beside another device: every bill arrives once, in the name of its user (seed %i)',
  async (seed) => {
    const { company, device, arrives, endSessions } = await openCounter();
    const other = await openSharedDevice(company);
    onTestFinished(other.close);
    await other.signIn('owner');
    await vi.waitFor(() => expect(other.books.db.currentStatus.hasSynced).toBe(true), 10_000);

    const below = seeded(seed);
    const oneOf = <T>(list: readonly T[]) => list[below(list.length)] as T;
    const expected: string[] = [];
    let name = 'biller';
    let own: string[] = [];
    for (let step = 0; step < 45; step += 1) {
      const action = oneOf(steps);
      const id = `${action} ${step}`;
      const mayBill = name !== 'stock_keeper' && device.isSignedIn;
      if (action === 'line') device.setOnline(below(2) === 0);
      if (action === 'kill') await device.kill();
      // `slice(1)` leaves out the owner, as whom `other` signed in for the whole run.
      if (action === 'end') endSessions(oneOf(people.slice(1)));
      if (action === 'wait') await new Promise((resolve) => setTimeout(resolve, below(400)));
      if (action === 'other') expected.push(`${id} ${await other.sell(id)} owner owner`);
      if (action === 'sell' && mayBill) {
        expected.push(`${id} ${await device.sell(id)} ${name} ${name}`);
        own.push(id);
      }
      if (action === 'receive' && mayBill) await device.books.finalizer.finalizePayment(paymentInput(500n), { id });
      // Only bills that the owner made on this device since the last change of user are amended.
      // An amendment by somebody else would add a second uploader to the bill's line in `arrived`.
      if (action === 'amend' && name === 'owner' && device.isSignedIn && own.length > 0) {
        await device.books.finalizer.amendInvoice(oneOf(own), { ...cashSale, notes: id });
      }
      // A device that is found signed out, for instance after its session was ended, is handed
      // over too, as nobody can sell on it.
      if (action !== 'handOver' && device.isSignedIn) continue;
      await device.signOut();
      device.setOnline(true);
      name = oneOf(people);
      own = [];
      await device.signIn(name);
      device.setOnline(below(2) === 0);
    }

    device.setOnline(true);
    // Changes of a user whose session had ended wait for that user, so each one signs in once more
    // before the bills are compared.
    for (const last of people) {
      await device.signOut();
      await device.signIn(last);
      const { db } = device.books;
      await vi.waitFor(async () => expect(await db.getAll('SELECT * FROM ps_crud')).toEqual([]), 30_000);
    }
    await arrives(expected);
    expect(company.refusals()).toEqual([]);
  },
);
