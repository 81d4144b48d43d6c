import { afterEach, expect, test } from 'vitest';
import type { PlatformKind } from '../device/platform';
import {
  effectiveKeys,
  findShortcutClashes,
  type KeyEvent,
  mergeShortcuts,
  registerProductShortcuts,
  resolveShortcut,
  shortcutDef,
} from './shortcutRegistry';
import { shortcuts } from './shortcuts';

afterEach(() => registerProductShortcuts([]));

const ids = shortcuts.map(({ id }) => id);

/** Creates the event for keys such as "ctrl alt f". "=Digit1" sets the physical key. */
function press(keys: string): KeyEvent {
  const parts = keys.split(' ');
  const key = parts.find((part) => !['ctrl', 'meta', 'alt', 'shift'].includes(part) && !part.startsWith('=')) ?? '';
  return {
    key,
    code: parts.find((part) => part.startsWith('='))?.slice(1),
    ctrlKey: parts.includes('ctrl'),
    metaKey: parts.includes('meta'),
    altKey: parts.includes('alt'),
    shiftKey: parts.includes('shift'),
  };
}

test.each<[string, string | null, { kind?: PlatformKind; mac?: boolean; inInput?: boolean }?]>([
  ['ctrl k', 'shell.palette'],
  ['ctrl k', null, { mac: true }],
  ['meta k', 'shell.palette', { mac: true }],
  ['shift ?', 'shell.shortcuts'],
  ['?', 'shell.shortcuts'],
  ['ctrl ?', null],
  ['F2', 'sale.new'],
  ['alt f', 'saleOrder.new'],
  ['alt shift F', 'doc.firm'],
  // The typed character may differ from the one expected, e.g. with Alt on a Mac or on a French keyboard. The physical
  // key is compared then.
  ['alt ƒ =KeyF', 'saleOrder.new', { mac: true }],
  ['ctrl & =Digit1', 'nav.dashboard'],
  ['ctrl ü =BracketLeft', 'nav.back'],
  ['ctrl Enter', 'doc.finalize'],
  ['ctrl shift Enter', 'sale.addRow'],
  ['ctrl 2', 'nav.sales'],
  ['ctrl 2', null, { kind: 'web' }],
  ['alt 2', 'nav.sales', { kind: 'web' }],
  ['ctrl s', 'record.save', { kind: 'web', inInput: true }],
  ['ctrl e', 'record.edit'],
  ['ctrl e', null, { inInput: true }],
  ['/', null, { inInput: true }],
])('%s stands for %s %o', (keys, id, { kind = 'desktop', mac = false, inInput = false } = {}) => {
  expect(resolveShortcut(press(keys), ids, { kind, mac, inInput })).toBe(id);
});

test('no two commands have the same keys, in the app or in a browser', () => {
  expect(findShortcutClashes(shortcuts)).toEqual([]);
  const inBrowser = shortcuts.map((shortcut) => ({ ...shortcut, keys: effectiveKeys(shortcut, 'web').toLowerCase() }));
  expect(findShortcutClashes(inBrowser)).toEqual([]);
  const [first, second] = shortcuts as [(typeof shortcuts)[0], (typeof shortcuts)[0]];
  expect(findShortcutClashes([first, first, { ...second, keys: first.keys }])).toEqual([
    'duplicate shortcut id "shell.palette"',
    '"mod+k" is used by both "shell.palette" and "shell.shortcuts"',
  ]);
});

test("a product's shortcuts are added to the built-in ones, and replaced when others are registered", () => {
  const mine = { id: 'dorna.weigh', keys: 'mod+u', labelId: 'save' } as const;
  registerProductShortcuts([mine, { ...mine, id: 'sale.new' }]);
  expect(shortcutDef('dorna.weigh')).toEqual({ id: 'dorna.weigh', keys: 'mod+u', label: 'save', group: 'app' });
  expect(shortcutDef('sale.new').keys).toBe('F2');
  expect(mergeShortcuts([mine])).toHaveLength(shortcuts.length + 1);
  expect(mergeShortcuts([])).toBe(shortcuts);
  registerProductShortcuts([]);
  expect(() => shortcutDef('dorna.weigh')).toThrow('unknown shortcut id "dorna.weigh"');
});
