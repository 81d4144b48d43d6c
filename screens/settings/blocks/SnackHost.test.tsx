import { act, fireEvent, renderHook, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { SnackHost, useSnack } from './SnackHost';

afterEach(() => void vi.useRealTimers());

test('each message is shown for its full time, also if it comes while another fades out, and its action hides it at once', () => {
  vi.useFakeTimers();
  const { result } = renderHook(useSnack, { wrapper: SnackHost });
  const after = (ms: number) => {
    act(() => void vi.advanceTimersByTime(ms));
    return screen.queryByRole('status')?.textContent;
  };
  act(() => result.current({ message: 'One', tone: 'ok' }));
  expect(after(1900)).toBe('One');
  act(() => result.current({ message: 'Two', tone: 'error' }));
  expect([after(1999), after(1)]).toEqual(['Two', undefined]);

  const onPress = vi.fn();
  act(() => result.current({ message: 'Gone', tone: 'ok', action: { label: 'Undo', onPress } }));
  after(5999);
  fireEvent.click(screen.getByText('Undo'));
  expect([after(0), onPress.mock.calls.length]).toEqual([undefined, 1]);
});
