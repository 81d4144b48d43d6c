import { assertDeviceLetter, deviceLetter, letterIndex } from './deviceLetter';
import { Numbering } from './numbering';
import { assertCounter } from './numberingException';
import { docTypeCode, initials, maxPrefixLength, prefixSuggestions, validatePrefix } from './numberPrefix';
import { lostDeviceSkip, typedNumber } from './seriesCounter';

export interface BillNumberParts {
  /** Letter of the device that took the number offline. Empty for a number of the shared series. */
  readonly letter: string;
  readonly n: number;
}

/**
 * Formats a number of the shared series, such as "INV12". The server hands out these numbers. A company's only billing
 * device also takes them while offline.
 */
function formatShared(prefix: string, n: number): string {
  validatePrefix(prefix);
  assertCounter(n, 1);
  const number = `${prefix}${n}`;
  Numbering.validate(number);
  return number;
}

/**
 * Formats a number that was taken offline, such as "INVB-7". The device's letter keeps two offline devices from using
 * the same number.
 */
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
