import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { type SaveValue, useAskedValue } from './useAskedValue';

/** Text of an input without a "Save" button. It is saved by `commit`, and when the input is unmounted. */
export function useSavedText(stored: string, save: SaveValue<string>) {
  /** Text that the user has typed and that is not being saved yet. Null if there is none. */
  const [typed, setTyped] = useState<string | null>(null);
  const [refused, setRefused] = useState<string | null>(null);
  const latest = useRef(typed);
  const { shown, ask, lastAsked } = useAskedValue(stored, async (text) => {
    const saved = await save(text);
    if (!saved && latest.current === null) {
      change(text);
      setRefused(text);
    }
    return saved;
  });

  function change(text: string | null) {
    latest.current = text;
    setTyped(text);
  }
  function commit() {
    const text = latest.current?.trim();
    if (text === undefined) return;
    change(null);
    if (text !== lastAsked()) ask(text);
  }
  const saveOnUnmount = useEffectEvent(() => {
    if (latest.current !== refused) commit();
  });
  useEffect(() => () => saveOnUnmount(), []);

  return { type: change, commit, text: typed ?? shown, refused: typed !== null && typed === refused };
}
