import { ArgumentError } from '../shared/argumentError';

const defaultWidth = 4;

/** "ITM0001"; a counter wider than the width is written whole. */
function format(prefix: string, n: number, options: { readonly width?: number } = {}): string {
  if (!Number.isInteger(n) || n < 1) throw new ArgumentError('invalid_counter');
  const { width = defaultWidth } = options;
  return `${prefix.trim()}${String(n).padStart(width < 1 ? defaultWidth : width, '0')}`;
}

/** The codes that items get when the user types none. */
export const ItemCode = { defaultWidth, format } as const;
