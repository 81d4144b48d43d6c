import { DocTypeSpecs } from '../documents/documentTypes';
import { NumberingError, NumberingException } from './numberingException';

export interface PrefixSuggestion {
  readonly value: string;
  readonly kind: 'most_used' | 'fy' | 'fy_short' | 'code' | 'initials';
}

/** Half of the longest document number. The other half is left for the counter and a device letter. */
export const maxPrefixLength = 8;

function prefixError(prefix: string): NumberingError | null {
  if (!/^[A-Za-z0-9/-]*$/.test(prefix)) return NumberingError.invalidChars;
  return prefix.length > maxPrefixLength ? NumberingError.tooLong : null;
}

export function validatePrefix(prefix: string): void {
  const error = prefixError(prefix);
  if (error) throw new NumberingException(error);
}

const paymentCodes: ReadonlyMap<string, string> = new Map([
  ['payment_in', 'PI'],
  ['payment_out', 'PAY'],
]);

/** Short code of a document type or payment kind. Empty for an expense, which the app does not number. */
export const docTypeCode = (docType: string): string =>
  DocTypeSpecs.find(docType)?.numberCode ?? paymentCodes.get(docType) ?? '';

/**
 * Initials of a firm's name, such as "ASM" for "Apex Stationery Mart". They are cut so that a hyphen still fits into
 * the prefix.
 */
export function initials(name: string): string {
  const words = name.split(/[^A-Za-z0-9]+/);
  const letters = words.map((word) => word.charAt(0).toUpperCase()).join('');
  return letters.slice(0, maxPrefixLength - 1);
}

/** The most frequent prefix, or the first of several equally frequent ones. Empty prefixes do not count. */
function mostUsed(prefixes: readonly string[]): string {
  const counts = new Map<string, number>();
  for (const prefix of prefixes) if (prefix !== '') counts.set(prefix, (counts.get(prefix) ?? 0) + 1);
  let best = '';
  for (const [prefix, count] of counts) if (count > (counts.get(best) ?? 0)) best = prefix;
  return best;
}

/**
 * Suggests prefixes for a document type that has none yet. `firmPrefixes` are the prefixes of the firm's other document
 * types.
 */
export function prefixSuggestions(
  firmPrefixes: readonly string[],
  fy: string,
  docType: string,
  firmName: string,
): PrefixSuggestion[] {
  const code = docTypeCode(docType);
  const firm = initials(firmName);
  const candidates: PrefixSuggestion[] = [
    { value: mostUsed(firmPrefixes), kind: 'most_used' },
    { value: `20${fy}/`, kind: 'fy' },
    { value: `FY${fy}/`, kind: 'fy_short' },
    { value: code && `${code}-`, kind: 'code' },
    { value: firm && `${firm}-`, kind: 'initials' },
  ];
  return candidates.filter(
    ({ value }, at) =>
      value !== '' && prefixError(value) === null && candidates.findIndex((other) => other.value === value) === at,
  );
}
