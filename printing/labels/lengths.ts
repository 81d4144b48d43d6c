/** Without the error of binary fractions, in which 1.005 times 100 is a hair less than 100.5. */
export const exactly = (value: number): number => Number(value.toPrecision(12));

/** Halves go up. */
export const roundedTo = (places: number, value: number): number =>
  Math.round(exactly(value * 10 ** places)) / 10 ** places;

/** A length as it is kept and written. */
export const roundMm = (value: number): number => roundedTo(2, value);
