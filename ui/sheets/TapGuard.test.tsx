import { expect, test } from 'vitest';
import { REACH } from './doubleTap';
import { guardTap } from './TapGuard';

const put = (type: string, clientX: number) =>
  document.body.dispatchEvent(new PointerEvent(type, { clientX, clientY: 100, bubbles: true }));

/** Calls `guardTap`, and returns the x position of the middle of the cover that it places. */
function covered(): number {
  guardTap();
  return Number.parseFloat((document.body.lastElementChild as HTMLElement).style.left) + REACH;
}

test('a page that opens late still blocks the second tap of a double tap, but not a tap elsewhere', () => {
  put('pointerdown', 100);
  put('click', 100);
  expect(covered()).toBe(100);
  put('pointerdown', 105);
  expect(covered()).toBe(105);
  put('click', 105);
  put('pointerdown', 300);
  expect(covered()).toBe(105);
  put('click', 300);
  expect(covered()).toBe(300);
});
