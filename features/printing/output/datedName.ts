/** A file name with a date, without the extension: Stock_17_12_26 for 2026-12-17. */
export const datedName = (stem: string, day: string): string =>
  `${stem}_${day.slice(8, 10)}_${day.slice(5, 7)}_${day.slice(2, 4)}`;
