/**
 * Formats a stored date, e.g. as "31/03/2025". Leaves out a time after the date. Any other text is returned unchanged.
 */
export function dmyDate(text: string): string {
  const [year, month, day] = text.slice(0, 10).split('-');
  return year && month && day ? `${day}/${month}/${year}` : text;
}
