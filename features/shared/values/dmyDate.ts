/** A day as people write it, 31/03/2025. A time behind the day is dropped; what is no day comes back unchanged. */
export function dmyDate(text: string): string {
  const [year, month, day] = text.slice(0, 10).split('-');
  return year && month && day ? `${day}/${month}/${year}` : text;
}
