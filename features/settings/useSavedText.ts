import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { type SaveValue, useAskedValue } from './useAskedValue';

/** The text of a field that has no Save button. `commit` saves it, and so does the end of the field itself. */
export function useSavedText(stored: string, save: SaveValue<string>) {
  /** Null once it is handed over. A refused text comes back. */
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
  const end = useEffectEvent(() => {
    if (latest.current !== refused) commit();
  });
  useEffect(() => () => end(), []);

  return { type: change, commit, text: typed ?? shown, refused: typed !== null && typed === refused };
}
