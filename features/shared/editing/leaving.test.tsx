import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { InCore } from '@/core/testing';
import { leave } from '@/ui/testing/router';
import { afterCommit } from './afterCommit';
import { useEditorExit } from './useEditorExit';
import { useLeaveGuard } from './useLeaveGuard';

test('a released guard holds again for what is typed after a save', () => {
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

test('of a form and the sheet over it, only the sheet asks', () => {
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

test('an editor asks before its work is lost, and is left once', () => {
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

test('a save that ends after its editor was closed leads nowhere', () => {
  const showSaved = vi.fn();
  const { result, unmount } = renderHook(() => useEditorExit(false, () => {}), { wrapper: InCore });
  unmount();
  result.current.leave(showSaved);
  expect(showSaved).not.toHaveBeenCalled();
});

test('what cannot follow a save is named, and the rest still follows', async () => {
  const remember = vi.fn();
  expect(await afterCommit({ fields: () => Promise.reject(new Error('full')), remember })).toEqual(['fields']);
  expect(remember).toHaveBeenCalledOnce();
});
