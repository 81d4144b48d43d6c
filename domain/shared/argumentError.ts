/** A call that no input of a user can excuse: two currencies mixed, a value outside its allowed form. */
export class ArgumentError extends Error {
  override name = 'ArgumentError';
}
