import type { Store } from '../store/store';
import { columnEditTables } from './columnEdits';
import { numberAnew } from './forgotten';
import { listEditTables } from './listEdits';
import { refusedRowTables } from './refusedNames';
import { syncTokenTables } from './syncTokens';
import { uploadTables } from './uploads';

export function openSync(store: Store): void {
  store.migrate('uploads', uploadTables);
  store.migrate('sync_tokens', syncTokenTables);
  store.migrate('column_edits', columnEditTables);
  store.migrate('list_edits', listEditTables);
  store.migrate('refused_rows', refusedRowTables);
  numberAnew(store);
}
