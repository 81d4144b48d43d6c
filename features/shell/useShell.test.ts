// @vitest-environment happy-dom
import { cleanup, renderHook, waitFor } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { kelvara } from '@/core/products/kelvara';
import type { ProductManifest } from '@/core/products/manifest';
import { ProductProvider } from '@/core/products/productProvider';
import { settingsIndex, settingsSections } from '@/core/settings/settingsSections';
import { constant } from '@/core/testing';
import { addSetting, shop } from '@/data/testing/company';
import { appEditorTabs } from '../shared/editorTabs/appEditorTabs';
import { moreBadge, phoneTabs } from './phoneTabs';
import { ShellProvider, useShell } from './useShell';

afterEach(cleanup);

/**
 * Renders `useShell` below the providers it needs. `ProductProvider` must enclose `ShellProvider`,
 * which reads the product's modules. `commands` reads `result.current` at every call, so it can be
 * polled in `waitFor`, and it keeps only ids that end in ".new".
 */
async function openShell(product: ProductManifest = kelvara, scope: Parameters<typeof openTestScope>[0] = {}) {
  const { data, core, wrapper: Company } = await openTestScope(scope);
  const wrapper = ({ children }: { children?: ReactNode }) =>
    createElement(
      Company,
      null,
      createElement(ProductProvider, { product }, createElement(ShellProvider, null, children)),
    );
  const { result } = renderHook(() => useShell(), { wrapper });
  const commands = () => result.current.commands.map(({ id }) => id).filter((id) => id.endsWith('.new'));
  return { data, core, result, commands };
}

/**
 * The commands of a test company whose settings are untouched, in the order of `newRecords`.
 * Credit and debit notes depend on a document setting too, but are already on here.
 */
const newAlways = [
  'sale.new',
  'payment.new',
  'purchase.new',
  'paymentOut.new',
  'creditNote.new',
  'debitNote.new',
  'item.new',
];

test('changed company settings apply at once to the commands for new documents', async () => {
  const { data, result, commands } = await openShell();
  expect(commands()).toEqual(newAlways);
  await addSetting(data.db, 'txn.orders', true);
  // One setting switches on both kinds of orders. They land after the first four records, because
  // the commands keep the order of `newRecords`; estimates, proformas and challans stay hidden.
  await waitFor(() =>
    expect(commands()).toEqual([...newAlways.slice(0, 4), 'saleOrder.new', 'purchaseOrder.new', ...newAlways.slice(4)]),
  );
  await addSetting(data.db, 'item.enabled', false);
  await waitFor(() => expect(result.current.nav.map(({ id }) => id)).not.toContain('items'));
});

test('commands on a phone are in order: navigation, new records, billing, switches of the app, settings', async () => {
  const { commands } = (await openShell()).result.current;
  const ids = commands.map(({ id }) => id);
  // The number of settings commands is taken from the index, so a new setting does not break this
  // test. The other counts are literal and must follow any change to the commands.
  const index = settingsIndex(settingsSections({ platformKind: 'android', can: () => true }));
  const times = (count: number, kind: string) => Array(count).fill(kind);
  // The prefix is tested first, so only an id without "go.", "add." or "settings." can count as
  // billing or fixed. For example, "sale.new" has none of them and ends in ".new", which makes it
  // billing.
  const kinds = ids.map((id) => /^(go|add|settings)\./.exec(id)?.[1] ?? (id.endsWith('.new') ? 'billing' : 'fixed'));
  expect(kinds).toEqual([
    ...times(26, 'go'),
    ...times(15, 'add'),
    ...times(7, 'billing'),
    ...times(9, 'fixed'),
    ...times(index.length, 'settings'),
  ]);
  expect(ids).toContain('settings.assistant');
  // The hint of a single setting names its group, while the hint of a whole section is just
  // "settings".
  const hintOf = (id: string) => commands[ids.indexOf(id)]?.hint;
  expect(['settings.item.item.qty_decimals', 'settings.item'].map(hintOf)).toEqual(['settingsGroup_item', 'settings']);
});

test('new documents open as pages, or as editor tabs in a wide window', async () => {
  const wide = { kind: 'web', viewportWidth: constant(1280) } as const;
  const paymentOut = async (platform = {}) =>
    (await openShell(kelvara, { platform })).result.current.commands.find(({ id }) => id === 'paymentOut.new');
  expect(await paymentOut()).toMatchObject({ href: '/purchases/payments/new' });

  // A billing command has either an `href` or an `action`. In the wide window the tab openers
  // exist, so the address must be gone.
  const command = await paymentOut(wide);
  expect(command?.href).toBeUndefined();
  // The spy records the request instead of opening a tab. `appEditorTabs` is shared by the whole
  // module, so the real method is put back at the end.
  const open = vi.spyOn(appEditorTabs, 'open').mockReturnValue('opened');
  command?.action?.();
  expect(open.mock.calls[0]?.[0]).toEqual({ entity: 'payment', kind: 'out', id: null });
  open.mockRestore();
});

test('a product without billing has no billing commands', async () => {
  // `useBillingModule` still runs here, since hooks may not be called conditionally; its result is
  // just left out of the active modules.
  const { commands } = await openShell({ ...kelvara, modules: [] });
  expect(commands()).toEqual([]);
});

test('the theme and closed menu groups are saved on the device', async () => {
  const { core, result } = await openShell();
  result.current.toggleSunlight();
  result.current.setNavGroupOpen('sales', false);
  await waitFor(() => expect(result.current).toMatchObject({ isSunlight: true, themeMode: 'sunlight' }));
  // Only closed groups are stored, so a group that was never touched, such as "items", counts as
  // open.
  expect([result.current.navGroupOpen('sales'), result.current.navGroupOpen('items')]).toEqual([false, true]);
  expect(core.prefs.getState()).toMatchObject({ themeMode: 'sunlight', navClosed: ['sales'] });
});

test("the phone's bar has every tab, but hides the button of those that the user may not open", async () => {
  const { result } = await openShell(kelvara, { role: 'custom' });
  // "gone" matches no destination and is dropped altogether, unlike "dashboard", which keeps its
  // route but loses its button. The path "/" becomes the route name "index".
  const tabs = phoneTabs({ phoneBar: ['dashboard', 'items', 'gone'] }, result.current.nav);
  expect(tabs.map(({ name, shown }) => [name, shown])).toEqual([
    ['index', false],
    ['items', true],
  ]);
});

test('the tab "More" carries the number of refused changes, without notices that only inform', async () => {
  const { data, result } = await openShell();
  // Three notices with different reasons, of which one must not be counted: the badge is 2, not 3.
  for (const reason of ['period_locked', '', 'serial_sold']) {
    const notice = [`notice ${reason}`, shop.companyId, reason];
    await data.db.execute('INSERT INTO rejected_documents (id, company_id, reason) VALUES (?, ?, ?)', notice);
  }
  // `moreBadge` adds up the badges of all entries that are not primary on the phone, so the
  // expected 2 also relies on no other such entry having a badge.
  await waitFor(() => expect(moreBadge(result.current.nav)).toBe(2));
});
