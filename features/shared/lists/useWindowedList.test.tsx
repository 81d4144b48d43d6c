/*
 * Runs a windowed list against real SQL in a test scope, with generated rows whose ids name their
 * own positions. A row at the wrong place is therefore visible from its id alone. The tests also
 * record what intermediate renders return, since a wrong state could be gone by the time the data
 * has loaded.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import type { Row } from '@/data/store/database';
import { mapRowWindow } from '@/data/store/window';
import { useWindowedList } from './useWindowedList';

const mapWindow = (rows: readonly Row[]) => mapRowWindow(rows, ({ id }) => ({ id: String(id) }));

const numbers = `WITH RECURSIVE number(n) AS (SELECT 0 UNION ALL SELECT n + 1 FROM number WHERE n < 1999)`;

/** A list of the numbers from 0 to `most`, read as if they were rows of a table. */
const useNumbers = (most: number) =>
  useWindowedList({
    listKey: String(most),
    // The parameters follow the order of the question marks. The offset comes first because each
    // row also returns it as `window_offset`.
    windowQuery: (limit, offset) => ({
      sql: `${numbers} SELECT 'row ' || n AS id, ? AS window_offset FROM number WHERE n <= ? LIMIT ? OFFSET ?`,
      params: [offset, most, limit, offset],
    }),
    mapWindow,
    countQuery: { sql: `${numbers} SELECT count(*) AS n FROM number WHERE n <= ?`, params: [most] },
  });

test('while another part of a list is loading, no row is shown at a wrong position', async () => {
  const { wrapper } = await openTestScope();
  const seen: string[] = [];
  const { result, rerender } = renderHook(
    ({ most }) => {
      const list = useNumbers(most);
      // Checked during every render. A missing row is fine while its part is loading, but a row of
      // another position is not.
      for (const index of [0, 250, 450, 1250]) {
        const row = list.rowAt(index);
        if (row && row.id !== `row ${index}`) seen.push(`${row.id} at ${index}`);
      }
      return list;
    },
    { wrapper, initialProps: { most: 1999 } },
  );
  await waitFor(() => expect(result.current.total).toBe(2000));
  // The first part that is loaded ends at row 299.
  expect([result.current.rowAt(299)?.id, result.current.rowAt(300)]).toEqual(['row 299', null]);

  act(() => result.current.setVisibleRange(1250));
  expect(result.current.rowAt(1250)).toBeNull();
  await waitFor(() => expect(result.current.rowAt(1250)?.id).toBe('row 1250'));
  // Row 3 was left behind when the visible range moved to 1250, so it has no known position any
  // more.
  expect([result.current.indexOf('row 1100'), result.current.indexOf('row 3')]).toEqual([1100, -1]);

  rerender({ most: 499 });
  await waitFor(() => expect(result.current.total).toBe(500));
  await waitFor(() => expect(result.current.rowAt(0)?.id).toBe('row 0'));
  expect(seen).toEqual([]);
});

test('a list that a search has shortened does not wait for rows that are gone', async () => {
  const { wrapper } = await openTestScope();
  const seen = new Set<string>();
  const { result, rerender } = renderHook(
    ({ most }) => {
      const { rows, total, isLoading } = useNumbers(most);
      // A render that combined the old rows with the new total, such as "10 of 2", would add an
      // entry of its own.
      if (!isLoading) seen.add(`${rows.length} of ${total}`);
      return { total };
    },
    { wrapper, initialProps: { most: 9 } },
  );
  // With -1 no number matches, so the list is empty and its total is 0.
  for (const most of [9, 1, -1, 4]) {
    rerender({ most });
    await waitFor(() => expect(result.current.total).toBe(most + 1));
  }
  expect([...seen]).toEqual(['10 of 10', '2 of 2', '0 of 0', '5 of 5']);
});
