import { expect, test } from 'vitest';
import { Perm } from '@/domain/company/permissions';
import { kelvara } from '../products/kelvara';
import { fixedCommands, navigationCommands } from './shellCommands';
import type { ShellModuleRuntime } from './shellModel';
import { homeOf, moduleFacts, shellDestinations, shellNav, withRejections } from './shellNav';

const all = () => true;
const allBut = (refused: Perm) => (permission: string) => permission !== refused;
const onlyLooks = (permission: string) =>
  [Perm.print, Perm.assistantUse, Perm.costView].some((one) => one === permission);

const billing = (changes: Partial<ShellModuleRuntime> = {}): ShellModuleRuntime => {
  return { id: 'billing', commands: [], documents: { credit_note: true, debit_note: true }, ...changes };
};

function shellFor(can: (permission: string) => boolean, ...modules: ShellModuleRuntime[]) {
  const facts = moduleFacts(modules);
  const areas = shellDestinations(kelvara, can, facts);
  const nav = shellNav(areas, kelvara, can, facts);
  const tabs = (id: string) => nav.find((entry) => entry.id === id)?.children?.map((tab) => tab.id);
  return { nav, tabs, ids: nav.map(({ id }) => id), commands: navigationCommands(areas, can) };
}

test('an owner gets the commands for all areas and new records, in this order', () => {
  const { commands } = shellFor(all, billing());
  expect(commands.map(({ id, href }) => `${id} ${href}`)).toEqual([
    'go.dashboard /',
    'go.sales /sales',
    'go.purchases /purchases',
    'go.parties /parties',
    'go.items /items',
    'go.reports /reports',
    'go.cashbank /cash-bank',
    'go.accounting /accounting',
    'go.rejections /rejections',
    'go.activity /activity',
    'go.users /users',
    'go.settings /settings',
    'go.sales.estimates /sales/estimates',
    'go.sales.proforma /sales/proforma',
    'go.sales.payments /sales/payments',
    'go.sales.orders /sales/orders',
    'go.sales.challans /sales/challans',
    'go.sales.returns /sales/returns',
    'go.purchases.payments /purchases/payments',
    'go.purchases.expenses /purchases/expenses',
    'go.purchases.orders /purchases/orders',
    'go.purchases.returns /purchases/returns',
    'go.items.godowns /items/godowns',
    'go.items.barcodes /items/barcode-generator',
    'go.cashbank.cash /cash-bank/cash',
    'go.cashbank.cheques /cash-bank/cheques',
    'add.sales.invoices /sales/new',
    'add.sales.estimates /sales/estimates/new',
    'add.sales.proforma /sales/proforma/new',
    'add.sales.payments /sales/payments/new',
    'add.sales.orders /sales/orders/new',
    'add.sales.challans /sales/challans/new',
    'add.sales.returns /sales/returns/new',
    'add.purchases.bills /purchases/new',
    'add.purchases.payments /purchases/payments/new',
    'add.purchases.expenses /purchases/expenses/new',
    'add.purchases.orders /purchases/orders/new',
    'add.purchases.returns /purchases/returns/new',
    'add.items.details /items/new',
    'add.cashbank.banks /cash-bank?add=1',
    'add.cashbank.cash /cash-bank/cash?adjust=1',
  ]);
});

test('users who only look things up start with the items', () => {
  const { ids, nav } = shellFor(onlyLooks, billing());
  expect(ids).toEqual(['items', 'rejections', 'settings']);
  expect(homeOf(nav)).toBe('/items');
});

test('areas show the tabs that the company uses', () => {
  const plain = shellFor(all, billing());
  expect(plain.tabs('sales')).toEqual(['invoices', 'payments', 'returns']);
  expect(plain.tabs('items')).toEqual(['details', 'barcodes']);

  const busy = shellFor(all, billing({ documents: { estimate: true }, godowns: true }));
  expect(busy.tabs('sales')).toEqual(['invoices', 'estimates', 'payments']);
  expect(busy.tabs('items')).toEqual(['details', 'godowns', 'barcodes']);

  const withoutItems = shellFor(all, billing({ itemsEnabled: false }));
  expect(withoutItems.ids).not.toContain('items');
  expect(withoutItems.commands.filter(({ id }) => id.includes('.items'))).toEqual([]);
  expect(homeOf(withoutItems.nav)).toBe('/');

  const withoutModule = shellFor(all);
  expect(withoutModule.tabs('sales')).toEqual(['invoices', 'payments']);
  expect(withoutModule.ids).toContain('items');
});

test('a tab has no "new" command for users who may not add records there', () => {
  const { nav, commands } = shellFor(allBut(Perm.salesInvoice), billing());
  const invoices = nav.find(({ id }) => id === 'sales')?.children?.[0];
  expect(invoices).toEqual({ id: 'invoices', path: '/sales', label: 'sales_tabInvoices' });
  expect(commands.map(({ id }) => id)).not.toContain('add.sales.invoices');
});

test('the inbox shows the number of its entries', () => {
  const { nav } = shellFor(all, billing());
  expect(nav.filter(({ badge }) => badge !== null)).toEqual([]);
  expect(withRejections(nav, 0)).toBe(nav);
  expect(withRejections(nav, 3).filter(({ badge }) => badge !== null)).toMatchObject([{ id: 'rejections', badge: 3 }]);
});

test('the commands switch to the other language, and turn the display of shortcuts on or off', () => {
  const set: unknown[] = [];
  const commands = (locale: 'en' | 'hi' | null, showShortcuts: boolean, reload?: () => void) =>
    fixedCommands(
      {
        toggleSunlight: () => set.push('sunlight'),
        setThemeMode: (mode) => set.push(mode),
        locale,
        setLocale: (next) => set.push(next),
        showShortcuts,
        setShowShortcuts: (shown) => set.push(shown),
        signOut: async () => {},
      },
      reload,
    );
  const run = (list: ReturnType<typeof commands>) => {
    const found = ['pref.lang', 'pref.shortcuts'].map((id) => list.find((command) => command.id === id));
    for (const command of found) command?.action?.();
    return found.map((command) => command?.label);
  };
  expect(run(commands(null, true))).toEqual(['lang_hi', 'hideShortcutBadges']);
  expect(run(commands('hi', false))).toEqual(['lang_en', 'showShortcutBadges']);
  expect(set).toEqual(['hi', false, 'en', true]);
  expect(commands('en', true).map(({ id }) => id)).not.toContain('app.reload');
  expect(commands('en', true, () => {}).at(-1)?.id).toBe('app.reload');
});
