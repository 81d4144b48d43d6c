const dateShape = /^\d{4}-\d{2}-\d{2}$/;

/** Whether a text has the form YYYY-MM-DD. This is also true for days that do not exist, e.g. 2025-02-30. */
export function isDateShaped(text: string): boolean {
  return dateShape.test(text);
}

/**
 * Whether a text is an existing day, written as YYYY-MM-DD. Stored dates are compared as text, so they must all have
 * this form.
 */
export function isRealDay(text: string): boolean {
  const time = isDateShaped(text) ? Date.parse(`${text}T00:00:00Z`) : Number.NaN;
  return !Number.isNaN(time) && new Date(time).toISOString().startsWith(text);
}
