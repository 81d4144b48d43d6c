import { expect, test } from 'vitest';
import { helpTopicRows } from '../company/help/helpTopics';
import { Store } from '../store/store';
import { serverTables } from './serverTables';

test('the rows that all companies share reach the server database unchanged, including quotes', () => {
  const store = new Store(':memory:');
  store.run('CREATE TABLE help_topics (id TEXT PRIMARY KEY, key TEXT, locale TEXT, title TEXT, body TEXT)');
  const statements = serverTables().match(/^INSERT INTO help_topics[\s\S]*?;$/gm) ?? [];
  for (const sql of [...statements, ...statements]) store.run(sql);
  const stored = store.all<{ id: string; body: string }>('SELECT id, body FROM help_topics ORDER BY rowid');
  expect(stored).toEqual(helpTopicRows.map(({ id, data }) => ({ id, body: data.body })));
});
