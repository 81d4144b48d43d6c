const april = 4;

function twoDigits(year: number): string {
  return String(((year % 100) + 100) % 100).padStart(2, '0');
}

/**
 * The label of a fiscal year, such as "24-25". For the current year, pass the local date as text, since a `Date` is
 * read in UTC.
 */
export function fiscalYear(date: string | Date, startMonth: number): string {
  const [year = 0, month = 0] =
    typeof date === 'string' ? date.split('-').map(Number) : [date.getUTCFullYear(), date.getUTCMonth() + 1];
  const first = startMonth >= 1 && startMonth <= 12 ? startMonth : april;
  const start = month < first ? year - 1 : year;
  return `${twoDigits(start)}-${twoDigits(first === 1 ? start : start + 1)}`;
}
