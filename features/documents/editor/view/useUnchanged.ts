import { replaceEqualDeep } from '@tanstack/react-query';
import { useRef } from 'react';

/** A record that is built in every drawing, with each part that says the same as last time being last time's. */
export function useUnchanged<Value>(value: Value): Value {
  const last = useRef(value);
  last.current = replaceEqualDeep(last.current, value);
  return last.current;
}
