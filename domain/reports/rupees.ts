/** 123450 paise as "1234.50". */
export function rupeesText(minor: bigint): string {
  const digits = `${minor < 0n ? -minor : minor}`.padStart(3, '0');
  return `${minor < 0n ? '-' : ''}${digits.slice(0, -2)}.${digits.slice(-2)}`;
}

/** For files whose amounts are numbers. Nothing is added up from these. */
export const rupeesNumber = (minor: bigint): number => Number(rupeesText(minor));
