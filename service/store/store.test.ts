import { expect, test } from 'vitest';
import { Store } from './store';

test('a version that was taken back for a while finds its tables as it left them', () => {
  const store = new Store(':memory:');
  const older = ['CREATE TABLE bills (id TEXT) STRICT'];
  const newer = [...older, 'ALTER TABLE bills ADD COLUMN number TEXT'];
  for (const steps of [newer, older, newer]) store.migrate('bills', steps);
  store.run('INSERT INTO bills VALUES (?, ?)', 'a', 'INV-1');
  expect(store.all('SELECT * FROM bills')).toEqual([{ id: 'a', number: 'INV-1' }]);
});
