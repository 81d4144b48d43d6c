import type { ReactNode } from 'react';
import { DOUBLE_TAP_MS, REACH } from './doubleTap';

/** Lies for a moment over the place that was pressed last, above all sheets. */
const cover = document.createElement('div');
cover.style.cssText = `position: fixed; width: ${2 * REACH}px; height: ${2 * REACH}px; z-index: 99999`;
// A press on it leaves the keyboard's focus where it is.
cover.addEventListener('mousedown', (event) => event.preventDefault());

let timer: ReturnType<typeof setTimeout> | undefined;

let last = { clientX: -REACH, clientY: -REACH };
const note = (event: PointerEvent) => {
  last = event;
};
addEventListener('pointerdown', note, true);

export function guardTap(): void {
  // It stays there: moved on by the next press, it would swallow that one too.
  cover.style.left = `${last.clientX - REACH}px`;
  cover.style.top = `${last.clientY - REACH}px`;
  document.body.append(cover);
  clearTimeout(timer);
  timer = setTimeout(() => cover.remove(), DOUBLE_TAP_MS);
}

export const TapGuard = ({ children }: { readonly children: ReactNode }) => children;
