import { useLayoutEffect, useReducer, useRef } from 'react';
import { flushSync } from 'react-dom';

let pressed = false;
const waiting = new Set<() => void>();

function release() {
  if (!pressed) return;
  pressed = false;
  // The browser sends the click event right after the button is released. The new values are shown only after that
  // event, so that the clicked control is still in its place.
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
 * Returns a value that does not change while the mouse button is down. Pressing a button takes the focus from a field,
 * whose error may then appear and push the button away from the pointer: the click would be lost.
 */
export function useSteady<Value>(value: Value): Value {
  const shown = useRef(value);
  const [, show] = useReducer((count: number) => count + 1, 0);
  if (!pressed) shown.current = value;
  const isHeld = shown.current !== value;
  useLayoutEffect(() => {
    if (!isHeld) return;
    waiting.add(show);
    return () => void waiting.delete(show);
  }, [isHeld]);
  return shown.current;
}
