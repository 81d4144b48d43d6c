import { randomBytes } from 'node:crypto';
import type { Context } from 'hono';
import { createMiddleware } from 'hono/factory';
import { v7 } from 'uuid';
import { Problem } from '../http/problem';
import type { Store } from '../store/store';
import { hashToken } from './hashToken';

export interface User {
  readonly id: string;
  readonly email: string;
  readonly name: string;
  readonly accountType: string;
  readonly sessionId: string;
  /** Id of the device that signed in. */
  readonly deviceId: string;
}

/** What `requireUser` adds to the context of the following routes. */
export interface SignedIn {
  user: User;
}

const hour = 3600_000;
const accessLifeMs = hour;
/** Half a year, since a shop may be offline for a whole season. */
const refreshLifeMs = 180 * 24 * hour;
/**
 * How long a replaced token still works. Two tabs of one browser share their tokens, and may both renew them at the
 * same moment.
 */
const overlapMs = 60_000;

/**
 * How long the service remembers a replaced token. If somebody still uses it after `overlapMs`, a token of the session
 * was stolen.
 */
const copiesKnownMs = 30 * 24 * hour;

export const sessionTables = [
  `CREATE TABLE sessions (
    id TEXT PRIMARY KEY,
    user_id TEXT NOT NULL REFERENCES users (id) ON DELETE CASCADE,
    device TEXT NOT NULL,
    created_at TEXT NOT NULL
  ) STRICT;
  CREATE INDEX sessions_user ON sessions (user_id);
  CREATE TABLE tokens (
    hash TEXT PRIMARY KEY,
    session_id TEXT NOT NULL REFERENCES sessions (id) ON DELETE CASCADE,
    kind TEXT NOT NULL,
    expires_ms INTEGER NOT NULL,
    /** Hash of the refresh token that this one replaces. Null once a token of the pair was used. */
    renews TEXT,
    /** 1 if a later pair is in use. Only a thief would use this token after the overlap. */
    renewed INTEGER NOT NULL DEFAULT 0
  ) STRICT, WITHOUT ROWID;
  CREATE INDEX tokens_session ON tokens (session_id);`,
  // Tokens issued together form a pair. `ends_ms` is when a pair expires because another pair of the session is in use.
  `ALTER TABLE tokens ADD COLUMN pair TEXT NOT NULL DEFAULT '';
  ALTER TABLE tokens ADD COLUMN ends_ms INTEGER;
  UPDATE tokens SET pair = COALESCE(renews, '');`,
];

interface Token {
  readonly session_id: string;
  readonly expires_ms: number;
  readonly renews: string | null;
  readonly renewed: number;
  readonly pair: string;
  readonly ends_ms: number | null;
}

export interface WireTokens {
  readonly access_token: string;
  readonly refresh_token: string;
  readonly expires_in: number;
}

const ENDED_SQL = `DELETE FROM sessions
  WHERE NOT EXISTS (SELECT 1 FROM tokens WHERE session_id = sessions.id AND expires_ms >= ?)`;

export function startSession(store: Store, userId: string, device: object): WireTokens {
  const id = v7();
  return store.transaction(() => {
    store.run(ENDED_SQL, Date.now());
    const now = new Date().toISOString();
    store.run('INSERT INTO sessions VALUES (?, ?, ?, ?)', id, userId, JSON.stringify(device), now);
    return issue(store, id, null);
  });
}

function issue(store: Store, sessionId: string, renews: string | null, endsMs: number | null = null): WireTokens {
  const now = Date.now();
  const pair = v7();
  const sql = 'DELETE FROM tokens WHERE session_id = ? AND expires_ms < ?';
  store.run(`${sql} AND renewed = 0`, sessionId, now);
  store.run(sql, sessionId, now - copiesKnownMs);
  const owner = store.get<{ user_id: string }>('SELECT user_id FROM sessions WHERE id = ?', sessionId)?.user_id;
  const add = (kind: 'access' | 'refresh', lifeMs: number) => {
    const token = `${owner}.${randomBytes(32).toString('base64url')}`;
    const insert = `INSERT INTO tokens (hash, session_id, kind, expires_ms, renews, pair, ends_ms)
      VALUES (?, ?, ?, ?, ?, ?, ?)`;
    store.run(insert, hashToken(token), sessionId, kind, now + lifeMs, renews, pair, endsMs);
    return token;
  };
  return {
    access_token: add('access', accessLifeMs),
    refresh_token: add('refresh', refreshLifeMs),
    expires_in: accessLifeMs / 1000,
  };
}

const TOKEN_SQL = 'SELECT * FROM tokens WHERE hash = ? AND kind = ?';

const isOver = ({ expires_ms, ends_ms }: Token) => Math.min(expires_ms, ends_ms ?? expires_ms) < Date.now();

