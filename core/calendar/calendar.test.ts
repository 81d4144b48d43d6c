/*
 * Checks the calendar's date arithmetic, its grids and its key moves. The dates are fixed, so the
 * results do not depend on the day of the run, and many of them lie at the end of a month, a year
 * or a leap February.
 */
import { expect, test } from 'vitest';
import { addDays, addMonths, dayCells, monthCells, moveFocus, parseIsoDate, pickedIso, todayIso } from './calendar';

test('other forms of dates, and dates that do not exist, are refused', () => {
  expect(parseIsoDate(' 2024-02-29 ')).toEqual({ y: 2024, m: 2, d: 29 });
  for (const text of [
    '2023-02-29',
    '2025-02-30',
    '1900-02-29',
    '5/3/2025',
    '2024-4-5',
    '2024-13-01',
    '2024-01-00',
    '',
  ]) {
    expect(parseIsoDate(text), text).toBeNull();
  }
});

test('adding months and days', () => {
  // Going back 13 months from January 2024 gives 12 * 2024 + 0 - 13 = 24275 months, which is year
  // 2022 and month 12. The year 0099 shows that years below 100 are not moved to the 1900s.
  expect([
    addMonths('2024-01-31', 1),
    addMonths('2023-01-31', 1),
    addMonths('2024-03-31', -1),
    addMonths('2024-12-15', 1),
    addMonths('2024-01-15', -13),
    addDays('2024-12-31', 1),
    addDays('2024-03-01', -1),
    addDays('0099-12-31', 1),
  ]).toEqual([
    '2024-02-29',
    '2023-02-28',
    '2024-02-29',
    '2025-01-15',
    '2022-12-15',
    '2025-01-01',
    '2024-02-29',
    '0100-01-01',
  ]);
  for (const text of ['2024-02-30', '', '2024-4-5']) {
    expect([addMonths(text, 1), addDays(text, 1), pickedIso('month', text)]).toEqual([text, text, text]);
  }
});

test("today is the device's day, also just after midnight", () => {
  // Month 2 is March here. East of UTC, the UTC date would still be 15 March at this moment.
  expect(todayIso(new Date(2025, 2, 16, 0, 5))).toBe('2025-03-16');
});

test('the calendar of a month has whole weeks from Monday on', () => {
  // Counts the empty cells before the 1st, the days, and all cells. 1 September 2024 is a Sunday,
  // so 6 + 30 = 36 places need six weeks, or 42 cells.
  const shape = (focus: string) => {
    const cells = dayCells(focus, null, '2024-05-05');
    return [cells.findIndex(Boolean), cells.filter(Boolean).length, cells.length];
  };
  expect([shape('2024-04-10'), shape('2024-09-10'), shape('2021-02-10')]).toEqual([
    [0, 30, 35],
    [6, 30, 42],
    [0, 28, 28],
  ]);
  const marked = dayCells('2024-04-10', '2024-04-12', '2024-04-30').filter(
    (cell) => cell && (cell.selected || cell.focused || cell.today),
  );
  expect(marked).toMatchObject([
    { label: '10', focused: true },
    { iso: '2024-04-12', selected: true },
    { label: '30', today: true },
  ]);
});

test('the calendar of a year marks the selected month only in its own year', () => {
  const names = ['Jan', 'Feb'];
  const selectedIn = (focus: string) =>
    monthCells(focus, '2024-02-01', '2025-01-05', names).filter(({ selected }) => selected);
  expect(selectedIn('2024-07-01')).toEqual([
    { iso: '2024-02-01', label: 'Feb', selected: true, focused: false, today: false },
  ]);
  expect(selectedIn('2025-07-01')).toEqual([]);
  // The focus is not a date, so today's year and month are used; `names` has no third entry, so
  // the label is the number.
  expect(monthCells('none', null, '2025-03-05', names)[2]).toMatchObject({ label: '3', focused: true, today: true });
});

test('keys move the focus', () => {
  // In a year's calendar, up and down move by three months, so November leads to February of the
  // next year.
  expect([
    moveFocus('day', '2024-02-10', 'End'),
    moveFocus('day', '2024-01-31', 'PageDown'),
    moveFocus('day', '2024-03-01', 'ArrowUp'),
    moveFocus('month', '2024-11-01', 'ArrowDown'),
    moveFocus('month', '2024-11-01', 'Home'),
    moveFocus('month', '2024-11-01', 'End'),
    moveFocus('day', '2024-02-10', 'Tab'),
    moveFocus('day', 'none', 'End'),
  ]).toEqual(['2024-02-29', '2024-02-29', '2024-02-23', '2025-02-01', '2024-01-01', '2024-12-01', null, null]);
});
