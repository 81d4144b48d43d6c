/*
 * Copies the store's whole SQLite database to a temporary file, and on request replaces the
 * contents of four tables with the copied rows, then calls `numberAnew`. Rows written to these
 * tables after the copy are lost.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { onTestFinished, vi } from 'vitest';
import type { Store } from '@/service/store/store';
import { numberAnew } from '@/service/sync/forgotten';

export type Clock = 'right' | 'empty';

/** Makes a backup of the store. Returns a function that restores the companies' data from the backup. */
export function backUp(store: Store, clock: Clock = 'right'): () => void {
  const folder = mkdtempSync(join(tmpdir(), 'kelvara-copy-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const file = join(folder, 'copy.db');
  store.run('VACUUM INTO ?', file);
  return () => {
    store.run('ATTACH ? AS copy', file);
    for (const table of ['company_rows', 'buckets', 'uploads', 'column_edits']) {
      store.run(`DELETE FROM main.${table}`);
      store.run(`INSERT INTO main.${table} SELECT * FROM copy.${table}`);
    }
    store.run('DETACH copy');
    // Affects a single call of `Date.now`, the next one. Later calls tell the real time again.
    if (clock === 'empty') vi.spyOn(Date, 'now').mockReturnValueOnce(Date.UTC(2015, 0));
    numberAnew(store, true);
  };
}
