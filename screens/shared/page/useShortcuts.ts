import { useRef } from 'react';
import type { ViewInstance } from 'react-native';

/** The actions of keyboard shortcuts, by the id of the shortcut. */
export type ShortcutActions = Readonly<Record<string, (() => void) | undefined>>;

/** The phone app has no keyboard shortcuts. */
export const useShortcuts = (_actions: ShortcutActions) => useRef<ViewInstance>(null);
