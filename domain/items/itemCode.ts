import { ArgumentError } from '../shared/argumentError';

const defaultWidth = 4;

/** Formats a code such as "ITM0001". A counter with more digits than `width` is not cut. */
function format(prefix: string, n: number, options: { readonly width?: number } = {}): string {
  if (!Number.isInteger(n) || n < 1) throw new ArgumentError('invalid_counter');
  const { width = defaultWidth } = options;
  return `${prefix.trim()}${String(n).padStart(width < 1 ? defaultWidth : width, '0')}`;
}

/** Formats the item codes that the app assigns. */
export const ItemCode = { defaultWidth, format } as const;
