/*
 * Types dates into a date box in a small form, and checks the text in the box during typing, the
 * stored value, and the text shown after the box loses focus.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { FormatterContext } from '@/core/messages/useT';
import { DayInput } from './DayInput';

/** A form with one date, which also prints the stored value. */
function Form() {
  const [day, setDay] = useState('2026-12-27');
  return (
    <FormatterContext value={createFormatter('en', english)}>
      <DayInput accessibilityLabel="Date" value={day} onChangeText={setDay} />
      <output>{day}</output>
    </FormatterContext>
  );
}

test('a date can be typed in several forms, is passed on as YYYY-MM-DD, and is shown in full after editing', () => {
  render(<Form />);
  const box = screen.getByLabelText<HTMLInputElement>('Date');
  // An `output` element has the role `status` by default.
  const kept = () => screen.getByRole('status').textContent;
  expect(box.value).toBe('27/12/2026');
  // Each row holds the typed text, the stored value and the text after leaving the box. The day
  // comes before the month, so 1.4. is 1 April, and the year 26 means 2026. 31 February does not
  // exist, so that text is kept as typed.
  for (const [typed, day, shown] of [
    ['25/12/2026', '2026-12-25', '25/12/2026'],
    ['25-12-26', '2026-12-25', '25/12/2026'],
    ['1.4.2026', '2026-04-01', '01/04/2026'],
    ['2026-12-25', '2026-12-25', '25/12/2026'],
    ['31/02/2026', '31/02/2026', '31/02/2026'],
  ] as const) {
    fireEvent.focus(box);
    // Typed key by key, because 25/12/20 is already a valid date and must not prevent 25/12/2026.
    for (let length = 1; length <= typed.length; length++) {
      fireEvent.input(box, { target: { value: typed.slice(0, length) } });
      // As long as the box has focus, it must show exactly what was typed, even if the stored
      // value already has another form.
      expect(box.value).toBe(typed.slice(0, length));
    }
    expect(kept()).toBe(day);
    fireEvent.blur(box);
    expect(box.value).toBe(shown);
  }
});
