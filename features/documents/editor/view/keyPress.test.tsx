import { waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { line } from '@/data/testing/books';
import { Gst } from '@/domain/gst/gst';
import { openCounter } from '../testing';
import type { DocumentEditor } from '../useDocumentEditor';

afterEach(() => vi.restoreAllMocks());

async function openLongBill() {
  const counter = await openCounter();
  await counter.book('bill', 'sale', { lines: Array.from({ length: 200 }, (_, n) => line('soap', `${n + 1}`)) });
  const editor = await counter.open({ id: 'bill' });
  // Waits until the form's own queries are answered: the database answers queries in order, and this is the last one.
  await editor.work(() => counter.db.getAll('SELECT 1'));
  const queries = vi.spyOn(counter.db, 'getAll');
  const computes = vi.spyOn(Gst as { compute: typeof Gst.compute }, 'compute');

  /**
   * Presses a key. Returns the number of database queries, of tax computations and of bill lines that are drawn again
   * (`cards`), and the members of the editor that are new objects afterwards.
   */
  async function press(key: (e: DocumentEditor) => void) {
    const before = editor.now();
    queries.mockClear();
    computes.mockClear();
    await editor.work(key);
    const after = editor.now();
    const names = Object.keys(after) as (keyof DocumentEditor)[];
    return {
      queries: queries.mock.calls.length,
      computes: computes.mock.calls.length,
      cards: after.lineViews.filter((view, at) => view !== before.lineViews[at]).length,
      changed: names.filter((name) => after[name] !== before[name]),
    };
  }
  return { editor, press, queries };
}

const groups = ['show', 'firm', 'numbering', 'expense', 'priceMode', 'charges', 'confirm', 'error', 'dispatch', 'save'];

test('a key press in a line computes the tax once and renders one card; in the notes it does neither', async () => {
  const { press } = await openLongBill();
  const setQty = (qty: string) => (e: DocumentEditor) =>
    e.dispatch({ type: 'setQty', key: `${e.state.lines[99]?.key}`, qty });

  const inLine = await press(setQty('7'));
  expect(inLine).toMatchObject({ queries: 0, computes: 1, cards: 1 });
  expect(inLine.changed.filter((name) => groups.includes(name))).toEqual([]);

  const inNotes = await press((e) => e.dispatch({ type: 'set', field: 'notes', value: 'T' }));
  expect(inNotes).toMatchObject({ queries: 0, computes: 0, cards: 0 });
  expect(inNotes.changed.filter((name) => [...groups, 'summary', 'received', 'lineViews'].includes(name))).toEqual([]);

  expect(await press((e) => e.dispatch({ type: 'setDocDiscountPct', value: '5' }))).toMatchObject({
    computes: 2,
    cards: 0,
  });
}, 20_000);

test('a search runs one query for the typed text, and none while it is closed', async () => {
  const { editor, press, queries } = await openLongBill();
  expect(editor.now().itemRows).toEqual([]);
  await editor.work((e) => e.setItemSearchOpen(true));
  await waitFor(() => expect(editor.now().itemRows).toHaveLength(6));

  expect(await press((e) => e.setItemSearch('oi'))).toMatchObject({ computes: 0, cards: 0 });
  await waitFor(() => expect(editor.now()).toMatchObject({ itemFetching: false, itemRows: [{ name: 'Oil' }] }));
  expect(queries).toHaveBeenCalledOnce();
  expect(
    await press((e) => {
      e.setItemSearchOpen(false);
      e.setItemSearch('');
    }),
  ).toMatchObject({ queries: 0 });
  expect(editor.now().itemRows).toEqual([]);
}, 20_000);
