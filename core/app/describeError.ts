/** Converts any thrown value to text, even if `String` fails for it. */
export function textOf(value: unknown): string {
  try {
    return String(value);
  } catch {
    return Object.prototype.toString.call(value);
  }
}

/**
 * Returns undefined if the value cannot be written as JSON, e.g. a function, a bigint or an object that contains
 * itself.
 */
function jsonOf(value: unknown): string | undefined {
  try {
    return JSON.stringify(value);
  } catch {
    return undefined;
  }
}

/**
 * The message and detail of an error report for any thrown value. Must never throw, because the crash handler calls it.
 */
export function describeError(error: unknown): { message: string; detail: string | null } {
  if (!(error instanceof Error)) {
    return { message: typeof error === 'string' ? error : (jsonOf(error) ?? textOf(error)), detail: null };
  }
  const { name, message, stack = '', cause } = error;
  const origin = cause instanceof Error ? `\ncaused by: ${cause.name}: ${cause.message}` : '';
  return { message: `${name}: ${message}`, detail: stack + origin || null };
}
