/*
 * Checks the opened test database against `tableColumns`, and that writes to local-only tables
 * queue nothing for upload.
 */
import { expect, test } from 'vitest';
import { openTestDatabase } from '../testing/openTestDatabase';
import { tableColumns } from './schema';

test('the database has every table, with exactly the columns of the schema', async () => {
  const db = await openTestDatabase();
  // PowerSync exposes its tables as views, so the table names are read from the views.
  const views = await db.getAll("SELECT name FROM sqlite_master WHERE type = 'view' AND name NOT LIKE 'ps_%'");
  expect(views.map((view) => view.name).sort()).toEqual(Object.keys(tableColumns).sort());
  for (const [table, columns] of Object.entries(tableColumns)) {
    const stored = await db.getAll(`SELECT name FROM pragma_table_info('${table}')`);
    // Compares the order of the columns too, with `id` first. The table name is included so that a
    // failure shows which table differs.
    expect([table, stored.map((column) => column.name)]).toEqual([table, [...columns]]);
  }
});

test('changes to local-only tables are never uploaded', async () => {
  const db = await openTestDatabase();
  await db.execute("INSERT INTO report_cache (id, cache_key, result) VALUES (uuid(), 'sales', '{}')");
  await db.execute("INSERT INTO rejected_documents (id, doc_type) VALUES ('r', 'sale')");
  expect(await db.getNextCrudTransaction()).toBeNull();
  // The row must still be stored, or the empty queue would prove little.
  expect(await db.get('SELECT result FROM report_cache')).toEqual({ result: '{}' });
});
