import type { Page } from 'playwright-core';
import { afterAll, describe, expect, test } from 'vitest';
import type { CompanyData } from '@/core/company/companyContext';
import { booksOn, closeBrowser, openPhone } from '@/scripts/rig/browser';
import { browserFile } from '@/scripts/rig/browserFile';
import { Machines } from '@/scripts/rig/processes';
import { closeShops, openShop } from '@/scripts/rig/shop';
import { allSent, figure, fill, press, saveRecord, shows } from './steps';

const machines = new Machines();

/** Replaces stored tokens by invalid ones, as if they had expired. */
const expireSession = (page: Page, ...tokens: ('access_token' | 'refresh_token')[]) =>
  page.evaluate(
    (names) =>
      new Promise((resolve) => {
        indexedDB.open('garvel.secure').onsuccess = ({ target }) => {
          const change = (target as IDBOpenDBRequest).result.transaction('entries', 'readwrite');
          for (const name of names) change.objectStore('entries').put('expired', name);
          change.oncomplete = resolve;
        };
      }),
    tokens,
  );

/**
 * Writes pairs of rows, each pair in one transaction. The rows are so large that the database's write-ahead log is
 * checkpointed in between.
 */
async function writePairs(page: Page, name: string, count: number) {
  const books = await booksOn(page);
  const write = async ({ db }: CompanyData, { name, count }: { name: string; count: number }) => {
    const insert = 'INSERT INTO local_rejections_handled (id, handled_at) VALUES (?, hex(randomblob(20000)))';
    for (let pair = 0; pair < count; pair += 1) {
      await db.writeTransaction(async (tx) => {
        for (const half of ['left', 'right']) await tx.execute(insert, [`${name} ${half} ${pair}`]);
      });
    }
  };
  await books.evaluate(write, { name, count });
}

async function countHalves(page: Page) {
  const books = await booksOn(page);
  return books.evaluate(async ({ db }) => {
    const halves = await db.getAll(
      `SELECT substr(id, 1, instr(id, ' ') - 1) AS name, sum(id LIKE '% left %') AS lefts, sum(id LIKE '% right %') AS rights
       FROM local_rejections_handled GROUP BY 1`,
    );
    return { halves, check: await db.get('PRAGMA integrity_check') };
  });
}

describe.skipIf(!browserFile)('two tabs of one browser', () => {
  afterAll(async () => {
    await closeBrowser();
    await closeShops();
    await machines.end();
  });

  test('write at the same time, and no transaction is lost or split when one is closed', async () => {
    const { page: staying, url } = await openShop();
    const leaving = await staying.context().newPage();
    await leaving.goto(url);
    await leaving.getByRole('tablist').waitFor();
    await Promise.all([writePairs(staying, 'here', 60), writePairs(leaving, 'there', 60)]);
    const cut = writePairs(leaving, 'cut', 10_000).catch(() => 'closed');
    await writePairs(staying, 'beside', 60);
    await leaving.close();
    expect(await cut).toBe('closed');

    await staying.reload();
    await staying.getByRole('tablist').waitFor();
    const { halves, check } = await countHalves(staying);
    const [{ lefts: begun } = { lefts: 0 }] = halves.filter(({ name }) => name === 'cut');
    expect(halves).toEqual([
      { name: 'beside', lefts: 60, rights: 60 },
      { name: 'cut', lefts: begun, rights: begun },
      { name: 'here', lefts: 60, rights: 60 },
      { name: 'there', lefts: 60, rights: 60 },
    ]);
    expect(check).toEqual({ integrity_check: 'ok' });
  });

  test('sync even if a page was at first too busy to share its database with the worker', async () => {
    const { page } = await openShop();
    await page.addInitScript((busyMs) => {
      const send = MessagePort.prototype.postMessage;
      MessagePort.prototype.postMessage = function (content, lent) {
        const post = () => send.call(this, content, lent as StructuredSerializeOptions);
        if (content?.type === 'RAW' && content.value instanceof MessagePort) setTimeout(post, busyMs);
        else post();
      };
    }, 11_000);
    await page.reload();
    await page.getByRole('tablist').waitFor();
    const isConnected = async () => (await booksOn(page)).evaluate(({ db }) => db.currentStatus.connected);
    expect(await isConnected()).toBe(false);
    await expect.poll(isConnected, { timeout: 40_000 }).toBe(true);
  });

  test('stay signed in together, and sign out together', async () => {
    const service = await machines.startService();
    await machines.startDevice(service.url, 'counter1').do.signUp('asha@example.in');
    const first = await openPhone();
    await first.goto(service.url);
    await first.getByRole('textbox', { name: 'Email', exact: true }).fill('asha@example.in');
    await first.getByRole('textbox', { name: 'Password', exact: true }).fill('a long password');
    await first.getByRole('button', { name: 'Sign in', exact: true }).click();
    const greeting = /, Asha$/;
    await first.getByText(greeting).first().waitFor();

    const second = await first.context().newPage();
    await expireSession(first, 'access_token');
    await Promise.all([first.reload(), second.goto(service.url)]);
    for (const tab of [first, second]) await tab.getByText(greeting).first().waitFor();

    await first.getByRole('tab', { name: 'More' }).click();
    await first.getByRole('button', { name: 'Log out' }).click();
    await second.getByText('Welcome back').first().waitFor();
    expect(await second.getByText(greeting).count()).toBe(0);
  });

  test('typed text survives the end of the session, but only for the user who typed it', async () => {
    const { page, url, owner } = await openShop({ stock: 'small', width: 390, path: '/sales' });
    for (const name of ['New sale bill', /^Customer/, /^Asha/, 'Add item', /^Pen/, 'Add']) await press(page, name);
    const other = await page.context().newPage();
    await other.goto(`${url}/parties/new`);
    await fill(other, { 'Party name': 'Chetan' });

    await expireSession(page, 'access_token', 'refresh_token');
    const books = await booksOn(page);
    await books.evaluate(({ repos, orgId, companyId }) =>
      repos.settings.set({ orgId, companyId, key: 'sale.due_dates', value: true }),
    );
    for (const tab of [page, other]) await shows(tab, 'Sign in again');
    await fill(page, { Password: owner.password });
    await press(page, 'Sign in');
    await saveRecord(page);
    await shows(figure(page, 'Total'), '₹118.00');
    await allSent(page);

    for (const name of ['Log out', 'Discard']) await press(other, name);
    await shows(other, 'Welcome back');
    expect(await other.getByText('Chetan').count()).toBe(0);
  });
});
