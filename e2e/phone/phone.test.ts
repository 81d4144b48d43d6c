import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { bundlePhoneApp, compileForPhone } from '@/scripts/rig/phone/bundle';
import { startPhoneApp } from '@/scripts/rig/phone/phoneApp';
import { closeShops, createShop } from '@/scripts/rig/shop';
import { addressOf, createTourShop, routes, signedOut } from '@/scripts/rig/tour';

const folder = mkdtempSync(join(tmpdir(), 'kelvara-bundle-'));
let bundle = '';
let compiled: Promise<unknown>;

beforeAll(async () => {
  bundle = await bundlePhoneApp(folder);
  // Goes on while the app is walked through.
  compiled = compileForPhone(bundle).catch(String);
}, 300_000);

afterAll(async () => {
  await closeShops();
  rmSync(folder, { recursive: true });
});

/** Where the phone stands by itself, before and after signing in. */
const startPages = ['/login', '/'];

test('every route opens on a phone and is sound', async () => {
  const shop = await createTourShop();
  const phone = await startPhoneApp(bundle, { ...shop, locale: 'hi' });
  const faults: string[] = [];
  async function walk(stops: readonly string[]) {
    for (const route of stops) {
      const before = phone.text();
      await phone.open(addressOf(route, shop));
      faults.push(...phone.faults().map((fault) => `${route} ${fault}`));
      if (startPages.includes(route)) continue;
      if (phone.text() === before) faults.push(`${route} does not open`);
      await phone.back();
    }
  }
  await walk(signedOut);
  await phone.signIn(shop.owner);
  await walk(routes().filter((route) => !signedOut.includes(route)));
  phone.close();
  expect(faults).toEqual([]);
});

test('a bill is written, synced and printed on a phone', async () => {
  const shop = await createShop({ stock: 'small' });
  const phone = await startPhoneApp(bundle, shop);
  await phone.signIn(shop.owner);
  for (const name of [/^New sale bill/, /^Search name/, /^Asha Stores/, 'Add item', /^Pen/, 'Add', 'Save'])
    await phone.tap(name);
  const service = new Database(shop.service.file, { readonly: true });
  const synced = service
    .prepare("SELECT count(*) FROM company_rows WHERE name = 'invoices' AND company_id = ?")
    .pluck();
  await expect.poll(() => synced.get(shop.companyId)).toBe(1);
  service.close();
  for (const name of ['Print', 'Print']) await phone.tap(name);
  expect(phone.printed.map(({ html }) => /Asha Stores.*118\.00/s.test(html))).toEqual([true]);
  expect(phone.faults()).toEqual([]);
  phone.close();
});

test("the phone's own compiler takes the app", async () => {
  expect(await compiled).toBeUndefined();
});
