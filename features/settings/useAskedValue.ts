import { useRef, useState } from 'react';

/** Gives whether the value is stored now. It never fails. */
export type SaveValue<Value> = (value: Value) => Promise<boolean>;

interface Asked<Value> {
  readonly value: Value;
  /** What was read as stored when its save ended; absent until then. */
  readonly savedOver?: { readonly stored: Value };
}

/** A stored value as its control shows it: what was last asked for stands in until the database has answered. */
export function useAskedValue<Value>(stored: Value, save: SaveValue<Value>) {
  const [asked, setAsked] = useState<Asked<Value> | null>(null);
  // Whatever is read after the save is the truth, also when another device has had the last word.
  if (asked?.savedOver && (stored === asked.value || stored !== asked.savedOver.stored)) setAsked(null);
  const shown = asked ? asked.value : stored;
  const latest = useRef({ stored, shown });
  latest.current = { stored, shown };

  function ask(value: Value) {
    const mine = { value };
    latest.current.shown = value;
    setAsked(mine);
    void save(value).then((saved) => {
      const ended = saved ? { value, savedOver: { stored: latest.current.stored } } : null;
      setAsked((last) => (last === mine ? ended : last));
    });
  }

  /** `lastAsked` is for a second press that comes before the first is drawn. */
  return { shown, ask, lastAsked: () => latest.current.shown };
}
