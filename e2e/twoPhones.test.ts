import type { Page } from 'playwright-core';
import { afterAll, describe, expect, test } from 'vitest';
import { booksOn, closeBrowser, openPhone } from '@/scripts/rig/browser';
import { browserFile } from '@/scripts/rig/browserFile';
import { Machines } from '@/scripts/rig/processes';

const machines = new Machines();

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function fill(page: Page, fields: Readonly<Record<string, string>>) {
  for (const [name, text] of Object.entries(fields)) {
    await page.getByRole('textbox', { name, exact: true }).fill(text);
  }
}

const account = { Email: 'asha@example.in', Password: 'a long password' };

/** Saves the company's accent colour, as the settings page does. */
async function paint(page: Page, accent: string) {
  const books = await booksOn(page);
  await books.evaluate(
    ({ orgId, companyId, repos }, value) => repos.settings.set({ orgId, companyId, key: 'appearance.accent', value }),
    accent,
  );
}

const painted = (page: Page, accent: string) => page.locator(`html[data-accent=${accent}]`).waitFor();

describe.skipIf(!browserFile)('two phones of one shop', () => {
  afterAll(async () => {
    await closeBrowser();
    await machines.end();
  });

  test('have the same data again once the offline one reconnects', async () => {
    const { url } = await machines.startService();
    const counter = await openPhone();
    await counter.goto(`${url}/signup`);
    await fill(counter, { Name: 'Asha Verma', ...account });
    await press(counter, 'Create account');
    await press(counter, 'New company');
    await fill(counter, { Company: 'Verma Traders', GSTIN: '27AAPFU0939F1ZV' });
    await press(counter, 'Create');
    await counter.getByText('All saved').first().waitFor();

    const office = await openPhone();
    await office.goto(url);
    await fill(office, account);
    await press(office, 'Sign in');
    await office.getByText('Verma Traders').first().waitFor();
    await painted(office, 'vaanam');

    // Discards the counter's error reports from here on: it will be offline, and the service would print the resulting
    // errors in the output of the tests.
    await counter.route('**/client-errors', (route) => route.fulfill({ status: 204 }));
    await counter.context().setOffline(true);
    await paint(counter, 'vayal');
    await painted(counter, 'vayal');
    // Gives the change time to reach the office. It must not arrive there, since the counter is offline.
    await office.waitForTimeout(1000);
    expect(await office.locator('html[data-accent=vaanam]').count()).toBe(1);

    await counter.context().setOffline(false);
    await painted(office, 'vayal');
  });
});
