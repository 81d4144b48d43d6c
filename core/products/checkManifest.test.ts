import { expect, test } from 'vitest';
import { checkManifest } from './checkManifest';
import { dorna } from './dorna';
import { kelvara } from './kelvara';

const destinations = kelvara.nav;
const weigh = { id: 'dorna.weigh', path: '/dorna/weigh', labelId: 'save', icon: 'package', shortcut: 'w' } as const;

test('the manifests of both products are valid', () => {
  expect([kelvara, dorna].flatMap((product) => checkManifest(product, destinations))).toEqual([]);
});

test('the errors of a manifest are listed in order', () => {
  const product = {
    ...dorna,
    nav: ['sales', 'gone', 'sales', 'gone'],
    phoneBar: ['sales', 'items', 'parties', 'reports', 'dorna.weigh'],
    primaryAction: 'sell',
    navEntries: [
      { ...weigh, shortcut: 'dorna.key' },
      { ...weigh, id: 'weigh', path: '/weigh' },
    ],
    routes: [{ path: '/scale' }],
    shortcuts: [{ id: 'dorna.key', keys: 'mod+u', labelId: 'save' } as const],
    homeCards: [{ id: 'card', order: 1, native: () => null }],
  };
  expect(checkManifest(product, destinations)).toEqual([
    'navEntries: id "weigh" must start with "dorna."',
    'navEntries: path "/weigh" must start with "/dorna"',
    'routes: path "/scale" must start with "/dorna"',
    'homeCards: id "card" must start with "dorna."',
    'nav: unknown destination "gone"',
    'nav: duplicate destination "sales"',
    'nav: unknown destination "gone"',
    'nav: duplicate destination "gone"',
    'phoneBar: 5 entries, max 4 (+ More)',
    'primaryAction: unknown destination "sell"',
    'navEntries: "weigh" shortcut "w" is not a known or contributed shortcut id',
  ]);
});
