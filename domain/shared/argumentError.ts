/** Thrown for a mistake in the calling code that no user input can cause, e.g. adding amounts in two currencies. */
export class ArgumentError extends Error {
  override name = 'ArgumentError';
}
