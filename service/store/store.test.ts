import { copyFileSync, mkdtempSync, readdirSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { Store } from './store';

test('after a downgrade and a new upgrade the tables are as before', () => {
  const store = new Store(':memory:');
  const older = ['CREATE TABLE bills (id TEXT) STRICT'];
  const newer = [...older, 'ALTER TABLE bills ADD COLUMN number TEXT'];
  for (const steps of [newer, older, newer]) store.migrate('bills', steps);
  store.run('INSERT INTO bills VALUES (?, ?)', 'a', 'INV-1');
  expect(store.all('SELECT * FROM bills')).toEqual([{ id: 'a', number: 'INV-1' }]);
});

test.skipIf(process.platform === 'win32')('no other user of the machine can read an old or a new database file', () => {
  const folder = mkdtempSync(join(tmpdir(), 'kelvara-store-'));
  writeFileSync(join(folder, 'old.db'), '', { mode: 0o644 });
  const stores = ['old.db', 'new.db'].map((name) => new Store(join(folder, name)));
  onTestFinished(() => {
    for (const store of stores) store.close();
    rmSync(folder, { recursive: true });
  });
  expect(readdirSync(folder).map((name) => statSync(join(folder, name)).mode & 0o777)).toEqual(Array(6).fill(0o600));
});

test('a restored copy ignores the -wal file of the lost database', () => {
  const folder = mkdtempSync(join(tmpdir(), 'kelvara-store-'));
  const lost = new Store(join(folder, 'lost.db'));
  lost.run('CREATE TABLE bills (number TEXT)');
  lost.run('VACUUM INTO ?', join(folder, 'copy.db'));
  lost.run("INSERT INTO bills VALUES ('1')");
  copyFileSync(join(folder, 'lost.db-wal'), join(folder, 'copy.db-wal'));
  const copy = new Store(join(folder, 'copy.db'));
  onTestFinished(() => {
    for (const store of [lost, copy]) store.close();
    rmSync(folder, { recursive: true });
  });
  expect(copy.all('SELECT * FROM bills')).toEqual([]);
});
