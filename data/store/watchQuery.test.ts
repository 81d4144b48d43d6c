/*
 * Checks when `watchQuery` delivers results and errors. The first two tests use a real test
 * database and wait for its change notices. The last one replaces the database with a stub, so
 * that the test itself decides when a change happens and in which order the reads finish.
 */
import { expect, test, vi } from 'vitest';
import { openTestDatabase } from '../testing/openTestDatabase';
import type { Row } from './database';
import { text } from './rowReaders';
import { watchQuery } from './watchQuery';

const query = { sql: 'SELECT code FROM units ORDER BY code', params: [] };
const codes = (rows: readonly Row[]) => rows.map((row) => text(row, 'code'));

test('a watched query runs again after every change of its table, until it is stopped', async () => {
  const db = await openTestDatabase();
  const seen: string[][] = [];
  const stop = watchQuery(db, query, codes, (list) => seen.push(list));
  // Waits for the empty first result, so that the inserts count as a later change.
  await vi.waitFor(() => expect(seen).toEqual([[]]));
  await db.writeTransaction(async (tx) => {
    await tx.execute("INSERT INTO units (id, code) VALUES ('b', 'BOX')");
    await tx.execute("INSERT INTO units (id, code) VALUES ('p', 'PCS')");
  });
  // Two inserts in one transaction give a single new result.
  await vi.waitFor(() => expect(seen).toEqual([[], ['BOX', 'PCS']]));

  stop();
  const other = vi.fn();
  watchQuery(db, query, codes, other);
  await db.execute("DELETE FROM units WHERE id = 'b'");
  // Once the second watcher has seen the deletion, the stopped one would have had its chance too,
  // which gives the count below its meaning.
  await vi.waitFor(() => expect(other).toHaveBeenLastCalledWith(['PCS']));
  expect(seen).toHaveLength(2);
});

test('failures are reported, and the query is still watched', async () => {
  const db = await openTestDatabase();
  const failed = vi.fn();
  watchQuery(db, { sql: 'SELECT * FROM nowhere', params: [] }, codes, vi.fn(), failed);
  await vi.waitFor(() => expect(failed).toHaveBeenCalledOnce());

  // Throws on the first result only, so the next change can show that watching goes on.
  const result = vi.fn().mockImplementationOnce(() => {
    throw new Error('the list broke');
  });
  watchQuery(db, query, codes, result, failed);
  await vi.waitFor(() => expect(failed).toHaveBeenLastCalledWith(new Error('the list broke')));
  await db.execute("INSERT INTO units (id, code) VALUES ('p', 'PCS')");
  await vi.waitFor(() => expect(result).toHaveBeenLastCalledWith(['PCS']));
});

test('an older result never replaces a newer one, and no result arrives after the stop', async () => {
  // Each read leaves its `resolve` here, to be answered later in any order.
  const answers: ((rows: Row[]) => void)[] = [];
  let run: () => unknown = () => {};
  const db = {
    resolveTables: async () => ['units'],
    getAll: () => new Promise<Row[]>((resolve) => answers.push(resolve)),
    onChange: (handler: { onChange: () => unknown }) => {
      run = handler.onChange;
      return () => {};
    },
  };
  const seen = vi.fn();
  const stop = watchQuery(db as never, query, codes, seen);
  // Until the handler is registered, `run` returns undefined. Each attempt may start a read, so
  // the answers are counted from the end.
  await vi.waitFor(() => expect(run()).toBeInstanceOf(Promise));
  const runs = [run(), run()];
  answers.at(-1)?.([{ code: 'new' }]);
  await runs[1];
  // The older read is answered last, and its rows must be dropped.
  answers.at(-2)?.([{ code: 'old' }]);
  await runs[0];
  expect(seen.mock.calls).toEqual([[['new']]]);

  const last = run();
  stop();
  answers.at(-1)?.([{ code: 'late' }]);
  // Waits until the late answer has been handled before counting calls.
  await last;
  expect(seen).toHaveBeenCalledOnce();
});
