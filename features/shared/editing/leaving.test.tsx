import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { InCore } from '@/core/testing';
import { leave } from '@/ui/testing/router';
import { afterCommit } from './afterCommit';
import { useEditorExit } from './useEditorExit';
import { useLeaveGuard } from './useLeaveGuard';

test('changes that are made after a save are guarded again', () => {
  const { result, rerender } = renderHook((unsaved) => useLeaveGuard(unsaved, () => {}), {
    initialProps: true,
    wrapper: InCore,
  });
  expect(leave()).toBe(false);
  act(() => result.current());
  expect(leave()).toBe(true);
  rerender(false);
  rerender(true);
  expect(leave()).toBe(false);
});

test('if a form and the sheet over it are both unsaved, only the sheet asks', () => {
  const asked: string[] = [];
  const guard = (name: string) => renderHook(() => useLeaveGuard(true, () => asked.push(name)), { wrapper: InCore });
  const form = guard('form');
  const sheet = guard('sheet');
  leave();
  form.rerender();
  leave();
  sheet.unmount();
  leave();
  expect(asked).toEqual(['sheet', 'form']);
});

test('an editor asks before unsaved changes are lost, and is left only once', () => {
  const [close, showSaved] = [vi.fn(), vi.fn()];
  const { result } = renderHook(() => useEditorExit(true, close), { wrapper: InCore });
  act(() => result.current.back());
  expect(result.current.asking).toBe(true);
  act(() => {
    result.current.leave(showSaved);
    result.current.leave();
  });
  expect([showSaved.mock.calls.length, close.mock.calls.length, result.current.asking]).toEqual([1, 0, false]);
});

test('a save that ends after its editor was closed opens no page', () => {
  const showSaved = vi.fn();
  const { result, unmount } = renderHook(() => useEditorExit(false, () => {}), { wrapper: InCore });
  unmount();
  result.current.leave(showSaved);
  expect(showSaved).not.toHaveBeenCalled();
});

test('if a step after a save fails, its name is returned and the other steps still run', async () => {
  const remember = vi.fn();
  expect(await afterCommit({ fields: () => Promise.reject(new Error('full')), remember })).toEqual(['fields']);
  expect(remember).toHaveBeenCalledOnce();
});
