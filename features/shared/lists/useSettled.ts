import { useEffect, useState } from 'react';

/** Longer than the pause between two quickly typed keys, but shorter than a user takes to look at the result. */
const TYPING_PAUSE_MS = 150;

/**
 * Returns a value once it has stopped changing. For example, a search box shows each key at once, but only the final
 * text is looked up in the database.
 */
export function useSettled<Value>(value: Value, waitMs = TYPING_PAUSE_MS): Value {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), waitMs);
    return () => clearTimeout(timer);
  }, [value, waitMs]);
  return settled;
}
