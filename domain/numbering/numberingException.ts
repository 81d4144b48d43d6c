export const NumberingError = {
  tooLong: 'too_long',
  invalidChars: 'invalid_chars',
  invalidCounter: 'invalid_counter',
  badTemplate: 'bad_template',
} as const;
export type NumberingError = (typeof NumberingError)[keyof typeof NumberingError];

/** Thrown for an invalid document number, prefix, template, device letter or counter. */
export class NumberingException extends Error {
  override name = 'NumberingException';
  readonly code: NumberingError;

  constructor(code: NumberingError) {
    super(`NumberingException(${code})`);
    this.code = code;
  }
}

export function assertCounter(value: number, least: 0 | 1): void {
  if (!Number.isInteger(value) || value < least) throw new NumberingException(NumberingError.invalidCounter);
}
