import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { english } from '@/core/messages/english';
import { Perm } from '@/domain/company/permissions';
import { hasPermission, Role, systemRolePermissions } from '@/domain/company/roles';
import { bundlePhoneApp, compileForPhone } from '@/scripts/rig/phone/bundle';
import { startPhoneApp } from '@/scripts/rig/phone/phoneApp';
import { closeShops, createShop } from '@/scripts/rig/shop';
import { addressOf, createTourShop, routes, signedOut } from '@/scripts/rig/tour';

const folder = mkdtempSync(join(tmpdir(), 'kelvara-bundle-'));
let bundle = '';
let compiled: Promise<unknown>;

beforeAll(async () => {
  bundle = await bundlePhoneApp(folder);
  // Compiling continues while the tests walk through the app.
  compiled = compileForPhone(bundle).catch(String);
}, 300_000);

afterAll(async () => {
  await closeShops();
  rmSync(folder, { recursive: true });
});

/** Texts by which a page refuses a user without the permission. */
const refusals = [english.askOwner, english.users_noAccessTitle, english.loyalty_noPermission, english.reports_none];

/** Routes that the phone opens by itself, before and after signing in. */
const startPages = ['/login', '/'];

test('every route opens on a phone without faults', async () => {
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

test('a hand scanner adds items on a phone, too, whichever field has the focus, and leaves no code in the field', async () => {
  const shop = await createShop({ stock: 'small' });
  const phone = await startPhoneApp(bundle, shop);
  await phone.signIn(shop.owner);
  await phone.open('/sales/new');
  await phone.tap('Add item');
  const search = 'Search or choose an item';
  for (const code of ['PEN1', 'LOST1', 'NOTE1', 'PEN1']) await phone.scan(search, code);
  expect(phone.text()).toMatch(/No item has the code LOST1.*Items: 2 · Qty: 3/);
  expect(phone.textIn(search)).toBe('');

  await phone.tap(/^Soap/);
  await phone.scan('Qty', '8901234567890');
  expect(phone.textIn('Qty')).toBe('1');
  expect(phone.text()).toContain('Items: 4 · Qty: 5');

  await phone.tap('Add');
  await phone.scan('Amount', 'PEN1');
  expect(phone.textIn('Amount')).toBe('');
  expect(phone.text()).toContain('Qty: 6');

  await phone.tap('Add item');
  await phone.type(search, 'Jaggery');
  await phone.tap('New item');
  await phone.scan('Item name', '8901058000306');
  await phone.scan('Sale price', '8901058000306');
  expect(['Item name', 'Item code', 'Sale price'].map(phone.textIn)).toEqual(['Jaggery', '8901058000306', '']);
  phone.close();
});

const team = ['/parties/loyalty-setup', '/users'];
const buying = ['/purchases/expenses/new', '/purchases/new', '/purchases/orders/new', '/purchases/payments/new'];
const returningGoods = ['/purchases/returns/new'];
/** Print pages of purchase documents, which show what goods cost. */
const costPrints = ['/purchases/[id]/print', '/purchases/orders/[id]/print', '/purchases/returns/[id]/print'];
const writingItems = ['/items/godowns/transfer', '/items/new'];
const offers = ['/sales/challans/new', '/sales/estimates/new', '/sales/orders/new', '/sales/proforma/new'];
const selling = ['/sales/new', '/sales/payments/new', '/sales/returns/new', ...offers];
const seller = [
  ...['/accounting', '/reports/gst-errors'],
  ...[team, buying, returningGoods, costPrints, writingItems].flat(),
];

/** The routes that refuse each role. A field salesman has the same permissions as a salesman. */
const refused: Readonly<Record<string, readonly string[]>> = {
  secondary_admin: [],
  biller: [...seller, ...offers],
  salesman: [...seller, '/sales/new'],
  biller_salesman: seller,
  stock_keeper: [
    ...['/accounting', '/parties/new', '/purchases/expenses/new', '/purchases/payments/new'],
    ...['/reports/[id]', '/reports/gst-errors'],
    ...[team, selling].flat(),
  ],
  accountant: ['/parties/new', ...[team, buying, returningGoods, writingItems, selling].flat()],
  accountant_edit: [...team, ...writingItems],
};

/**
 * Amounts that reveal costs: the tour shop's purchase, order and return, the cost of its pens, notebooks and soaps in
 * stock, and the total of its opening stock.
 */
const costs = ['944.00', '94.40', '5,940', '8,720', '14,850', '29,000'];

test('every role can open exactly its own routes, and sees cost prices only with the permission', {
  timeout: 900_000,
}, async () => {
  expect(systemRolePermissions(Role.fieldSalesman)).toEqual(systemRolePermissions(Role.salesman));
  const shop = await createTourShop();
  const found: Record<string, string[]> = {};
  const leaks: string[] = [];
  async function walk(role: string) {
    const login = { email: `${role}@${shop.companyId}.in`, password: 'a long password' };
    await shop.api.addMember(shop.companyId, { ...login, name: 'Esha Rao', role });
    const phone = await startPhoneApp(bundle, shop);
    await phone.signIn(login);
    const closed: string[] = [];
    for (const route of routes().filter((one) => !signedOut.includes(one))) {
      await phone.open(addressOf(route, shop));
      const text = phone.text();
      if (refusals.some((words) => text.includes(words))) closed.push(route);
      if (!hasPermission(role, Perm.costView)) {
        leaks.push(...costs.filter((cost) => text.includes(cost)).map((cost) => `${role} ${route} ${cost}`));
      }
      if (route !== '/') await phone.back();
    }
    found[role] = closed;
    phone.close();
  }
  // Checks all roles at the same time, which is faster.
  await Promise.all(Object.keys(refused).map(walk));
  const sorted = Object.entries(refused).map(([role, closed]) => [role, [...closed].sort()]);
  expect(found).toEqual(Object.fromEntries(sorted));
  expect(leaks).toEqual([]);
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

test("the phone's compiler accepts the app", async () => {
  expect(await compiled).toBeUndefined();
});
