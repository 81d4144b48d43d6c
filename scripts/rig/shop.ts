import { mkdtempSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { todayIso } from '@/core/calendar/calendar';
import { SettingsRepository } from '@/data/company/settingsRepository';
import type { SettingValues } from '@/domain/settings/settingsRegistry';
import { type OpenCompany, openNewShop } from '../demo/device';
import { fillShelves } from '../demo/shelves';
import { firstDay, Year } from '../demo/year';
import { type Look, openPhone } from './browser';
import { Machines } from './processes';
import { fillSmallShop, tradeOnce } from './smallShop';

/**
 * What a new shop can contain. Each function writes the data, and returns what tests need to find it, e.g. the ids of
 * the records.
 */
const stocks = {
  empty: async () => ({}),
  small: fillSmallShop,
  async traded(company: OpenCompany) {
    const shop = await fillSmallShop(company);
    return { ...shop, ...(await tradeOnce(company, shop, todayIso())) };
  },
  /** The demo's grocery, with only a few bills in its year. */
  async demo(company: OpenCompany) {
    const shelves = await fillShelves(company, 30, 12, firstDay(todayIso()));
    await new Year(company, shelves).trade(150, todayIso(), () => {});
    return shelves;
  },
};
type Stock = keyof typeof stocks;
type Ids<Kind extends Stock> = Awaited<ReturnType<(typeof stocks)[Kind]>>;

export interface Visit extends Look {
  /** The user's role, one of the built-in ones. Absent means the owner. */
  readonly role?: string;
  /** The page to open after signing in. */
  readonly path?: string;
  /** The address at which the device reaches the service. Absent means the service's own. */
  readonly baseUrl?: string;
}

export interface ShopOptions<Kind extends Stock, More> extends Visit {
  readonly stock?: Kind;
  readonly settings?: Partial<SettingValues>;
  /** Writes more data, on a device of the owner, before anybody else signs in. */
  readonly fill?: (company: OpenCompany, ids: Ids<Kind>) => Promise<More>;
}

const password = 'a long password';
let running: { machines: Machines; service: ReturnType<Machines['startService']> } | undefined;

async function signIn(page: Page, url: string, email: string) {
  await page.goto(`${url}/login`);
  // Finds the boxes by their type, because their labels depend on the language.
  await page.locator('input:not([type=password])').first().fill(email);
  await page.locator('input[type=password]').fill(password);
  await page.keyboard.press('Enter');
  await page.getByRole('tablist').waitFor();
}

/** Creates a new company in Maharashtra (state 27). All shops of this process share one service. */
export async function createShop<Kind extends Stock = 'empty', More = undefined>(
  options: ShopOptions<Kind, More> = {},
) {
  const machines = running?.machines ?? new Machines();
  running ??= { machines, service: machines.startService() };
  const service = await running.service;
  const { url } = service;
  const deviceId = crypto.randomUUID();
  const emailOf = (role: string) => `${role}-${deviceId.slice(0, 8)}@example.in`;
  const device = { folder: mkdtempSync(join(machines.folder, 'shop-')), deviceId };
  const owner = { baseUrl: url, email: emailOf('owner'), password, name: 'Shanti Stores' };
  const { api, open, sendWhile, close } = await openNewShop({ ...owner, ...device });
  const { orgId, companyId } = open;
  const { ids, more } = await sendWhile(async () => {
    const ids = (await stocks[options.stock ?? 'empty'](open)) as Ids<Kind>;
    const values = options.settings;
    if (values) await new SettingsRepository(open.db, open.hlc).setMany({ orgId, companyId, values });
    return { ids, more: (await options.fill?.(open, ids)) as More };
  });
  await close();

  const members = new Set(['owner']);
  /** Opens the shop on another device and signs in. */
  async function visit({ role = 'owner', path, baseUrl = url, ...look }: Visit = {}): Promise<Page> {
    if (!members.has(role)) await api.addMember(companyId, { email: emailOf(role), name: 'Esha Rao', password, role });
    members.add(role);
    const page = await openPhone({ ...look, baseUrl });
    await signIn(page, baseUrl, emailOf(role));
    if (path) await page.goto(path);
    return page;
  }
  return { url, service, api, orgId, companyId, ids, more, owner, visit };
}

/** Creates a shop, and opens a page that is signed in to it. */
export async function openShop<Kind extends Stock = 'empty', More = undefined>(options: ShopOptions<Kind, More> = {}) {
  const shop = await createShop(options);
  return { ...shop, page: await shop.visit(options) };
}

/** Ends the service of all shops, and removes their data. */
export async function closeShops(): Promise<void> {
  await running?.machines.end();
  running = undefined;
}
