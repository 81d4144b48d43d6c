/*
 * Renders shared controls, fields and figures into a DOM and checks what a user or a screen reader
 * would find there: texts, roles, names and states. Several tests render again into the same
 * container, to see how a component reacts to new props. The tests for segments and tabs share one
 * list of options.
 */
import { act, fireEvent, render, screen, within } from '@testing-library/react';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { FormatterContext } from '@/core/messages/useT';
import { FieldWithHelp } from '../fields/FieldWithHelp';
import { Input } from '../fields/Input';
import { PickerField } from '../fields/PickerField';
import { ErrorBanner } from '../page/ErrorBanner';
import { StatCard } from '../page/StatCard';
import { AmountText } from '../text/AmountText';
import { Button } from './Button';
import { HubTabs } from './HubTabs';
import { Segmented } from './Segmented';
import { SyncPill } from './SyncPill';

test('amounts are formatted in rupees, with Indian digit groups', () => {
  // Unmounts each amount after reading it, so that the results can be compared as one list.
  const text = (amount: React.ReactElement) => {
    const { container, unmount } = render(amount);
    const shown = container.textContent;
    unmount();
    return shown;
  };
  // The last three digits form a group and those before them form pairs, so 1234567.5 becomes
  // 12,34,567.50. Without fraction digits, 12.5 is rounded up to 13. A missing amount is a dash,
  // not 0.
  expect([
    text(<AmountText value="-1234567.5" />),
    text(<AmountText value="-1234567.5" symbol={false} />),
    text(<AmountText value="12.5" fractionDigits={0} />),
    text(<AmountText value={null} />),
    text(<AmountText value="" />),
  ]).toEqual(['-₹12,34,567.50', '-12,34,567.50', '₹13', '—', '—']);
});

test('a busy button cannot be pressed, and tells screen readers that it is busy', () => {
  const onPress = vi.fn();
  const { rerender } = render(<Button label="Save" onPress={onPress} />);
  const button = screen.getByRole('button', { name: 'Save' });
  fireEvent.click(button);
  // The same element stays in the page, so `button` is still valid. The second click would raise
  // the count to 2 if it got through.
  rerender(<Button busy label="Save" onPress={onPress} />);
  fireEvent.click(button);
  expect(onPress).toHaveBeenCalledTimes(1);
  expect(button.getAttribute('aria-busy')).toBe('true');
  expect(button.getAttribute('aria-disabled')).toBe('true');
});

test('a button accepts a further accessibility state', () => {
  render(<Button icon="mic" accessibilityLabel="Ask" accessibilityState={{ expanded: true }} />);
  expect(screen.getByRole('button', { name: 'Ask', expanded: true })).toBeTruthy();
});

/**
 * Stores a changed form of what was typed: without spaces and in capitals. The value that comes
 * back then differs from the text in the box, and writing a different value to a box normally
 * moves its caret to the end.
 */
function CodeInput() {
  const [text, setText] = useState('27AAPF0939F1ZV');
  return <Input value={text} onChangeText={(typed) => setText(typed.replace(/ /g, '').toUpperCase())} />;
}

test('the caret keeps its place in the middle of a text, even if the form changes the typed text', async () => {
  render(<CodeInput />);
  const field = screen.getByRole<HTMLInputElement>('textbox');
  // Sets the text and the caret as a keystroke would leave them. The async `act` lets queued
  // updates finish before both are read back.
  const type = async (value: string, selectionEnd: number) => {
    await act(async () => void fireEvent.change(field, { target: { value, selectionEnd } }));
    return [field.value, field.selectionEnd];
  };
  // In the first case, `u` is the 7th character and only becomes a capital, so the caret stays at
  // 7. In the second, the caret is after `27 a`, and one space before it is removed, so it moves
  // from 4 to 3.
  expect(await type('27AAPFu0939F1ZV', 7)).toEqual(['27AAPFU0939F1ZV', 7]);
  expect(await type('27 aAPFU0939F1ZV', 4)).toEqual(['27AAPFU0939F1ZV', 3]);
});

test('a field shows its error instead of its hint, and opens its help text', () => {
  const onBlur = vi.fn();
  render(
    <FieldWithHelp required label="Name" help="As on the bill" error="Write a name" hint="Up to 80 letters">
      <Input invalid onBlur={onBlur} />
    </FieldWithHelp>,
  );
  expect(screen.queryByText('Up to 80 letters')).toBeNull();
  expect(screen.getByText('Write a name')).toBeTruthy();
  expect(screen.queryByText('As on the bill')).toBeNull();
  // The button for the help text has the field's label as its name, so only the role tells it from
  // the text box.
  fireEvent.click(screen.getByRole('button', { name: 'Name' }));
  expect(screen.getByText('As on the bill')).toBeTruthy();
  // This query also checks the wiring: it throws unless the box is tied to both the label and the
  // error. The blur below checks that the box's own handler still runs inside the field.
  const input = screen.getByRole('textbox', { name: 'Name', description: 'Write a name' });
  fireEvent.focus(input);
  fireEvent.blur(input);
  expect(onBlur).toHaveBeenCalledOnce();
});

