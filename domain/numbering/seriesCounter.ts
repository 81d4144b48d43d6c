import { assertCounter } from './numberingException';

/** A range of counters, including both ends. */
export interface NumberRange {
  readonly from: number;
  readonly to: number;
}

export type TypedNumberResult =
  | { readonly kind: 'duplicate' }
  | { readonly kind: 'gap'; readonly from: number; readonly to: number; readonly next: number }
  | { readonly kind: 'ok'; readonly next: number };

/**
 * Checks a counter that the user typed instead of taking the next one of the series. `next` in the result is the new
 * next counter of the series.
 */
export function typedNumber(typed: number, next: number, used: readonly number[]): TypedNumberResult {
  assertCounter(typed, 1);
  assertCounter(next, 1);
  if (used.includes(typed)) return { kind: 'duplicate' };
  if (typed > next) return { kind: 'gap', from: next, to: typed - 1, next: typed + 1 };
  return { kind: 'ok', next: Math.max(next, typed + 1) };
}

/** Skips numbers that a lost device may have used on bills that it never uploaded. */
export function lostDeviceSkip(next: number, count: number): { next: number; range: NumberRange | null } {
  assertCounter(next, 1);
  assertCounter(count, 0);
  return { next: next + count, range: count === 0 ? null : { from: next, to: next + count - 1 } };
}
