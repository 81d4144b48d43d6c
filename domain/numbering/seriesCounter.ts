import { assertCounter } from './numberingException';

/** Counters from `from` to `to`, both included. */
export interface NumberRange {
  readonly from: number;
  readonly to: number;
}

export type TypedNumberResult =
  | { readonly kind: 'duplicate' }
  | { readonly kind: 'gap'; readonly from: number; readonly to: number; readonly next: number }
  | { readonly kind: 'ok'; readonly next: number };

/** What becomes of a series when a user types a counter instead of taking the next one. */
export function typedNumber(typed: number, next: number, used: readonly number[]): TypedNumberResult {
  assertCounter(typed, 1);
  assertCounter(next, 1);
  if (used.includes(typed)) return { kind: 'duplicate' };
  if (typed > next) return { kind: 'gap', from: next, to: typed - 1, next: typed + 1 };
  return { kind: 'ok', next: Math.max(next, typed + 1) };
}

/** Leaves out the numbers that a lost device may have given to bills nobody else has seen. */
export function lostDeviceSkip(next: number, count: number): { next: number; range: NumberRange | null } {
  assertCounter(next, 1);
  assertCounter(count, 0);
  return { next: next + count, range: count === 0 ? null : { from: next, to: next + count - 1 } };
}
