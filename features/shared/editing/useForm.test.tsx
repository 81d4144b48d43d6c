/*
 * Checks how `useForm` separates typed values from the record that filled the form: when it is
 * filled, what counts as unsaved and when errors become visible. `edit` renders the hook for one
 * record, and `rerender` stands for a later load or a change to another record.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { type FieldErrors, useForm } from './useForm';

interface Party {
  readonly name: string;
  readonly phone: string;
}

const blank: Party = { name: '', phone: '' };
/**
 * The name's error comes first, so `attempt` returns it if both fields are wrong.
 */
const check = ({ name, phone }: Party): FieldErrors<Party> => ({
  ...(!name && { name: 'err_checkFields' }),
  ...(phone.length > 10 && { phone: 'err_unknown' }),
});

function edit(initial: { id: string; loaded: Party | null }) {
  return renderHook((record: typeof initial) => useForm({ ...record, blank, check }), { initialProps: initial });
}

test('a record fills the form only once, and typed values stay when it is loaded again', () => {
  const { result, rerender } = edit({ id: 'p1', loaded: null });
  expect(result.current).toMatchObject({ form: blank, ready: false, isDirty: false });
  rerender({ id: 'p1', loaded: { name: 'Asha', phone: '1' } });
  expect(result.current).toMatchObject({ form: { name: 'Asha' }, ready: true, isDirty: false });
  act(() => result.current.set('name', 'Asha Traders'));
  // The id is still `p1`, so the form isn't filled again and `phone` keeps '1' instead of '2'.
  rerender({ id: 'p1', loaded: { name: 'Asha', phone: '2' } });
  expect(result.current).toMatchObject({ form: { name: 'Asha Traders', phone: '1' }, isDirty: true });
  // Without an earlier `attempt`, `saved` takes the current form as the new baseline.
  act(() => result.current.saved());
  expect(result.current.isDirty).toBe(false);
  rerender({ id: 'p2', loaded: { name: 'Ravi', phone: '' } });
  expect(result.current).toMatchObject({ form: { name: 'Ravi' }, isDirty: false });
});

test('what is typed while a save runs is still unsaved', () => {
  const { result } = edit({ id: 'p1', loaded: { name: 'Asha', phone: '' } });
  act(() => result.current.set('name', 'Asha Traders'));
  // `attempt` remembers the form with an empty phone, and `saved` makes that the baseline. The '1'
  // typed in between therefore counts as unsaved until it is removed again.
  act(() => void result.current.attempt());
  act(() => result.current.set('phone', '1'));
  act(() => result.current.saved());
  expect(result.current).toMatchObject({ form: { name: 'Asha Traders', phone: '1' }, isDirty: true });
  act(() => result.current.set('phone', ''));
  expect(result.current.isDirty).toBe(false);
});

test('a field shows no error before the user has left it or tried to save', () => {
  const { result } = edit({ id: 'new', loaded: blank });
  expect(result.current.errorOf('name')).toBeUndefined();
  // These are 11 characters, one more than `check` accepts, but the error stays hidden until the
  // field is left.
  act(() => result.current.set('phone', '98765432101'));
  expect(result.current.errorOf('phone')).toBeUndefined();
  act(() => result.current.leave('phone'));
  expect(result.current.errorOf('phone')).toBe('err_unknown');
  expect(result.current.errorOf('name')).toBeUndefined();
  act(() => void expect(result.current.attempt()).toBe('err_checkFields'));
  expect(result.current.errorOf('name')).toBe('err_checkFields');
});
