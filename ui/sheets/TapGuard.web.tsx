import type { ReactNode } from 'react';
import { DOUBLE_TAP_MS, REACH } from './doubleTap';

/** An invisible element that covers the place of the last tap for a moment, above all sheets. */
const cover = document.createElement('div');
cover.style.cssText = `position: fixed; width: ${2 * REACH}px; height: ${2 * REACH}px; z-index: 99999`;
// Keeps the focus in the current field when the cover is tapped.
cover.addEventListener('mousedown', (event) => event.preventDefault());

let timer: ReturnType<typeof setTimeout> | undefined;

/** Longest press that still counts as a tap. */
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

/**
 * True while the user is tapping at another place than the last time. `guardTap` then puts the cover at the place of
 * that earlier tap: under the finger, it would block the new tap.
 */
function isAnother(): boolean {
  const away = Math.hypot(last.clientX - before.clientX, last.clientY - before.clientY);
  return isDown && performance.now() - last.timeStamp < SHORT_PRESS_MS && away >= REACH;
}

export function guardTap(): void {
  const { clientX, clientY } = isAnother() ? before : last;
  // The cover stays at this place. If it moved with later taps, it would block them, too.
  cover.style.left = `${clientX - REACH}px`;
  cover.style.top = `${clientY - REACH}px`;
  document.body.append(cover);
  clearTimeout(timer);
  timer = setTimeout(() => cover.remove(), DOUBLE_TAP_MS);
}

export const TapGuard = ({ children }: { readonly children: ReactNode }) => children;
