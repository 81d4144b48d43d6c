import { v7 } from 'uuid';
import * as v from 'valibot';
import { Problem } from '../http/problem';
import type { Store } from '../store/store';
import { hashPassword } from './passwords';
import { placeTables } from './places';
import { sessionTables } from './sessions';
import { triesTables } from './tries';

const userTables = [
  `CREATE TABLE users (
    id TEXT PRIMARY KEY,
    /** In lower case, since people do not always type their address in the same way. */
    email TEXT NOT NULL UNIQUE,
    name TEXT NOT NULL,
    account_type TEXT NOT NULL,
    password TEXT NOT NULL,
    created_at TEXT NOT NULL
  ) STRICT;
  CREATE TABLE reset_codes (
    user_id TEXT PRIMARY KEY REFERENCES users (id) ON DELETE CASCADE,
    code TEXT NOT NULL,
    expires_ms INTEGER NOT NULL
  ) STRICT, WITHOUT ROWID;`,
];

export function openUsers(store: Store): void {
  store.migrate('users', userTables);
  store.migrate('sessions', sessionTables);
  store.migrate('tries', triesTables);
  store.migrate('places', placeTables);
}

export const Email = v.pipe(
  v.string(),
  v.trim(),
  v.toLowerCase(),
  v.maxLength(254),
  v.regex(/^[^\s@]+@[^\s@]+$/, 'Not an e-mail address'),
);
export const PersonName = v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(200));
export const NewPassword = v.pipe(v.string(), v.minLength(10), v.maxLength(128));

interface NewUser {
  readonly email: string;
  readonly name: string;
  readonly password: string;
  readonly accountType: 'seller' | 'ca';
  /** Names the sender, see `hashPassword`. */
  readonly queue: string;
}

export interface UserRow {
  readonly id: string;
  readonly email: string;
  readonly name: string;
  readonly account_type: string;
  readonly password: string;
}

/** `email` must have passed the `Email` schema, which turns it into lower case. */
export const userByEmail = (store: Store, email: string) =>
  store.get<UserRow>('SELECT * FROM users WHERE email = ?', email);

/** Gives the new user's id. */
export async function createUser(store: Store, user: NewUser): Promise<string> {
  const { email, name, password, accountType, queue } = user;
  const id = v7();
  const hash = await hashPassword(password, queue);
  const sql = 'INSERT INTO users VALUES (?, ?, ?, ?, ?, ?) ON CONFLICT (email) DO NOTHING';
  const added = store.run(sql, id, email, name, accountType, hash, new Date().toISOString());
  if (added === 0) throw new Problem(409, 'EMAIL_TAKEN', 'There is an account with this e-mail address.');
  return id;
}
