import { usePlatform, usePrefs } from '../app/accessors';
import { boundShortcuts } from '../shortcuts/boundShortcuts';
import { effectiveKeys } from '../shortcuts/shortcutRegistry';
import { shortcuts } from '../shortcuts/shortcuts';
import { useMacKeys } from '../theme/accessors';

const groupOrder = ['navigation', 'records', 'documents', 'app'] as const;

/** The keys of a shortcut as texts, e.g. "Ctrl" and "K". */
export const keyCaps = (keys: string, mac: boolean): string[] =>
  keys
    .split('+')
    .map((key) => (key === 'mod' ? (mac ? '⌘' : 'Ctrl') : key.replace(/^./, (first) => first.toUpperCase())));

export function useKeyboardSettings() {
  const { kind } = usePlatform();
  const groups = groupOrder.map((group) => ({
    group,
    label: `sc_group_${group}` as const,
    items: shortcuts
      .filter((shortcut) => shortcut.group === group)
      .map((shortcut) => ({ id: shortcut.id, label: shortcut.label, keys: effectiveKeys(shortcut, kind) })),
  }));
  return {
    groups,
    /** Only the shortcuts that work on this platform. */
    workingGroups: groups
      .map((group) => ({ ...group, items: group.items.filter(({ id }) => boundShortcuts(kind).includes(id)) }))
      .filter(({ items }) => items.length > 0),
    mac: useMacKeys(),
    showShortcuts: usePrefs((prefs) => prefs.showShortcuts),
    setShowShortcuts: usePrefs((prefs) => prefs.setShowShortcuts),
    browserNote: kind === 'web' ? ('sc_browserNote' as const) : null,
  };
}
