import type { Page } from 'playwright-core';
import { afterAll, describe, expect, test } from 'vitest';
import { closeBrowser, openPhone } from '@/scripts/rig/browser';
import { browserFile } from '@/scripts/rig/browserFile';
import { Machines } from '@/scripts/rig/processes';

const machines = new Machines();

/** As if an hour had passed since the last answer of the service. */
const expireSession = (page: Page) =>
  page.evaluate(
    () =>
      new Promise((resolve) => {
        indexedDB.open('garvel.secure').onsuccess = ({ target }) => {
          const entries = (target as IDBOpenDBRequest).result
            .transaction('entries', 'readwrite')
            .objectStore('entries');
          entries.put('expired', 'access_token').onsuccess = resolve;
        };
      }),
  );

describe.skipIf(!browserFile)('two tabs of one browser', () => {
  afterAll(async () => {
    await closeBrowser();
    await machines.end();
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
    await expireSession(first);
    await Promise.all([first.reload(), second.goto(service.url)]);
    for (const tab of [first, second]) await tab.getByText(greeting).first().waitFor();

    await first.getByRole('tab', { name: 'More' }).click();
    await first.getByRole('button', { name: 'Log out' }).click();
    await second.getByText('Welcome back').first().waitFor();
    expect(await second.getByText(greeting).count()).toBe(0);
  });
});
