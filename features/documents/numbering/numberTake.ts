import { ApiError } from '@/core/api/errors';
import type { BillNumberResult } from '@/core/api/numbering';
import { toUserError } from '@/core/api/userError';
import type { MessageId, Values } from '@/core/messages/useT';
import type { NumberIssue, NumberPreview } from '@/data/finalizer/records';

/** The numbers that a typed one would leave unused. */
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

/** What came of asking for a number. `handover` is the letter of the series that this device was sent to. */
export type NumberTake =
  | { readonly kind: 'issue'; readonly issue: NumberIssue; readonly handover: string | null }
  /** A stored record stays with the number that it has. */
  | { readonly kind: 'keep' }
  | ({ readonly kind: 'gap' } & NumberGap)
  | NumberRefusal;

/** Tells above a form by which rule it will be numbered. */
export interface NumberNotice {
  readonly tone: 'info' | 'warning' | 'negative';
  readonly message: MessageId;
  readonly values: Values;
  /** More time without a network can be allowed in the settings of the devices. */
  readonly extendable?: boolean;
}

/** All that decides whether a device may number a bill by itself. */
export interface OfflineFacts {
  /** For how long after the last sync; 0 for not at all. */
  readonly hours: number;
  readonly lastSyncedAt: Date | null;
  readonly now: Date;
  readonly preview: NumberPreview | null;
}

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;

/** A clock that the network puts right goes back by no more than this. */
const CLOCK_SLACK_MS = 5 * MINUTE_MS;

/** Rounded down: nobody may count on time that is not there. */
function timeLeft(ms: number) {
  if (ms >= 2 * DAY_MS) return { left: Math.floor(ms / DAY_MS), unit: 'days' };
  if (ms >= 2 * HOUR_MS) return { left: Math.floor(ms / HOUR_MS), unit: 'hours' };
  return { left: Math.floor(ms / MINUTE_MS), unit: 'minutes' };
}

export function offlineNotice({ hours, lastSyncedAt, now, preview }: OfflineFacts): NumberNotice | null {
  const negative = (message: MessageId, values: Values = {}): NumberNotice => ({ tone: 'negative', message, values });
  if (hours <= 0) return { ...negative('num_err_offlineOff'), extendable: true };
  const sinceMs = lastSyncedAt ? now.getTime() - lastSyncedAt.getTime() : Number.POSITIVE_INFINITY;
  // A clock that was set back must not buy more time.
  if (sinceMs < -CLOCK_SLACK_MS) return negative('num_err_clockBehind');
  if (!(sinceMs <= hours * HOUR_MS)) return { ...negative('num_err_offlineOver', { hours }), extendable: true };
  if (!preview) return null;
  const left = timeLeft(hours * HOUR_MS - Math.max(sinceMs, 0));
  const { offline: number, letter } = preview;
  switch (preview.offlineMode) {
    case 'removed':
      return negative('num_err_deviceRemoved');
    case 'none':
      return negative('num_err_noSeries');
    case 'sole':
      return { tone: 'warning', message: 'num_offlineSole', values: { number, ...left }, extendable: true };
    case 'letter':
      return { tone: 'warning', message: 'num_offlineLetter', values: { number, letter, ...left }, extendable: true };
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

/** Null for an answer that this version of the app does not know: it is as good as none. */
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

/** Null unless the service itself said no: one that is down or overrun must not stop the shop. */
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
