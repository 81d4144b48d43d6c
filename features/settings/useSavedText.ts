import { useEffect, useRef, useState } from 'react';
import type { SaveValue } from './useAskedValue';

interface Typed {
  readonly text: string;
  readonly state: 'typing' | 'sent' | 'refused';
}

/** The text of a field that has no Save button. `commit` saves it, and so does the end of the field itself. */
export function useSavedText(stored: string, save: SaveValue<string>) {
  const [typed, setTyped] = useState<Typed | null>(null);
  const [seen, setSeen] = useState(stored);
  if (seen !== stored) {
    setSeen(stored);
    if (typed?.state !== 'typing') setTyped(null);
  }
  const latest = useRef({ typed, stored, save });
  latest.current = { typed, stored, save };
  /** Handed over, and not yet read back. */
  const sent = useRef<{ text: string; over: string } | null>(null);
  if (sent.current && sent.current.over !== stored) sent.current = null;

  const [actions] = useState(() => {
    function change(next: Typed | null) {
      latest.current.typed = next;
      setTyped(next);
    }
    function commit() {
      const { typed, stored, save } = latest.current;
      if (!typed || typed.state === 'sent') return;
      const text = typed.text.trim();
      if (text === (sent.current?.text ?? stored)) return change(sent.current && { text, state: 'sent' });
      const mine: Typed = { text: typed.text, state: 'sent' };
      sent.current = { text, over: stored };
      change(mine);
      void save(typed.text).then((saved) => {
        if (!saved) sent.current = null;
        if (!saved && latest.current.typed === mine) change({ ...mine, state: 'refused' });
      });
    }
    return { type: (text: string) => change({ text, state: 'typing' }), commit };
  });

  useEffect(
    () => () => {
      if (latest.current.typed?.state === 'typing') actions.commit();
    },
    [actions],
  );

  return { ...actions, text: typed?.text ?? stored, refused: typed?.state === 'refused' };
}
