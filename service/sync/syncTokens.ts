/*
 * Gives a signed-in user's device a random token for one hour and later finds the user, company
 * and device again from it. Only the hash is stored, so the plain token exists just in what
 * issueSyncToken returns. readerOf hashes the token a client sends and looks that up;
 * isReaderKnown repeats the lookup with the hash in the reader, so it can be asked later without
 * the token.
 */
import { randomBytes } from 'node:crypto';
import { hashToken } from '../auth/hashToken';
import { Problem } from '../http/problem';
import type { Store } from '../store/store';
import type { SyncedDevice } from './uploads';

const lifeMs = 3600_000;

export const syncTokenTables = [
  `CREATE TABLE sync_tokens (
    hash TEXT PRIMARY KEY,
    /** When the session ends, its sync tokens are deleted and its streams end. */
    session_id TEXT NOT NULL REFERENCES sessions (id) ON DELETE CASCADE,
    user_id TEXT NOT NULL,
    company_id TEXT NOT NULL,
    device_id TEXT NOT NULL,
    expires_ms INTEGER NOT NULL
  ) STRICT, WITHOUT ROWID;
  CREATE INDEX sync_tokens_session ON sync_tokens (session_id);`,
];

/** The user, company and device for which a sync token was issued. */
export interface SyncReader extends SyncedDevice {
  readonly userId: string;
  readonly expiresMs: number;
  readonly hash: string;
}

export function issueSyncToken(
  store: Store,
  user: { readonly id: string; readonly sessionId: string },
  { companyId, deviceId }: SyncedDevice,
) {
  const token = randomBytes(32).toString('base64url');
  const expires = Date.now() + lifeMs;
  // Expired rows are cleared whenever a new token is stored, so this table needs no cleanup job of
  // its own.
  store.transaction(() => {
    store.run('DELETE FROM sync_tokens WHERE expires_ms < ?', Date.now());
    // The values have no column names, so their order must follow CREATE TABLE above.
    const sql = 'INSERT INTO sync_tokens VALUES (?, ?, ?, ?, ?, ?)';
    store.run(sql, hashToken(token), user.sessionId, user.id, companyId, deviceId, expires);
  });
  return { token, expires_at: new Date(expires).toISOString() };
}

const READER_SQL = `SELECT user_id AS userId, company_id AS companyId, device_id AS deviceId, expires_ms AS expiresMs, hash
  FROM sync_tokens WHERE hash = ? AND expires_ms > ?`;

/** The sync client sends its token as "Token …", other clients as "Bearer …". */
export function readerOf(store: Store, authorization = ''): SyncReader {
  const [, token = ''] = /^(?:Token|Bearer) (.+)$/i.exec(authorization) ?? [];
  // Unknown, expired and deleted tokens all find no row here and get the same 401.
  const reader = store.get<SyncReader>(READER_SQL, hashToken(token), Date.now());
  if (!reader) throw new Problem(401, 'SYNC_TOKEN_EXPIRED', 'Ask for a new sync token.');
  return reader;
}

/** False once the token has expired or its session has ended. */
export const isReaderKnown = (store: Store, { hash }: SyncReader) =>
  store.get('SELECT 1 FROM sync_tokens WHERE hash = ? AND expires_ms > ?', hash, Date.now()) !== undefined;
