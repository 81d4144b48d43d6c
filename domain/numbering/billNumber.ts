import { assertDeviceLetter, deviceLetter, letterIndex } from './deviceLetter';
import { Numbering } from './numbering';
import { assertCounter } from './numberingException';
import { docTypeCode, initials, maxPrefixLength, prefixSuggestions, validatePrefix } from './numberPrefix';
import { lostDeviceSkip, typedNumber } from './seriesCounter';

export interface BillNumberParts {
  /** Empty for a number of the shared series. */
  readonly letter: string;
  readonly n: number;
}

/** "INV12": the series that the server hands out, or that a company's only billing device takes from offline. */
function formatShared(prefix: string, n: number): string {
  validatePrefix(prefix);
  assertCounter(n, 1);
  const number = `${prefix}${n}`;
  Numbering.validate(number);
  return number;
}

/** "INVB-7": the letter keeps two devices that bill offline from giving out the same number. */
function formatOffline(prefix: string, letter: string, n: number): string {
  validatePrefix(prefix);
  assertDeviceLetter(letter);
  assertCounter(n, 1);
  const number = `${prefix}${letter}-${n}`;
  Numbering.validate(number);
  return number;
}

function parse(number: string, prefix: string): BillNumberParts | null {
  if (!number.startsWith(prefix)) return null;
  const parts = /^(?:([A-Z]+)-)?([1-9]\d*)$/.exec(number.slice(prefix.length));
  return parts && { letter: parts[1] ?? '', n: Number(parts[2]) };
}

export const BillNumbers = {
  maxPrefixLength,
  validatePrefix,
  formatShared,
  formatOffline,
  parse,
  deviceLetter,
  letterIndex,
  docTypeCode,
  initials,
  prefixSuggestions,
  typedNumber,
  lostDeviceSkip,
} as const;
