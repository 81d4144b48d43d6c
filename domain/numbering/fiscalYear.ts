const april = 4;

function twoDigits(year: number): string {
  return String(((year % 100) + 100) % 100).padStart(2, '0');
}

/**
 * The label under which number series and documents are stored: "24-25" for 31 March 2025, if the year starts in April.
 * For the current year, pass the device's local date as text. A `Date` is read in UTC, which in India is still 31 March
 * until 05:30 on 1 April.
 */
export function fiscalYear(date: string | Date, startMonth: number): string {
  const [year = 0, month = 0] =
    typeof date === 'string' ? date.split('-').map(Number) : [date.getUTCFullYear(), date.getUTCMonth() + 1];
  const first = startMonth >= 1 && startMonth <= 12 ? startMonth : april;
  const start = month < first ? year - 1 : year;
  return `${twoDigits(start)}-${twoDigits(first === 1 ? start : start + 1)}`;
}
