import type { Store } from '../store';
import { sessionTables } from './sessions';

const userTables = [
  `CREATE TABLE users (
    id TEXT PRIMARY KEY,
    /** In lower case: people write their address as they like. */
    email TEXT NOT NULL UNIQUE,
    name TEXT NOT NULL,
    account_type TEXT NOT NULL,
    password TEXT NOT NULL,
    created_at TEXT NOT NULL
  ) STRICT;`,
];

export function openUsers(store: Store): void {
  store.migrate('users', userTables);
  store.migrate('sessions', sessionTables);
}
