interface DateParts {
  readonly y: number;
  readonly m: number;
  readonly d: number;
}

export type PickerMode = 'day' | 'month';

export interface CalendarCell {
  readonly iso: string;
  readonly label: string;
  readonly selected: boolean;
  readonly focused: boolean;
  readonly today: boolean;
}

const padded = (value: number, digits: number) => String(value).padStart(digits, '0');

/** Day 0 of the next month is the last day of this month. */
const daysInMonth = (y: number, m: number) => utc({ y, m: m + 1, d: 0 }).getUTCDate();

/** Uses UTC, so that neither a time zone nor daylight saving time can shift a day. */
function utc({ y, m, d }: DateParts): Date {
  const date = new Date(0);
  // `Date.UTC` would read the years 0 to 99 as 1900 to 1999.
  date.setUTCFullYear(y, m - 1, d);
  return date;
}

/**
 * Reads a date in the form YYYY-MM-DD. Returns null for other forms such as 5/3/2025, and for dates that don't exist,
 * such as 2025-02-30.
 */
export function parseIsoDate(text: string): DateParts | null {
  const match = /^(\d{4})-(\d{2})-(\d{2})$/.exec(text.trim());
  if (!match) return null;
  const [y, m, d] = match.slice(1).map(Number) as [number, number, number];
  return m >= 1 && m <= 12 && d >= 1 && d <= daysInMonth(y, m) ? { y, m, d } : null;
}

export const isoOf = ({ y, m, d }: DateParts): string => `${padded(y, 4)}-${padded(m, 2)}-${padded(d, 2)}`;

/** The date in the device's time zone. */
export const isoDate = (date: Date): string =>
  isoOf({ y: date.getFullYear(), m: date.getMonth() + 1, d: date.getDate() });

export const todayIso = (now: Date = new Date()): string => isoDate(now);

/** The 31st becomes the last day of a shorter month. A text that is not a date is returned unchanged. */
export function addMonths(text: string, n: number): string {
  const date = parseIsoDate(text);
  if (!date) return text;
  const months = 12 * date.y + date.m - 1 + n;
  const y = Math.floor(months / 12);
  const m = months - 12 * y + 1;
  return isoOf({ y, m, d: Math.min(date.d, daysInMonth(y, m)) });
}

/** A text that is not a date is returned unchanged. */
export function addDays(text: string, n: number): string {
  const date = parseIsoDate(text);
  if (!date) return text;
  const moved = utc({ ...date, d: date.d + n });
  return isoOf({ y: moved.getUTCFullYear(), m: moved.getUTCMonth() + 1, d: moved.getUTCDate() });
}

/** A month is stored as its first day. */
export function pickedIso(mode: PickerMode, text: string): string {
  const date = parseIsoDate(text);
  if (!date) return text;
  return isoOf(mode === 'month' ? { ...date, d: 1 } : date);
}

const baseOf = (focus: string, today: string) => parseIsoDate(focus) ?? parseIsoDate(today);

/** The twelve months of the year that contains `focus`. */
export function monthCells(
  focus: string,
  selected: string | null,
  today: string,
  monthNames: readonly string[],
): CalendarCell[] {
  const base = baseOf(focus, today);
  if (!base) return [];
  const picked = parseIsoDate(selected ?? '');
  const now = parseIsoDate(today);
  return Array.from({ length: 12 }, (_, index) => {
    const m = index + 1;
    const isIn = (date: DateParts | null) => date?.y === base.y && date.m === m;
    return {
      iso: isoOf({ y: base.y, m, d: 1 }),
      label: monthNames[index] ?? String(m),
      selected: isIn(picked),
      focused: isIn(base),
      today: isIn(now),
    };
  });
}

/** The days of the month that contains `focus`, in weeks from Monday to Sunday. Null means an empty cell. */
export function dayCells(focus: string, selected: string | null, today: string): (CalendarCell | null)[] {
  const base = baseOf(focus, today);
  if (!base) return [];
  const { y, m } = base;
  const before = (utc({ y, m, d: 1 }).getUTCDay() + 6) % 7;
  const days = daysInMonth(y, m);
  return Array.from({ length: 7 * Math.ceil((before + days) / 7) }, (_, place) => {
    const d = place - before + 1;
    if (d < 1 || d > days) return null;
    const iso = isoOf({ y, m, d });
    return { iso, label: String(d), selected: iso === selected, focused: d === base.d, today: iso === today };
  });
}

const dayMoves: Readonly<Record<string, (focus: string) => string>> = {
  ArrowLeft: (focus) => addDays(focus, -1),
  ArrowRight: (focus) => addDays(focus, 1),
  ArrowUp: (focus) => addDays(focus, -7),
  ArrowDown: (focus) => addDays(focus, 7),
  PageUp: (focus) => addMonths(focus, -1),
  PageDown: (focus) => addMonths(focus, 1),
  Home: (focus) => `${focus.slice(0, 8)}01`,
  End: (focus) => addDays(addMonths(`${focus.slice(0, 8)}01`, 1), -1),
};

const monthMoves: Readonly<Record<string, (focus: string) => string>> = {
  ArrowLeft: (focus) => addMonths(focus, -1),
  ArrowRight: (focus) => addMonths(focus, 1),
  ArrowUp: (focus) => addMonths(focus, -3),
  ArrowDown: (focus) => addMonths(focus, 3),
  PageUp: (focus) => addMonths(focus, -12),
  PageDown: (focus) => addMonths(focus, 12),
  Home: (focus) => `${focus.slice(0, 4)}-01-01`,
  End: (focus) => `${focus.slice(0, 4)}-12-01`,
};

/** The date that is focused after a key press. Null if the key does not move the focus. */
export function moveFocus(mode: PickerMode, focus: string, key: string): string | null {
  const date = parseIsoDate(focus);
  const moves = mode === 'day' ? dayMoves : monthMoves;
  return date && Object.hasOwn(moves, key) ? (moves[key]?.(isoOf(date)) ?? null) : null;
}
