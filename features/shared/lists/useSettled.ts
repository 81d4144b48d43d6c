import { useEffect, useState } from 'react';

/** Shorter than the pause before someone looks at the result, longer than that between two quick keys. */
const TYPING_PAUSE_MS = 150;

/** A value once it has stopped changing: the box shows every key at once, and the database hears of the last. */
export function useSettled<Value>(value: Value, waitMs = TYPING_PAUSE_MS): Value {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), waitMs);
    return () => clearTimeout(timer);
  }, [value, waitMs]);
  return settled;
}
