import { useRef, useState } from 'react';

/** Saves a value, and returns whether that succeeded. Never throws. */
export type SaveValue<Value> = (value: Value) => Promise<boolean>;

interface Asked<Value> {
  readonly value: Value;
  /** The value that the database query returned when the save ended. Absent while saving. */
  readonly savedOver?: { readonly stored: Value };
}

/** Shows a new value at once, while it is being saved and until the database query returns it. */
export function useAskedValue<Value>(stored: Value, save: SaveValue<Value>) {
  const [pending, setPending] = useState<Asked<Value> | null>(null);
  // The stored value is shown again once the query has returned the saved value or a newer one.
  if (pending?.savedOver && (stored === pending.value || stored !== pending.savedOver.stored)) setPending(null);
  const shown = pending ? pending.value : stored;
  const latest = useRef({ stored, shown });
  latest.current = { stored, shown };

  function ask(value: Value) {
    const change = { value };
    latest.current.shown = value;
    setPending(change);
    void save(value).then((saved) => {
      const finished = saved ? { value, savedOver: { stored: latest.current.stored } } : null;
      setPending((last) => (last === change ? finished : last));
    });
  }

  /** `lastAsked` also has a value that was chosen since the last render, e.g. by a quick second tap. */
  return { shown, ask, lastAsked: () => latest.current.shown };
}
