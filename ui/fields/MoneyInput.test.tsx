/*
 * Checks in a DOM with fake timers that selecting an amount on focus cannot swallow digits typed
 * right afterwards.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { MoneyInput } from './MoneyInput';

test('an amount is selected when its field gets the focus, but not after the first key', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  render(<MoneyInput accessibilityLabel="Price" defaultValue="250.00" />);
  const box = screen.getByLabelText<HTMLInputElement>('Price');
  const selected = () => box.value.slice(box.selectionStart ?? 0, box.selectionEnd ?? 0);

  act(() => box.focus());
  expect(selected()).toBe('250.00');

  // A busy browser can deliver keys before it runs its timers.
  fireEvent.input(box, { target: { value: '20' } });
  // Runs the second selection if it is still waiting. Had the input event not cancelled it,
  // `selected()` would give `'20'`.
  act(() => void vi.runAllTimers());
  expect(selected()).toBe('');
});