test("a picker's accessible name includes its value, and a disabled picker does not open", () => {
  const onPress = vi.fn();
  const field = { label: 'Unit', value: '', placeholder: 'Choose', onPress };
  const { rerender } = render(<PickerField {...field} />);
  fireEvent.click(screen.getByRole('button', { name: 'Unit' }));
  rerender(<PickerField {...field} disabled value="Kilogram" />);
  // The name is now the label followed by the value. The single call counted below comes from the
  // first click, so this one must add none.
  fireEvent.click(screen.getByRole('button', { name: 'Unit Kilogram' }));
  expect(onPress).toHaveBeenCalledOnce();
});

/**
 * The label is also the id, so a reported id names the pressed option. Four options are one more
 * than `HubTabs` shows as segments.
 */
const options = ['Cash', 'UPI', 'Bank', 'Card'].map((label) => ({ id: label, label }));

test('a choice does not report the option that is already chosen, and works with the keyboard', () => {
  const onChange = vi.fn();
  // The mock passes no new value back, so `Cash` stays chosen throughout.
  render(<Segmented label="Mode" value="Cash" options={options} onChange={onChange} />);
  const group = within(screen.getByRole('radiogroup', { name: 'Mode' }));
  fireEvent.click(group.getByRole('radio', { name: 'Cash', checked: true }));
  fireEvent.click(group.getByRole('radio', { name: 'UPI' }));
  fireEvent.keyDown(group.getByRole('radio', { name: 'Card' }), { key: ' ' });
  fireEvent.keyDown(group.getByRole('radio', { name: 'Card' }), { key: 'ArrowLeft' });
  fireEvent.keyDown(group.getByRole('radio', { name: 'Card' }), { key: 'ArrowRight' });
  // The click on `Cash` reports nothing. Space on `Card` presses `Card` itself, and the left arrow
  // presses `Bank` before it. The right arrow does nothing, because `Card` is the last option and
  // the arrows do not wrap around.
  expect(onChange.mock.calls).toEqual([['UPI'], ['Card'], ['Bank']]);
});

test('three tabs are segments, and four are a row of chips', () => {
  const onChange = vi.fn();
  const tabs = { label: 'Lists', value: 'Cash', onChange };
  const { rerender } = render(<HubTabs {...tabs} options={options.slice(0, 3)} />);
  expect(screen.getAllByRole('radio')).toHaveLength(3);
  rerender(<HubTabs {...tabs} options={options} />);
  expect(screen.queryByRole('radio')).toBeNull();
  // The row of chips has its own check for the chosen tab, separate from the one in `Segmented`,
  // so it is tested here too.
  fireEvent.click(screen.getByRole('button', { name: 'Cash', pressed: true }));
  fireEvent.click(screen.getByRole('button', { name: 'Card', pressed: false }));
  expect(onChange.mock.calls).toEqual([['Card']]);
});

test('a missing figure is shown as a dash, and the sync status hides a count of 0', () => {
  const { container, rerender } = render(<StatCard kind="count" label="Bills" value={null} icon="receipt" />);
  // `textContent` joins the parts without a space, so the label and the dash touch, as do the
  // label and the count in `Saved3` below.
  expect(container.textContent).toBe('Bills—');
  rerender(<SyncPill state="synced" pending={0} label="All saved" />);
  expect(container.textContent).toBe('All saved');
  rerender(<SyncPill state="pending" pending={3} label="Saved" />);
  expect(container.textContent).toBe('Saved3');
});

test('an error shows its details after a tap', () => {
  const formatter = createFormatter('en', english);
  const banner = (detail: string | null) => (
    <FormatterContext value={formatter}>
      <ErrorBanner error={{ message: 'err_network', detail }} />
    </FormatterContext>
  );
  const { rerender } = render(banner('HTTP 502'));
  expect(screen.queryByText('HTTP 502')).toBeNull();
  act(() => screen.getByText('Details').click());
  expect(screen.getByText('HTTP 502')).toBeTruthy();
  // An error without a detail has nothing to open, so the word must go even after it was tapped.
  rerender(banner(null));
  expect(screen.queryByText('Details')).toBeNull();
});
