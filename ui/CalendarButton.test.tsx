/*
 * Drives the calendar button as a user would: `open` renders it and clicks it, and the tests then
 * find days and months by their accessible names. All of them share one `onPick` mock, so it is
 * reset before each test.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { FormatterContext } from '@/core/messages/useT';
import { CalendarButton, type CalendarButtonProps } from './CalendarButton';

const formatter = createFormatter('en', {
  ...english,
  dp_open: 'Open {label}',
  dp_prevMonth: 'Back',
  dp_nextYear: 'On',
});
const onPick = vi.fn();

beforeEach(() => onPick.mockReset());

function open(props: Pick<CalendarButtonProps, 'mode' | 'value'>) {
  render(
    <FormatterContext value={formatter}>
      <CalendarButton label="Expiry" onPick={onPick} {...props} />
    </FormatterContext>,
  );
  fireEvent.click(screen.getByRole('button', { name: 'Open Expiry' }));
}

test('a day is picked from the month of the date, or from one before it', () => {
  open({ mode: 'day', value: '2024-03-31' });
  expect(screen.getByText('Mar 2024')).toBeTruthy();
  expect(screen.getByRole('button', { name: '31 Mar 2024', pressed: true })).toBeTruthy();
  // Going back from the 31st must show February, though it has no such day. 2024 is a leap year,
  // so the 29th can be picked.
  fireEvent.click(screen.getByRole('button', { name: 'Back' }));
  fireEvent.click(screen.getByRole('button', { name: '29 Feb 2024' }));
  expect(onPick.mock.calls).toEqual([['2024-02-29']]);
  expect(screen.queryByText('Feb 2024')).toBeNull();
});

test('a month is kept as its first day, and what is no date opens at today', () => {
  // Only Date is faked, so real timers keep running. Month 2 is March, so 'On' leads from 2025 to
  // 2026.
  vi.useFakeTimers({ now: new Date(2025, 2, 16), toFake: ['Date'] });
  open({ mode: 'month', value: '5/3/2025' });
  expect(screen.queryByRole('button', { pressed: true })).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'On' }));
  fireEvent.click(screen.getByRole('button', { name: 'Aug 2026' }));
  expect(onPick.mock.calls).toEqual([['2026-08-01']]);
  vi.useRealTimers();
});
