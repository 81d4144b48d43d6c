// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import type { ColumnFilter } from '@/data/store/columnFilter';
import { type ColumnFilterDraft, describeFilter, draftError, draftOf, filterOf, filtersParam } from './columnFilters';
import { useColumnFilterForm, useColumnFilters } from './useColumnFilters';

afterEach(cleanup);

/**
 * `as const` keeps the kind a literal type, as the first parameter of `draftError` and `filterOf`
 * requires.
 */
const number = (value: string, op: ColumnFilterDraft['op'] = 'eq', to = '') =>
  ['number', { op, value, to, values: [] }] as const;
const date = (value: string, op: ColumnFilterDraft['op'] = 'eq', to = '') =>
  ['date', { op, value, to, values: [] }] as const;
const text = (value: string) => ['text', { op: 'contains', value, to: '', values: [] }] as const;

// Each row holds a kind with its draft, the expected error and the expected filter. Null for both
// means that the draft is blank and stands for no filter. In the range from 500 to 100 both texts
// are numbers, but 100 is less than 500, so the error is 'range' and no filter results.
test.each([
  [number(' 1250.50 '), null, { kind: 'number', op: 'eq', value: '1250.50' }],
  [number('1,250'), 'number', null],
  [number('100', 'range'), 'number', null],
  [number('500', 'range', '100'), 'range', null],
  // Compared as text, 9 would be greater than 10.
  [number('9', 'range', ' 10 '), null, { kind: 'number', op: 'range', value: '9', to: '10' }],
  [number(' ', 'range', 'x'), null, null],
  [date('2024-1-5'), 'date', null],
  [date('2024-04-30', 'range', '2024-04-01'), 'range', null],
  [date('2024-04-01', 'lt'), null, { kind: 'date', op: 'lt', value: '2024-04-01' }],
  [text(' INV '), null, { kind: 'text', op: 'contains', value: 'INV' }],
  [text('  '), null, null],
  [['list', { op: 'eq', value: '', to: '', values: [] }] as const, null, null],
])('%j: %s', ([kind, draft], error, filter) => {
  expect(draftError(kind, draft)).toBe(error);
  expect(filterOf(kind, draft)).toEqual(filter);
  // A filter must survive being opened for editing again. `draftOf` fills a missing `to` with an
  // empty text, and `filterOf` leaves it out again unless the operator is a range.
  if (filter) expect(filterOf(kind, draftOf(kind, filter as ColumnFilter))).toEqual(filter);
});

test('a filter of another kind does not fill the draft', () => {
  // The kinds differ, so the 5 is dropped although it would be a valid number. The operator
  // becomes the first one offered for numbers.
  expect(draftOf('number', { kind: 'text', op: 'exact', value: '5' })).toEqual({
    op: 'eq',
    value: '',
    to: '',
    values: [],
  });
});

test('the text for an applied filter', () => {
  // These two labels begin with a capital, while the texts below expect small letters, since
  // `describeFilter` lower-cases the operator.
  const t = createFormatter('en', { ...english, cf_lessThan: 'Less than', cf_exact: 'Exact match' }).t;
  const options = [{ id: 'cash', label: 'Cash' }];
  const column = { id: 'date', label: 'ptx_colDate', kind: 'date', options } as const;
  // One date column serves filters of four kinds, because the format follows the kind of the
  // filter, not that of the column.
  const words = (filter: ColumnFilter) => describeFilter(column, filter, t);
  expect(words({ kind: 'date', op: 'range', value: '2024-04-01', to: '2024-04-30' })).toBe(
    'Date 01/04/2024 – 30/04/2024',
  );
  expect(words({ kind: 'number', op: 'range', value: '5' })).toBe('Date 5 – 5');
  expect(words({ kind: 'number', op: 'lt', value: '5' })).toBe('Date less than 5');
  expect(words({ kind: 'text', op: 'exact', value: 'INV 1' })).toBe('Date exact match "INV 1"');
  // `upi` is not among the options, so its id is shown instead of a label.
  expect(words({ kind: 'list', values: ['cash', 'upi'] })).toBe('Date: Cash, upi');
});

test('equal filters reach the server as equal texts', () => {
  const amount = { kind: 'number', op: 'range', value: '100', to: '500' } as const;
  const invoice = { kind: 'text', op: 'contains', value: 'INV' } as const;
  const sent =
    '{"amount":{"kind":"number","op":"range","value":"100","to":"500"},"number":{"kind":"text","op":"contains","value":"INV"}}';
  expect(filtersParam({ number: invoice, amount })).toBe(sent);
  // Neither the order of the keys nor an undefined entry may change the text.
  expect(filtersParam({ amount, number: invoice, date: undefined })).toBe(sent);
  expect(filtersParam({})).toBe('');
});

test('setting and clearing the filters of a list', () => {
  const onChange = vi.fn();
  const paid = { kind: 'status', value: 'paid' } as const;
  const { result } = renderHook(() => useColumnFilters(onChange, { status: paid }));
  // Both calls use functions from the same render. The second keeps what the first has set,
  // because `set` passes React an updater that receives the latest state.
  act(() => {
    result.current.set('number', { kind: 'text', op: 'exact', value: '7' });
    result.current.set('status', null);
  });
  expect([result.current.count, result.current.active('status'), result.current.get('number')?.kind]).toEqual([
    1,
    false,
    'text',
  ]);
  act(() => result.current.clearAll());
  expect([result.current.anyActive, onChange.mock.calls.length]).toEqual([false, 3]);
});

test('choices stay in the order in which they were made', () => {
  const onApply = vi.fn();
  const column = { id: 'type', label: 'ptx_colType', kind: 'list' } as const;
  const { result } = renderHook(() => useColumnFilterForm(column, { kind: 'list', values: ['sale'] }, onApply));
  // The first two ids are added behind `sale`. The third call removes `sale`, and the fourth adds
  // it again at the end, which gives purchase, expense, sale.
  for (const id of ['purchase', 'expense', 'sale', 'sale']) act(() => result.current.toggle(id));
  act(() => result.current.apply());
  expect(onApply).toHaveBeenCalledWith({ kind: 'list', values: ['purchase', 'expense', 'sale'] });
});
