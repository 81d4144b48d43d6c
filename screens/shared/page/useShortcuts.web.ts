import { useEffect, useEffectEvent, useRef } from 'react';
import type { ViewInstance } from 'react-native';
import { matchesKeys, shortcutDef } from '@/core/shortcuts/shortcutRegistry';
import { useMacKeys } from '@/core/theme/accessors';
import type { ShortcutActions } from './useShortcuts';

/**
 * Whether a part of a page or sheet can be seen and no other sheet covers it. Pages below the current one stay in the
 * document, but have no height.
 */
function isOnTop(part: HTMLElement | null): boolean {
  const sheet = [...document.querySelectorAll('[aria-modal]')].at(-1);
  return part !== null && part.clientHeight > 0 && (!sheet || sheet.contains(part));
}

/**
 * Runs actions by keyboard shortcut. Attach the result as the `ref` of the view that the actions belong to, e.g. the
 * one around the save buttons: the shortcuts work only while no sheet covers that view.
 */
export function useShortcuts(actions: ShortcutActions) {
  const part = useRef<ViewInstance>(null);
  const mac = useMacKeys();
  const onKey = useEffectEvent((event: KeyboardEvent) => {
    const pressed = Object.keys(actions).find((id) => matchesKeys(shortcutDef(id).keys, event, mac));
    if (!pressed) return;
    // Otherwise the browser would use the keys itself, e.g. offer to save the page.
    event.preventDefault();
    if (!event.repeat && isOnTop(part.current as unknown as HTMLElement | null)) actions[pressed]?.();
  });
  useEffect(() => {
    const listen = (event: KeyboardEvent) => onKey(event);
    window.addEventListener('keydown', listen, true);
    return () => window.removeEventListener('keydown', listen, true);
  }, []);
  return part;
}
