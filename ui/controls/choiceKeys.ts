import type { KeyboardEvent } from 'react';

const neighbours = {
  ArrowRight: 'nextElementSibling',
  ArrowDown: 'nextElementSibling',
  ArrowLeft: 'previousElementSibling',
  ArrowUp: 'previousElementSibling',
} as const;

/**
 * Lets the keyboard operate check boxes and radio buttons: space toggles, and arrows move within the group. Browsers
 * only do this for native inputs.
 */
export function pressChoice(role: 'checkbox' | 'radio', event: KeyboardEvent<HTMLElement>) {
  const arrow = role === 'radio' && neighbours[event.key as keyof typeof neighbours];
  const target = arrow ? event.currentTarget[arrow] : event.key === ' ' ? event.currentTarget : null;
  if (!(target instanceof HTMLElement) || event.repeat) return;
  event.preventDefault();
  target.focus();
  target.click();
}
