/*
 * Opens the calendar with its button and checks which day or month is marked, which date is handed
 * back, and that a pick closes it. The tests share one mock for the pick, so it is reset before
 * each of them.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { FormatterContext } from '@/core/messages/useT';
import { CalendarButton, type CalendarButtonProps } from './CalendarButton';

const formatter = createFormatter('en', english);
const onPick = vi.fn();

beforeEach(() => onPick.mockReset());

// Found by label, because `getByRole` is slow here: it computes the styles of the whole page for each of some 40
// buttons.
const press = (label: string) => fireEvent.click(screen.getByLabelText(label));
/**
 * In a browser, a selected button carries `aria-pressed`. An empty list means that nothing is
 * marked.
 */
const picked = () =>
  [...document.querySelectorAll('[aria-pressed="true"]')].map((day) => day.getAttribute('aria-label'));

function open(props: Pick<CalendarButtonProps, 'mode' | 'value'>) {
  render(
    <FormatterContext value={formatter}>
      <CalendarButton label="Expiry" onPick={onPick} {...props} />
    </FormatterContext>,
  );
  press('Choose Expiry from a calendar');
}

test('the calendar opens at the month of the date, and can go back to pick a day of an earlier month', () => {
  // February has no 31st, so going back from this date must not skip it. 2024 is a leap year, so
  // the 29th exists.
  open({ mode: 'day', value: '2024-03-31' });
  expect(picked()).toEqual(['31 Mar 2024']);
  press(english.dp_prevMonth);
  press('29 Feb 2024');
  expect(onPick.mock.calls).toEqual([['2024-02-29']]);
  expect(screen.queryByText('Feb 2024')).toBeNull();
});

test('a month is passed on as its first day, and an invalid date opens the calendar at today', () => {
  // Months count from 0 here, so 2 is March. Only `Date` is faked, and timers keep running. One
  // year on from 2025 gives 2026.
  vi.useFakeTimers({ now: new Date(2025, 2, 16), toFake: ['Date'] });
  open({ mode: 'month', value: '5/3/2025' });
  expect(picked()).toEqual([]);
  press(english.dp_nextYear);
  press('Aug 2026');
  expect(onPick.mock.calls).toEqual([['2026-08-01']]);
  vi.useRealTimers();
});
