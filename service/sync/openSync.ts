import type { Store } from '../store/store';
import { syncTokenTables } from './syncTokens';
import { uploadTables } from './uploads';

export function openSync(store: Store): void {
  store.migrate('uploads', uploadTables);
  store.migrate('sync_tokens', syncTokenTables);
}
