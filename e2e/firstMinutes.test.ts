/*
 * Takes new users through sign-up, a first company, a lost server and an invitation, in a real
 * browser against a service started for these tests. The tests share `service`: the second one
 * kills it and puts a new one in its place on the same port, and the third uses whichever is
 * current. Each test opens a phone of its own.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';
import { booksOn, closeBrowser, openPhone } from '@/scripts/rig/browser';
import { browserFile } from '@/scripts/rig/browserFile';
import { Machines } from '@/scripts/rig/processes';

const password = 'a long password';
const machines = new Machines();
/**
 * Assigned before the tests and again after the restart, so always read it at the moment of use
 * rather than keeping a copy.
 */
let service: Awaited<ReturnType<Machines['startService']>>;

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const fill = (page: Page, name: string, text: string) => page.getByRole('textbox', { name, exact: true }).fill(text);
const shows = (page: Page, text: string | RegExp) => page.getByText(text).first().waitFor();

async function createAccount(page: Page, name: string, email: string) {
  await fill(page, 'Name', name);
  await fill(page, 'Email', email);
  await fill(page, 'Password', password);
  await press(page, 'Create account');
}

/** Saves 100 changes, reads each at once, and counts those that are not found. */
async function lostWrites(page: Page) {
  const books = await booksOn(page);
  return books.evaluate(async ({ db }) => {
    let lost = 0;
    for (let change = 0; change < 100; change += 1) {
      await db.execute('INSERT INTO local_rejections_handled (id) VALUES (?)', [`${change}`]);
      // The read follows its write directly, so a write that is reported as done but cannot be
      // found yet counts as lost.
      const found = await db.getOptional('SELECT 1 FROM local_rejections_handled WHERE id = ?', [`${change}`]);
      if (!found) lost += 1;
    }
    return lost;
  });
}

// Without a browser on this machine, the group is skipped instead of failing.
describe.skipIf(!browserFile)('the first minutes', () => {
  beforeAll(async () => {
    service = await machines.startService();
  });

  afterAll(async () => {
    await closeBrowser();
    await machines.end();
  });

  test('a signed-out user soon sees the sign-in page, and nothing of the company', async () => {
    const page = await openPhone({ keepsApp: true });
    let loaded = 0;
    let files = 0;
    // The listener is set before the first navigation, so that the page itself is counted too.
    // Sizes arrive later than the event, which is why they are awaited here.
    page.on('requestfinished', async (request) => {
      files += 1;
      loaded += (await request.sizes()).responseBodySize;
    });
    await page.goto(`${service.url}/sales`);
    await shows(page, 'Welcome back');
    // The lower limit proves that the sizes were really counted. If `loaded` stayed at zero, the
    // upper limit alone would pass.
    expect(loaded).toBeGreaterThan(100_000);
    expect(loaded).toBeLessThan(1_000_000);
    // The number of files matters, too: on a slow connection each file takes extra time.
    expect(files).toBeLessThan(15);
    // Going back must leave the app at once. If the redirect to the sign-in page had added a
    // history entry, /sales would still lie behind it.
    await page.goBack();
    expect(page.url()).toBe('about:blank');
  });

  test('a new user has a shop in a few steps, and finds it again without a network', async () => {
    const page = await openPhone({ keepsApp: true });
    await page.goto(service.url);
    await page.getByRole('link', { name: 'Create account' }).click();
    await createAccount(page, 'Asha Verma', 'asha@example.in');
    await press(page, 'New company');
    await fill(page, 'Company', 'Verma Traders');
    // Typed in small letters on purpose: the form must still read the state from the first two
    // digits, here 27 for Maharashtra.
    await fill(page, 'GSTIN', '27aapfu0939f1zv');
    await shows(page, '27 — Maharashtra');
    await press(page, 'Create');
    await shows(page, /, Asha$/);
    await shows(page, 'All saved');
    // The hint about godowns is hidden, because a new shop has godowns switched off.
    expect(await page.getByText(/Godowns under/).count()).toBe(0);
    expect(await lostWrites(page)).toBe(0);
    // The service worker has to be ready before the service is killed, because the reload below
    // has nothing else to load the app from.
    await page.evaluate(() => navigator.serviceWorker.ready);

    await service.kill();
    await page.reload();
    await shows(page, /, Asha$/);
    await shows(page, 'Verma Traders');
    await shows(page, 'Saved on this device');
    // The same port keeps the address of the open page valid, so the page can reach the new
    // process without being opened again.
    service = await machines.startService(service.port);

    await page.getByRole('tab', { name: 'More' }).click();
    await page.getByRole('button', { name: 'Log out' }).click();
    await shows(page, 'Welcome back');
    // Back after logging out must not bring the company's screens up again.
    await page.goBack();
    await shows(page, 'Welcome back');
  });

  test('an invited person signs up and joins only once, even if the network fails', async () => {
    const owner = machines.startDevice(service.url, 'counter1');
    await owner.do.signUp('bina@example.in');
    await owner.do.invite('esha@example.in');
    // The invitation link is read from the output of the service. The pattern gives null until the
    // link is written, so waitUntil tries again, and the first element of the match is the whole
    // link.
    const [link] = await vi.waitUntil(() => /http\S+\/invite\/\S+/.exec(service.log()));

    const page = await openPhone({ keepsApp: true });
    let accepted = 0;
    page.on('request', (request) => {
      if (request.url().endsWith('/accept')) accepted += 1;
    });
    await page.goto(link);
    await press(page, 'Create an account');
    await createAccount(page, 'Esha Rao', 'esha@example.in');
    await shows(page, "You're invited to Asha Stores as Biller.");
    // Only this call is aborted while other requests still get through, so joining can fail
    // halfway. Both presses on Join company together may send just one request to accept.
    await page.route('**/v1/auth/me', (route) => route.abort());
    await press(page, 'Join company');
    await shows(page, "Can't reach the server.");
    await page.unroute('**/v1/auth/me');
    await press(page, 'Join company');
    await shows(page, /, Esha$/);
    await shows(page, 'Asha Stores');
    expect(accepted).toBe(1);
  });
});
