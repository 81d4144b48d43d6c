import type { KeyboardEvent } from 'react';

const neighbours = {
  ArrowRight: 'nextElementSibling',
  ArrowDown: 'nextElementSibling',
  ArrowLeft: 'previousElementSibling',
  ArrowUp: 'previousElementSibling',
} as const;

/** A browser leaves the keys of ticks and choices to the page: the space bar, and the arrows within a choice. */
export function pressChoice(role: 'checkbox' | 'radio', event: KeyboardEvent<HTMLElement>) {
  const arrow = role === 'radio' && neighbours[event.key as keyof typeof neighbours];
  const target = arrow ? event.currentTarget[arrow] : event.key === ' ' ? event.currentTarget : null;
  if (!(target instanceof HTMLElement) || event.repeat) return;
  event.preventDefault();
  target.focus();
  target.click();
}
