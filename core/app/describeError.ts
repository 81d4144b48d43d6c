/** Whatever was thrown, in words: even a value that refuses to become one. */
export function textOf(value: unknown): string {
  try {
    return String(value);
  } catch {
    return Object.prototype.toString.call(value);
  }
}

/** JSON has no form for a function, and fails on a circle or a big integer. */
function jsonOf(value: unknown): string | undefined {
  try {
    return JSON.stringify(value);
  } catch {
    return undefined;
  }
}

/** The message and detail of a report on anything that was thrown. Runs in the crash handler, so it never fails. */
export function describeError(error: unknown): { message: string; detail: string | null } {
  if (!(error instanceof Error)) {
    return { message: typeof error === 'string' ? error : (jsonOf(error) ?? textOf(error)), detail: null };
  }
  const { name, message, stack = '', cause } = error;
  const origin = cause instanceof Error ? `\ncaused by: ${cause.name}: ${cause.message}` : '';
  return { message: `${name}: ${message}`, detail: stack + origin || null };
}
