/** Thrown for a mistake in the calling code, e.g. adding amounts in two currencies. */
export class ArgumentError extends Error {
  override name = 'ArgumentError';
}
