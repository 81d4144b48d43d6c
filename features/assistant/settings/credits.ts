import type { AiUsage } from '@/core/api/assistant';
import { NetworkError } from '@/core/api/errors';
import { Decimal, fixedString, toDecimal } from '@/domain/money/decimal';

/** 10 credits: one credit is 100,000 units. If a company has fewer units, its credits are shown as low. */
export const LOW_CREDIT_UNITS = 1_000_000;

/** Why data from the service cannot be shown. */
export type Unanswered = 'loading' | 'offline' | 'unavailable';

export type CreditsView =
  | { readonly status: Unanswered }
  | { readonly status: 'ready'; readonly left: string; readonly monthUsed: string; readonly low: boolean };

const isNetworkError = (error: unknown): boolean => error instanceof NetworkError;

export const unanswered = (error: unknown, isOffline = isNetworkError): Unanswered =>
  !error ? 'loading' : isOffline(error) ? 'offline' : 'unavailable';

export function creditsText(credits: string | number, direction: 'down' | 'up' = 'down'): string {
  const rounding = direction === 'up' ? Decimal.ROUND_UP : Decimal.ROUND_DOWN;
  return fixedString(toDecimal(String(credits)).toDecimalPlaces(2, rounding), 2);
}

/**
 * Rounds the remaining credits down and the used credits up, so that the user never sees more remaining credits than
 * there are.
 */
export function creditsView(
  usage: AiUsage | null | undefined,
  error: unknown,
  offline = false,
  isOffline: (error: unknown) => boolean = isNetworkError,
): CreditsView {
  if (!usage) return { status: offline ? 'offline' : unanswered(error, isOffline) };
  return {
    status: 'ready',
    left: creditsText(usage.creditsLeft),
    monthUsed: creditsText(usage.monthUsed, 'up'),
    low: usage.creditsLeftUnits < LOW_CREDIT_UNITS,
  };
}
