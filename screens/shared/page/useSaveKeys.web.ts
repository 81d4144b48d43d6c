import { useEffect, useEffectEvent, useRef } from 'react';
import type { ViewInstance } from 'react-native';
import { matchesKeys, shortcutDef } from '@/core/shortcuts/shortcutRegistry';
import { useMacKeys } from '@/core/theme/accessors';
import type { SaveKeys } from './useSaveKeys';

/**
 * Whether the form can be seen and no sheet covers it. Forms below the current screen stay in the page, but have no
 * height.
 */
function isOnTop(buttons: HTMLElement): boolean {
  const sheet = [...document.querySelectorAll('[aria-modal]')].at(-1);
  return buttons.clientHeight > 0 && (!sheet || sheet.contains(buttons));
}

/** Saves a form by keyboard shortcut. Attach the result as the `ref` of the view around its save buttons. */
export function useSaveKeys(keys: SaveKeys) {
  const buttons = useRef<ViewInstance>(null);
  const mac = useMacKeys();
  const onKey = useEffectEvent((event: KeyboardEvent) => {
    const pressed = (id: string) => matchesKeys(shortcutDef(id).keys, event, mac);
    const run = pressed('record.save') ? keys.save : pressed('record.saveAndNew') && keys.saveAndNew;
    if (!run) return;
    // Otherwise the browser would offer to save the page.
    event.preventDefault();
    if (!event.repeat && isOnTop(buttons.current as unknown as HTMLElement)) run();
  });
  useEffect(() => {
    const listen = (event: KeyboardEvent) => onKey(event);
    window.addEventListener('keydown', listen, true);
    return () => window.removeEventListener('keydown', listen, true);
  }, []);
  return buttons;
}
