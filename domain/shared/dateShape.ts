const dateShape = /^\d{4}-\d{2}-\d{2}$/;

/** Whether a text has the form YYYY-MM-DD. 2025-02-30 has it too. */
export function isDateShaped(text: string): boolean {
  return dateShape.test(text);
}

/** Whether a text is a day of the calendar as YYYY-MM-DD. Dates are compared as text, so nothing else may be stored. */
export function isRealDay(text: string): boolean {
  const time = isDateShaped(text) ? Date.parse(`${text}T00:00:00Z`) : Number.NaN;
  return !Number.isNaN(time) && new Date(time).toISOString().startsWith(text);
}
