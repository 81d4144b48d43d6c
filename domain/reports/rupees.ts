/** Converts paise to text in rupees: 123450 becomes "1234.50". */
export function rupeesText(minor: bigint): string {
  const digits = `${minor < 0n ? -minor : minor}`.padStart(3, '0');
  return `${minor < 0n ? '-' : ''}${digits.slice(0, -2)}.${digits.slice(-2)}`;
}

/** Converts paise to rupees for files that need numbers. Do not calculate with the result, since it is not exact. */
export const rupeesNumber = (minor: bigint): number => Number(rupeesText(minor));
