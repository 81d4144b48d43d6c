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

/** Day 0 of the next month is the last of this one. */
const daysInMonth = (y: number, m: number) => utc({ y, m: m + 1, d: 0 }).getUTCDate();

/** Counts in UTC, so that neither a time zone nor a change of clock can shift a day. */
function utc({ y, m, d }: DateParts): Date {
  const date = new Date(0);
  // `Date.UTC` takes the years 0 to 99 for 1900 to 1999.
  date.setUTCFullYear(y, m - 1, d);
  return date;
}

/** Reads a real date written as YYYY-MM-DD; 2025-02-30 and 5/3/2025 are none. */
export function parseIsoDate(text: string): DateParts | null {
  const match = /^(\d{4})-(\d{2})-(\d{2})$/.exec(text.trim());
  if (!match) return null;
  const [y, m, d] = match.slice(1).map(Number) as [number, number, number];
  return m >= 1 && m <= 12 && d >= 1 && d <= daysInMonth(y, m) ? { y, m, d } : null;
}

export const isoOf = ({ y, m, d }: DateParts): string => `${padded(y, 4)}-${padded(m, 2)}-${padded(d, 2)}`;

/** The day that the device's own calendar shows at a moment. */
export const isoDate = (date: Date): string =>
  isoOf({ y: date.getFullYear(), m: date.getMonth() + 1, d: date.getDate() });

export const todayIso = (now: Date = new Date()): string => isoDate(now);

/** The 31st becomes the last day of a shorter month. What is no date comes back unchanged. */
export function addMonths(text: string, n: number): string {
  const date = parseIsoDate(text);
  if (!date) return text;
  const months = 12 * date.y + date.m - 1 + n;
  const y = Math.floor(months / 12);
  const m = months - 12 * y + 1;
  return isoOf({ y, m, d: Math.min(date.d, daysInMonth(y, m)) });
}

/** What is no date comes back unchanged. */
export function addDays(text: string, n: number): string {
  const date = parseIsoDate(text);
  if (!date) return text;
  const moved = utc({ ...date, d: date.d + n });
  return isoOf({ y: moved.getUTCFullYear(), m: moved.getUTCMonth() + 1, d: moved.getUTCDate() });
}

/** A picked month is kept as its first day. */
export function pickedIso(mode: PickerMode, text: string): string {
  const date = parseIsoDate(text);
  if (!date) return text;
  return isoOf(mode === 'month' ? { ...date, d: 1 } : date);
}

const baseOf = (focus: string, today: string) => parseIsoDate(focus) ?? parseIsoDate(today);

/** The twelve months of the year that holds the focus. */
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

/** The days of the month that holds the focus, in weeks from Monday to Sunday; null keeps an empty place. */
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

/** Where a key moves the focus; null when it moves nothing. */
export function moveFocus(mode: PickerMode, focus: string, key: string): string | null {
  const date = parseIsoDate(focus);
  const moves = mode === 'day' ? dayMoves : monthMoves;
  return date && Object.hasOwn(moves, key) ? (moves[key]?.(isoOf(date)) ?? null) : null;
}
