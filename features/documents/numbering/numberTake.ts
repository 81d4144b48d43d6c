import { ApiError } from '@/core/api/errors';
import type { BillNumberResult } from '@/core/api/numbering';
import { toUserError } from '@/core/api/userError';
import type { MessageId, Values } from '@/core/messages/useT';
import type { NumberIssue, NumberPreview } from '@/data/finalizer/records';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';

/** The numbers that a typed number would skip, e.g. 44 to 49 when 50 is typed after 43. */
export interface NumberGap {
  readonly from: number;
  readonly to: number;
}

export interface NumberRefusal {
  readonly kind: 'refuse';
  readonly message: MessageId;
  readonly detail?: string;
  readonly values?: Values;
}

/**
 * The answer to a request for a number. `handover` is this device's letter if the service has told the device to use
 * that letter in its numbers. Otherwise it is null.
 */
export type NumberTake =
  | { readonly kind: 'issue'; readonly issue: NumberIssue; readonly handover: string | null }
  /** A stored record keeps the number that it has. */
  | { readonly kind: 'keep' }
  | ({ readonly kind: 'gap' } & NumberGap)
  | NumberRefusal;

/** A notice above a form about the number that the record will get, e.g. while this device is offline. */
export interface NumberNotice {
  readonly tone: 'info' | 'warning' | 'negative';
  readonly message: MessageId;
  readonly values: Values;
  /** Whether to offer the settings beside the notice, because they can allow more time offline. */
  readonly extendable?: boolean;
}

/** Everything that decides whether a device may number a record without asking the service. */
export interface OfflineFacts {
  /** Hours after the last sync in which the device may number offline. 0 means never. */
  readonly hours: number;
  readonly lastSyncedAt: Date | null;
  readonly now: Date;
  readonly preview: NumberPreview | null;
  /** Whether the user may change the settings, and so allow more hours offline. */
  readonly maySet: boolean;
}

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;

/** The last sync may lie this far in the future: the network may have set the device's clock back a little since. */
const CLOCK_SLACK_MS = 5 * MINUTE_MS;

/** The most hours that the settings can allow offline. */
const HOURS_MOST = SettingsRegistry.lookup('numbering.offline_hours')?.max ?? 0;

/** Rounds down, so that the notice never promises more time than there is. */
function timeLeft(ms: number) {
  if (ms >= 2 * DAY_MS) return { left: Math.floor(ms / DAY_MS), unit: 'days' };
  if (ms >= 2 * HOUR_MS) return { left: Math.floor(ms / HOUR_MS), unit: 'hours' };
  return { left: Math.floor(ms / MINUTE_MS), unit: 'minutes' };
}

export function offlineNotice({ hours, lastSyncedAt, now, preview, maySet }: OfflineFacts): NumberNotice | null {
  const negative = (message: MessageId, values: Values = {}): NumberNotice => ({ tone: 'negative', message, values });
  const sinceMs = lastSyncedAt ? now.getTime() - lastSyncedAt.getTime() : Number.POSITIVE_INFINITY;
  // Whether the user can go on billing offline by allowing more hours in the settings.
  const extendable = maySet && sinceMs <= HOURS_MOST * HOUR_MS;
  if (hours <= 0) return { ...negative(extendable ? 'num_err_offlineOffAllow' : 'num_err_offlineOff'), extendable };
  // Refuses offline numbers if the clock was set back, since that would extend the time offline.
  if (sinceMs < -CLOCK_SLACK_MS) return negative('num_err_clockBehind');
  if (!(sinceMs <= hours * HOUR_MS))
    return { ...negative(extendable ? 'num_err_offlineOverAllow' : 'num_err_offlineOver', { hours }), extendable };
  if (!preview) return null;
  const remaining = timeLeft(hours * HOUR_MS - Math.max(sinceMs, 0));
  const { offline: number, letter } = preview;
  switch (preview.offlineMode) {
    case 'removed':
      return negative('num_err_deviceRemoved');
    case 'none':
      return negative('num_err_noSeries');
    case 'sole':
      return { tone: 'warning', message: 'num_offlineSole', values: { number, ...remaining }, extendable };
    case 'letter':
      return {
        tone: 'warning',
        message: 'num_offlineLetter',
        values: { number, letter, ...remaining },
        extendable,
      };
  }
}

export function offlineRefusal(facts: OfflineFacts): NumberRefusal | null {
  const notice = offlineNotice(facts);
  return notice?.tone === 'negative' ? { kind: 'refuse', message: notice.message, values: notice.values } : null;
}

export function offlinePath(facts: OfflineFacts): NumberTake {
  const issue = { kind: 'offline', prefix: facts.preview?.prefix ?? '' } as const;
  return offlineRefusal(facts) ?? { kind: 'issue', issue, handover: null };
}

/**
 * Reads the service's answer to a request for a number. Null if this version of the app does not know the answer: it
 * then counts as no answer.
 */
export function fromHandOut(answer: BillNumberResult, prefix: string): NumberTake | null {
  const { seriesId, n, number, letter } = answer;
  switch (answer.result) {
    case 'issued':
      if (!seriesId || n === null || !number) {
        return { kind: 'refuse', message: 'num_err_handOut', detail: 'incomplete answer' };
      }
      return { kind: 'issue', issue: { kind: 'issued', seriesId, n, number }, handover: null };
    case 'duplicate':
      return { kind: 'refuse', message: 'num_err_duplicate' };
    case 'gap':
      return { kind: 'gap', from: answer.gapFrom ?? 0, to: answer.gapTo ?? 0 };
    case 'offline_series':
      return { kind: 'issue', issue: { kind: 'letter', letter, prefix }, handover: letter };
    default:
      return null;
  }
}

/**
 * Reads a failed request for a number. Gives a refusal only if the service has refused the request. If the service is
 * down or overloaded, the result is null, so that the shop can go on billing.
 */
export function fromFailedHandOut(error: unknown): NumberRefusal | null {
  if (!(error instanceof ApiError) || error.status >= 500 || error.status === 408 || error.status === 429) return null;
  const message = error.code === 'DEVICE_REMOVED' ? 'num_err_deviceRemoved' : 'num_err_handOut';
  return { kind: 'refuse', message, detail: toUserError(error).detail ?? undefined };
}

export function parseTyped(text: string | null): { ok: true; n: number | null } | { ok: false } {
  const digits = text?.trim() ?? '';
  if (digits === '') return { ok: true, n: null };
  return /^[1-9]\d{0,8}$/.test(digits) ? { ok: true, n: Number(digits) } : { ok: false };
}
