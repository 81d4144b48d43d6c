import type { Problem } from '../http/problem';
import type { Store } from '../store/store';

const maxTries = 5;
const forgottenAfterMs = 15 * 60_000;

export const triesTables = [
  `CREATE TABLE tries (
    what TEXT PRIMARY KEY,
    made INTEGER NOT NULL,
    until_ms INTEGER NOT NULL
  ) STRICT, WITHOUT ROWID;`,
];

/**
 * Counts an attempt before it is checked, so that guesses sent at the same moment count one by one. Throws `refusal`
 * after too many attempts.
 */
export function countTry(store: Store, what: string, refusal: Problem): void {
  store.transaction(() => {
    const now = Date.now();
    store.run('DELETE FROM tries WHERE until_ms < ?', now);
    const made = store.get<{ made: number }>('SELECT made FROM tries WHERE what = ?', what)?.made ?? 0;
    if (made >= maxTries) throw refusal;
    store.run('INSERT OR REPLACE INTO tries VALUES (?, ?, ?)', what, made + 1, now + forgottenAfterMs);
  });
}

export const forgetTries = (store: Store, what: string) => store.run('DELETE FROM tries WHERE what = ?', what);

/** Forgets all attempts whose name begins with `what`, e.g. those to sign in to one account from any device. */
export const forgetAllTries = (store: Store, what: string) =>
  store.run(`DELETE FROM tries WHERE INSTR(what || ' ', ?) = 1`, `${what} `);
