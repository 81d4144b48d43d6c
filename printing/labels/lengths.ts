/** Removes the rounding error of binary fractions, e.g. 1.005 * 100 gives 100.49999999999999. */
export const exactly = (value: number): number => Number(value.toPrecision(12));

/** Rounds to the given number of decimals. A half is rounded up. */
export const roundedTo = (places: number, value: number): number =>
  Math.round(exactly(value * 10 ** places)) / 10 ** places;

/** Rounds a length to hundredths of a millimetre. */
export const roundMm = (value: number): number => roundedTo(2, value);