/**
 * Call this whenever a token is used. The client has then received the pair of tokens to which this token belongs, so
 * the session's other pairs expire soon.
 */
function retireOthers(store: Store, { session_id: sessionId, pair, renews, renewed, ends_ms }: Token): void {
  if (renewed || (!renews && !ends_ms)) return;
  const end = ends_ms ?? Date.now() + overlapMs;
  const others = 'session_id = ? AND pair <> ? AND renewed = 0';
  store.transaction(() => {
    const before = `UPDATE tokens SET renewed = 1, expires_ms = MIN(expires_ms, ?)
      WHERE ${others} AND pair = (SELECT pair FROM tokens WHERE hash = ?)`;
    store.run(before, end, sessionId, pair, renews);
    store.run(`UPDATE tokens SET ends_ms = COALESCE(ends_ms, ?) WHERE ${others}`, end, sessionId, pair);
    store.run('UPDATE tokens SET renews = NULL, ends_ms = NULL WHERE session_id = ? AND pair = ?', sessionId, pair);
  });
}

/**
 * Whether the service has the user to whom a refresh token belongs. Tokens from earlier versions do not contain the
 * user's id: for them, the result is true if the service has any user.
 */
function isOfKnownUser(store: Store, refreshToken: string): boolean {
  const [id = '', secret] = refreshToken.split('.');
  return store.get('SELECT 1 FROM users WHERE id = ? OR ?', id, secret ? 0 : 1) !== undefined;
}

/**
 * Exchanges a refresh token for new tokens. The old one works at least until the new ones are used, since the answer
 * may get lost.
 */
export function renewSession(store: Store, refreshToken: string): WireTokens {
  const hash = hashToken(refreshToken);
  const token = store.get<Token>(TOKEN_SQL, hash, 'refresh');
  // If the service has lost its database, it must not answer 401. The app would sign the user out, and nobody could
  // open the data that is left on the device.
  if (!token && !isOfKnownUser(store, refreshToken)) {
    throw new Problem(503, 'USER_UNKNOWN', 'This service does not know whose session that is.');
  }
  if (!token) throw new Problem(401, 'SESSION_REVOKED', 'This session has ended. Sign in again.');
  if (isOver(token)) {
    // The app stops using a replaced token within `overlapMs`. Later use means that a token was stolen, so the whole
    // session ends.
    const isCopy = token.renewed || token.ends_ms;
    if (isCopy) endSession(store, token.session_id);
    const code = isCopy ? 'SESSION_REVOKED' : 'REFRESH_TOKEN_EXPIRED';
    throw new Problem(401, code, 'This session has ended. Sign in again.');
  }
  return store.transaction(() => {
    retireOthers(store, token);
    return issue(store, token.session_id, hash, token.renewed ? token.expires_ms : null);
  });
}

export function sessionOfRefreshToken(store: Store, refreshToken: string): string | null {
  return store.get<Token>(TOKEN_SQL, hashToken(refreshToken), 'refresh')?.session_id ?? null;
}

export const endSession = (store: Store, id: string) => store.run('DELETE FROM sessions WHERE id = ?', id);

const USER_SQL = `SELECT users.id, email, name, account_type AS accountType, sessions.id AS sessionId,
    device ->> 'device_id' AS deviceId
  FROM sessions JOIN users ON users.id = sessions.user_id WHERE sessions.id = ?`;

export function userOf(store: Store, accessToken: string): User | null {
  const token = store.get<Token>(TOKEN_SQL, hashToken(accessToken), 'access');
  if (!token || isOver(token)) return null;
  retireOthers(store, token);
  return store.get<User>(USER_SQL, token.session_id) ?? null;
}

export function userOrProblem(store: Store, { req }: Context): User {
  const [, token = ''] = /^Bearer (.+)$/i.exec(req.header('Authorization') ?? '') ?? [];
  const user = token ? userOf(store, token) : null;
  if (!user) throw new Problem(401, 'NOT_SIGNED_IN', 'Sign in first.');
  return user;
}

/** Answers 401 unless the user is signed in. Sets `c.var.user` for the following routes. */
export const requireUser = (store: Store) =>
  createMiddleware<{ Variables: SignedIn }>(async (c, next) => {
    c.set('user', userOrProblem(store, c));
    await next();
  });

/**
 * Throws if a session acts for another device than the one on which it was started. Members can read the ids of other
 * devices, and could otherwise act for them, e.g. ask for bill numbers in their name.
 */
export function assertOwnDevice(user: User, deviceId: string): void {
  if (deviceId !== user.deviceId) throw new Problem(403, 'DEVICE_MISMATCH', 'This session belongs to another device.');
}
