/*
 * Checks how `useAction` runs an action and reports its end in the snackbar. A second call during
 * a run is dropped, and a rejected action turns into a message without blocking later calls. The
 * wrapper supplies the formatter for the English texts, and the tests read the outcome from
 * `snackbar`.
 */
import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { NetworkError } from '@/core/api/errors';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { FormatterContext } from '@/core/messages/useT';
import { snackbar } from '@/ui/sheets/snackbar';
import { type ActionResult, useAction } from './useAction';

const formatter = createFormatter('en', english);
const wrapper = ({ children }: { children: ReactNode }) => (
  <FormatterContext value={formatter}>{children}</FormatterContext>
);

test('two taps in one frame save one bill', async () => {
  const { promise, resolve } = Promise.withResolvers<ActionResult>();
  const save = vi.fn((_: string) => promise);
  const { result } = renderHook(() => useAction(save), { wrapper });
  const taps = act(() => {
    // Both calls come from the same render, before `busy` could disable a button. The promise is
    // resolved only after them, so the second call meets a running action and gets null.
    const both = [result.current.run('S-1'), result.current.run('S-1')];
    resolve({ ok: true, message: 'sales_saved', values: { type: 'Sale', number: 'S-1' } });
    return Promise.all(both);
  });
  expect(await taps).toEqual([expect.objectContaining({ ok: true }), null]);
  expect(save.mock.calls).toEqual([['S-1']]);
  expect(snackbar.current()).toMatchObject({ tone: 'success', message: 'Sale S-1 saved' });
  expect(result.current.busy).toBe(false);
});

test('an error is shown, and the button works again', async () => {
  // Only the first call fails. Later ones resolve without a result and show no message, so the
  // number of calls is what proves the second run.
  const work = vi.fn<() => Promise<void>>().mockRejectedValueOnce(new NetworkError('offline')).mockResolvedValue();
  const { result } = renderHook(() => useAction(work), { wrapper });
  await act(() => result.current.run());
  expect(snackbar.current()).toMatchObject({ tone: 'danger', message: english.err_network });
  await act(() => result.current.run());
  expect(work).toHaveBeenCalledTimes(2);
});

test('an error without a message of its own shows its detail', async () => {
  const { result } = renderHook(() => useAction(() => Promise.reject(new Error('disk full'))), { wrapper });
  await act(() => result.current.run());
  expect(snackbar.current()).toMatchObject({ message: english.err_unknown, detail: 'disk full' });
});
