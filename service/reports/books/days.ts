const dayMs = 86_400_000;

export const eveOf = (day: string): string => new Date(Date.parse(day) - dayMs).toISOString().slice(0, 10);

/** The first day of the financial year to which a day belongs. `startMonth` is 4 for April. */
export function yearStartOf(day: string, startMonth: number): string {
  const year = Number(day.slice(0, 4)) - (Number(day.slice(5, 7)) < startMonth ? 1 : 0);
  return `${`${Math.max(year, 0)}`.padStart(4, '0')}-${`${startMonth}`.padStart(2, '0')}-01`;
}
