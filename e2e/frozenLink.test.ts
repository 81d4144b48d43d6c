/*
 * Checks what happens when connections stay open but no answer comes. The phone and the stranger
 * reach the service through a link that can be frozen, while the office connects to it directly.
 * Entries are made on both sides during the freeze, and after the restore each side must receive
 * what the other wrote.
 */
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { booksOn, openPhone } from '@/scripts/rig/browser';
import { openLink } from '@/scripts/rig/link';
import { createShop } from '@/scripts/rig/shop';
import { choose, fill, inBrowser, press, rowsOn, shows } from './steps';

/**
 * Writes through the page's own repositories instead of the form, so a party can be added
 * whichever screen is open.
 */
const addParty = async (page: Page, name: string) =>
  (await booksOn(page)).evaluate(async ({ repos, orgId, companyId }, name) => {
    await repos.parties.save({ orgId, companyId, fields: { name, kind: 'customer', is_active: 1 } });
  }, name);

/** Waits until the query finds one row. Fails after one minute, like any other step in the browser. */
const holds = (page: Page, query: string) => expect.poll(() => rowsOn(page, query), { interval: 250 }).toHaveLength(1);
/**
 * The name is put into the query as it is, so it must not contain an apostrophe.
 */
const knows = (page: Page, name: string) => holds(page, `SELECT name FROM parties WHERE name = '${name}'`);

inBrowser('a network that stops answering', () => {
  test('ends a sign-in with a message, and delays nothing in either direction once it is back', async () => {
    const shop = await createShop({ stock: 'small' });
    const link = await openLink(shop.service.port);
    onTestFinished(() => link.close());
    const [phone, office] = await Promise.all([shop.visit({ baseUrl: link.url, width: 360 }), shop.visit()]);
    const stranger = await openPhone({ baseUrl: link.url });
    await stranger.goto('/login');
    await fill(stranger, { Email: 'a@example.in', Password: 'a long password' });
    await addParty(phone, 'before');
    // Shows that changes do travel from the phone to the office before the freeze, so a later
    // failure can be put down to the freeze.
    await knows(office, 'before');
    await press(phone, /^New sale bill/);
    await choose(phone, 'Cash');
    // The bill is prepared up to its last step, so that only Save falls into the time without
    // answers.
    for (const name of ['Add item', /^Pen/, 'Add']) await press(phone, name);

    link.freeze();
    await press(stranger, 'Sign in');
    await press(phone, 'Save');
    await addParty(phone, 'from the phone');
    await addParty(office, 'from the office');
    // The link is still frozen here, so the sign-in has to give up by itself.
    await shows(stranger, /^Can't reach the server/);
    link.restore();
    // The bill and one party go from the phone to the office, and the other party goes the
    // opposite way. Waiting for all three together gives each the same time.
    await Promise.all([
      holds(office, 'SELECT id FROM invoices'),
      knows(office, 'from the phone'),
      knows(phone, 'from the office'),
    ]);
  });
});
