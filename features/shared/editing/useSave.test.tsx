/*
 * Checks which record id reaches `write`, what a double tap does and what becomes of errors. The
 * mocked `write` records the ids it receives: null means a record would be created, an id means it
 * would be overwritten. The first test goes through the hook and its state, the others call
 * `createSave` directly.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { RecordGoneError } from '@/data/store/liveRow';
import type { SaveResult } from './saveResult';
import { createSave, useSave } from './useSave';

const stored = (id: string): SaveResult => ({ ok: true, id });

test('two taps in one frame make one record, and a later save writes to it', async () => {
  const { result } = renderHook(() => useSave(null));
  const write = vi.fn(async (id: string | null) => stored(id ?? 'made'));
  // This `run` is from the first render. It stays usable because the hook keeps one `createSave`
  // object in its state.
  const { run } = result.current;
  const taps = await act(() => Promise.all([run({ write }), run({ write })]));
  expect(taps).toEqual([stored('made'), expect.objectContaining({ ok: false, silent: true })]);
  await act(() => run({ write }));
  result.current.startAnother();
  await act(() => run({ write }));
  // The second tap was refused before it reached `write`. The id 'made' was then reused until
  // `startAnother` cleared it.
  expect(write.mock.calls).toEqual([[null], ['made'], [null]]);
  expect(result.current.busy).toBe(false);
});

test('a form that edits one record after another never writes to the former one', async () => {
  const save = createSave();
  const write = vi.fn(async (id: string | null) => stored(id ?? 'made'));
  for (const id of [null, 'soap', null]) await save.run(id, { write });
  // Saving 'soap' clears the remembered id 'made', so the last save gets null again.
  expect(write.mock.calls).toEqual([[null], ['soap'], [null]]);
});

test('an error is returned, and the next save runs', async () => {
  const save = createSave();
  const write = vi.fn<() => Promise<SaveResult>>().mockRejectedValueOnce(new Error('disk full'));
  write.mockRejectedValueOnce(new RecordGoneError()).mockResolvedValue(stored('soap'));
  const results = [];
  for (const _ of [1, 2, 3]) results.push(await save.run('soap', { write }));
  expect(results).toEqual([
    { ok: false, message: 'err_unknown', detail: 'disk full' },
    { ok: false, message: 'parties_notFoundBody' },
    stored('soap'),
  ]);
});

test('an error after the record was stored does not make the save fail', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const after = () => Promise.reject(new Error('no way out'));
  // `after` runs only once `write` has succeeded, and its rejection does not reach the caller of
  // `run`.
  expect(await createSave().run(null, { write: async () => stored('soap'), after })).toEqual(stored('soap'));
});
