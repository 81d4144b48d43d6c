import { fiscalYear } from './fiscalYear';
import { assertCounter, NumberingError, NumberingException } from './numberingException';

export interface NumberTemplate {
  /**
   * Text with the placeholders "{prefix}", "{fy}", "{device}" and "{n}" for the counter. "{n:4}" pads the counter with
   * zeros to 4 digits.
   */
  readonly template: string;
  readonly prefix: string;
  readonly fy: string;
  readonly device?: string;
}

export interface SeriesRef {
  readonly firmId: string;
  /** A document type. For a series of payment numbers, "payment_in" or "payment_out". */
  readonly docType: string;
  readonly fy: string;
  /** Empty for the series that the company's devices share. */
  readonly deviceId: string;
  /** Counter of the next document. */
  readonly nextNumber: number;
}

export interface FirmMoveInput {
  /** Whether other records refer to the document, e.g. a payment. */
  readonly linked: boolean;
  readonly to: NumberTemplate;
  readonly toNext: number;
  readonly movedNumber: string;
  readonly from: SeriesRef;
  readonly deviceId: string;
}

export type FirmMoveResult =
  | { readonly ok: false; readonly reason: 'firm_mismatch' }
  | {
      readonly ok: true;
      readonly number: string;
      readonly toNext: number;
      readonly fromNext: number;
      readonly stepBack: boolean;
    };

/** GST law allows at most 16 characters in an invoice number. */
const maxLength = 16;

function validate(number: string): void {
  if (!/^[A-Za-z0-9/-]+$/.test(number)) throw new NumberingException(NumberingError.invalidChars);
  if (number.length > maxLength) throw new NumberingException(NumberingError.tooLong);
}

const templateToken = /\{(?:prefix|fy|device|n(?::(\d+))?)\}/g;

function format(spec: NumberTemplate, counter: number): string {
  assertCounter(counter, 1);
  const { template, prefix, fy, device = '' } = spec;
  if (template.search(templateToken) < 0 || !template.includes('{n')) {
    throw new NumberingException(NumberingError.badTemplate);
  }
  const expanded = template.replace(templateToken, (token, width?: string) => {
    if (token === '{prefix}') return prefix;
    if (token === '{fy}') return fy;
    if (token === '{device}') return device;
    // The width is limited, since a huge one could exhaust the memory. `validate` then refuses a number that is too
    // long.
    return String(counter).padStart(Math.min(Number(width ?? 0), maxLength + 1), '0');
  });
  const number = device === '' ? expanded.replaceAll('/-', '/') : expanded;
  validate(number);
  return number;
}

/** The counter that a number ends in: 12 for "INV24-25/0012". */
function trailingNumber(text: string): number | null {
  const digits = /\d+$/.exec(text);
  return digits ? Number(digits[0]) : null;
}

function seriesMismatch(a: SeriesRef, b: SeriesRef): boolean {
  return a.firmId !== b.firmId || a.docType !== b.docType || a.fy !== b.fy;
}

/** The series that a device takes its numbers from: its own, else the shared one. */
function seriesFor(series: readonly SeriesRef[], key: SeriesRef): SeriesRef | null {
  const candidates = series.filter((one) => !seriesMismatch(one, key));
  const own = candidates.find((one) => one.deviceId !== '' && one.deviceId === key.deviceId);
  return own ?? candidates.find((one) => one.deviceId === '') ?? null;
}

/**
 * Whether the counter of a series can go back by one after a document has left the series. The document must have had
 * the last number.
 */
function stepBack(movedNumber: string, from: Pick<SeriesRef, 'deviceId' | 'nextNumber'>, deviceId: string): boolean {
  const isOwnOrShared = from.deviceId === '' || from.deviceId === deviceId;
  return isOwnOrShared && trailingNumber(movedNumber) === from.nextNumber - 1;
}

function firmMove(move: FirmMoveInput): FirmMoveResult {
  if (move.linked) return { ok: false, reason: 'firm_mismatch' };
  const number = format(move.to, move.toNext);
  const stepsBack = stepBack(move.movedNumber, move.from, move.deviceId);
  const fromNext = stepsBack ? move.from.nextNumber - 1 : move.from.nextNumber;
  return { ok: true, number, toNext: move.toNext + 1, fromNext, stepBack: stepsBack };
}

/** Rules for all document numbers, whichever series they come from. */
export const Numbering = {
  maxLength,
  validate,
  format,
  fiscalYear,
  trailingNumber,
  seriesFor,
  seriesMismatch,
  stepBack,
  firmMove,
} as const;
