const dateShape = /^\d{4}-\d{2}-\d{2}$/;

/** Whether a text has the form YYYY-MM-DD. Which days a month has is the date picker's business. */
export function isDateShaped(text: string): boolean {
  return dateShape.test(text);
}
