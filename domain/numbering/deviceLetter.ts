/*
 * Converts a device index to upper-case letters and back, each direction undoing the other.
 */
import { assertCounter, NumberingError, NumberingException } from './numberingException';

const alphabet = 26;
const codeOfA = 65;

/** Counts in letters like the columns of a spreadsheet: 0 is A, 25 is Z, and 26 is AA. */
export function deviceLetter(index: number): string {
  assertCounter(index, 0);
  let letters = '';
  // No letter stands for zero, hence the shift by one at each step. Index 27 starts as 28, which
  // gives B and leaves 1, which gives A: "AB".
  for (let remaining = index + 1; remaining > 0; remaining = Math.floor((remaining - 1) / alphabet)) {
    letters = String.fromCharCode(codeOfA + ((remaining - 1) % alphabet)) + letters;
  }
  return letters;
}

export function assertDeviceLetter(letter: string): void {
  if (!/^[A-Z]+$/.test(letter)) throw new NumberingException(NumberingError.invalidChars);
}

export function letterIndex(letter: string): number {
  assertDeviceLetter(letter);
  let value = 0;
  // "AB" gives 1, then 26 + 2 = 28, and index 27.
  for (const character of letter) value = value * alphabet + character.charCodeAt(0) - codeOfA + 1;
  return value - 1;
}
