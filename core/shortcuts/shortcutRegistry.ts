import type { PlatformKind } from '../device/platform';
import type { PlainMessageId } from '../messages/useT';
import { type ShortcutDef, shortcuts } from './shortcuts';

/** A shortcut that an edition of the app adds to the built-in ones. */
export interface ProductShortcut {
  readonly id: string;
  readonly keys: string;
  readonly labelId: PlainMessageId;
}

/** A keyboard event, with the property names of the browser's `KeyboardEvent`. */
export interface KeyEvent {
  readonly key: string;
  /** The physical key, e.g. "KeyF", whatever character the keyboard's layout or Alt makes of it. */
  readonly code?: string;
  readonly metaKey: boolean;
  readonly ctrlKey: boolean;
  readonly altKey: boolean;
  readonly shiftKey: boolean;
}

const builtIn = new Map(shortcuts.map((shortcut) => [shortcut.id, shortcut]));
let registered = new Map<string, ShortcutDef>();

const fromProduct = ({ id, keys, labelId }: ProductShortcut): ShortcutDef => ({
  id,
  keys,
  label: labelId,
  group: 'app',
});

/** Replaces all shortcuts that were registered before. */
export function registerProductShortcuts(list: readonly ProductShortcut[]) {
  registered = new Map(list.map((shortcut) => [shortcut.id, fromProduct(shortcut)]));
}

export function mergeShortcuts(list: readonly ProductShortcut[]): readonly ShortcutDef[] {
  return list.length === 0 ? shortcuts : [...shortcuts, ...list.map(fromProduct)];
}

export function shortcutDef(id: string): ShortcutDef {
  const shortcut = builtIn.get(id) ?? registered.get(id);
  if (!shortcut) throw new Error(`unknown shortcut id "${id}"`);
  return shortcut;
}

export function effectiveKeys({ keys, browserKeys }: ShortcutDef, kind: PlatformKind): string {
  return kind === 'web' ? (browserKeys ?? keys) : keys;
}

const codeOfSign: Readonly<Record<string, string>> = { ',': 'Comma', '[': 'BracketLeft', ']': 'BracketRight' };

function codeOf(key: string): string | undefined {
  if (/^[a-z]$/.test(key)) return `Key${key.toUpperCase()}`;
  if (/^\d$/.test(key)) return `Digit${key}`;
  return codeOfSign[key];
}

export function matchesKeys(keys: string, event: KeyEvent, mac: boolean): boolean {
  const modifiers = keys.toLowerCase().split('+');
  const key = modifiers.pop() ?? '';
  const hasModifier = (name: string) => modifiers.includes(name);

  if (event.metaKey !== (hasModifier('meta') || (mac && hasModifier('mod')))) return false;
  if (event.ctrlKey !== (hasModifier('ctrl') || (!mac && hasModifier('mod')))) return false;
  if (event.altKey !== hasModifier('alt')) return false;
  // Ignores Shift for signs such as "[", because the keyboard's layout decides whether a sign needs Shift.
  const isSign = /^[^a-z\d]$/.test(key);
  if (!isSign && event.shiftKey !== hasModifier('shift')) return false;

  const code = codeOf(key);
  return event.key.toLowerCase() === key || (code !== undefined && event.code === code);
}

/** Returns the id of the first candidate whose keys were pressed. */
export function resolveShortcut(
  event: KeyEvent,
  candidates: readonly string[],
  { kind, mac, inInput }: { kind: PlatformKind; mac: boolean; inInput: boolean },
): string | null {
  const hit = candidates.find((id) => {
    const shortcut = shortcutDef(id);
    return (shortcut.inInputs || !inInput) && matchesKeys(effectiveKeys(shortcut, kind), event, mac);
  });
  return hit ?? null;
}

export function findShortcutClashes(list: readonly ShortcutDef[]): string[] {
  const ids = new Set<string>();
  const owners = new Map<string, string>();
  return list.flatMap(({ id, keys }) => {
    const owner = owners.get(keys) ?? id;
    const problems = [
      ids.has(id) && `duplicate shortcut id "${id}"`,
      owner !== id && `"${keys}" is used by both "${owner}" and "${id}"`,
    ];
    ids.add(id);
    owners.set(keys, owner);
    return problems.filter((problem) => problem !== false);
  });
}
