import type { ReactNode } from 'react';
import { DOUBLE_TAP_MS, REACH } from './doubleTap';

/** Lies for a moment over the place that was pressed last, above all sheets. */
const cover = document.createElement('div');
cover.style.cssText = `position: fixed; width: ${2 * REACH}px; height: ${2 * REACH}px; z-index: 99999`;
// A press on it leaves the keyboard's focus where it is.
cover.addEventListener('mousedown', (event) => event.preventDefault());

let timer: ReturnType<typeof setTimeout> | undefined;

/** A finger that is still down by then holds the button, or scrolls. */
const SHORT_PRESS_MS = 300;

let last = { clientX: -REACH, clientY: -REACH, timeStamp: 0 };
let before = last;
let isDown = false;
const note = (event: PointerEvent) => {
  [before, last, isDown] = [last, event, true];
};
const lifted = () => {
  isDown = false;
};
addEventListener('pointerdown', note, true);
for (const end of ['pointerup', 'pointercancel', 'click']) addEventListener(end, lifted, true);

/** A press that has just begun elsewhere is no second half: covered before the finger is lifted, it would do nothing. */
function isAnother(): boolean {
  const away = Math.hypot(last.clientX - before.clientX, last.clientY - before.clientY);
  return isDown && performance.now() - last.timeStamp < SHORT_PRESS_MS && away >= REACH;
}

export function guardTap(): void {
  const { clientX, clientY } = isAnother() ? before : last;
  // It stays there: moved on by the next press, it would swallow that one too.
  cover.style.left = `${clientX - REACH}px`;
  cover.style.top = `${clientY - REACH}px`;
  document.body.append(cover);
  clearTimeout(timer);
  timer = setTimeout(() => cover.remove(), DOUBLE_TAP_MS);
}

export const TapGuard = ({ children }: { readonly children: ReactNode }) => children;
