import { randomBytes } from 'node:crypto';
import { Perm } from '@/domain/company/permissions';
import { hashToken } from '../auth/hashToken';
import { Problem } from '../http/problem';
import type { Store } from '../store/store';
import { type Membership, membershipOrProblem } from '../team/membership';

const lifeMs = 15 * 60_000;
/** How long an expired session is kept. Until then the app is told that it has expired, and not that it is unknown. */
const rememberedMs = 24 * 3600_000;

export const aiSessionTables = [
  `CREATE TABLE ai_sessions (
    hash TEXT PRIMARY KEY,
    /** Signing out ends the conversation too. */
    session_id TEXT NOT NULL REFERENCES sessions (id) ON DELETE CASCADE,
    user_id TEXT NOT NULL,
    company_id TEXT NOT NULL,
    lang TEXT NOT NULL,
    expires_ms INTEGER NOT NULL,
    closed INTEGER NOT NULL DEFAULT 0
  ) STRICT, WITHOUT ROWID;
  CREATE INDEX ai_sessions_session ON ai_sessions (session_id);`,
];

/** A member's conversation with the assistant. */
export interface GatewaySession {
  readonly hash: string;
  readonly userId: string;
  readonly companyId: string;
  /** The language in which the assistant asks back. */
  readonly lang: string;
  readonly expiresMs: number;
  readonly closed: number;
}

/** An error of the assistant's routes. The app reads its code from `type`. */
export const gatewayProblem = (status: number, code: `ai.${string}`, detail: string) =>
  new Problem(status, code, detail, { type: code });

export function openGatewaySession(store: Store, signInId: string, { userId, companyId }: Membership, lang: string) {
  const token = randomBytes(32).toString('base64url');
  const expires = Date.now() + lifeMs;
  store.transaction(() => {
    store.run('DELETE FROM ai_sessions WHERE expires_ms < ?', Date.now() - rememberedMs);
    const sql = 'INSERT INTO ai_sessions VALUES (?, ?, ?, ?, ?, ?, 0)';
    store.run(sql, hashToken(token), signInId, userId, companyId, lang, expires);
  });
  return { token, expires_at: new Date(expires).toISOString() };
}

const SESSION_SQL = `SELECT hash, user_id AS userId, company_id AS companyId, lang, expires_ms AS expiresMs, closed
  FROM ai_sessions WHERE hash = ?`;

/**
 * The open session of a token. Throws if it cannot be used, e.g. because it has expired. `asOfMs` is when the question
 * began, since a session may expire while the user speaks.
 */
export function gatewaySessionOf(store: Store, token: string, asOfMs = Date.now()): GatewaySession {
  const session = store.get<GatewaySession>(SESSION_SQL, hashToken(token));
  if (!session) throw gatewayProblem(401, 'ai.unauthorized', 'Open a session first.');
  if (session.expiresMs <= asOfMs) throw gatewayProblem(401, 'ai.session_expired', 'This session has run out.');
  // The member's role may have changed since the session was opened.
  membershipOrProblem(store, session.companyId, session.userId, Perm.assistantUse);
  if (session.closed) throw gatewayProblem(409, 'ai.session_closed', 'This session has had its outcome.');
  return session;
}

export const closeGatewaySession = (store: Store, { hash }: GatewaySession) =>
  store.run('UPDATE ai_sessions SET closed = 1 WHERE hash = ?', hash);
