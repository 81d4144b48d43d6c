import { useLayoutEffect, useReducer, useRef } from 'react';
import { flushSync } from 'react-dom';

let pressed = false;
const waiting = new Set<() => void>();

function release() {
  if (!pressed) return;
  pressed = false;
  // The click follows the release at once, and has to find its control where it was.
  setTimeout(() =>
    flushSync(() => {
      for (const show of waiting) show();
    }),
  );
}

function press({ button }: MouseEvent) {
  pressed = button === 0;
}

addEventListener('mousedown', press, true);
for (const end of ['mouseup', 'dragend', 'keydown']) addEventListener(end, release, true);

/**
 * A value that does not change while the mouse button is down. Pressing a control leaves the field before it, whose error
 * would push the control from under the pointer: the click would be lost.
 */
export function useSteady<Value>(value: Value): Value {
  const shown = useRef(value);
  const [, show] = useReducer((count: number) => count + 1, 0);
  if (!pressed) shown.current = value;
  const held = shown.current !== value;
  useLayoutEffect(() => {
    if (!held) return;
    waiting.add(show);
    return () => void waiting.delete(show);
  }, [held]);
  return shown.current;
}
