import { randomInt } from 'node:crypto';
import { Problem } from '../http/problem';
import type { Store } from '../store/store';
import { hashPassword } from './passwords';
import { askerOf, type Place } from './places';
import { countTry, forgetAllTries } from './tries';
import { userByEmail } from './users';

const minutes = 15;
/** How many wrong guesses of one code all senders together may make. `countTry` sets a lower limit for each sender. */
const maxWrongTries = 20;
/** How often a code may be logged, so that repeated requests cannot fill the log. */
const logIntervalMs = 30_000;

interface SentCode {
  readonly code: string;
  expiresMs: number;
  loggedMs: number;
  wrong: number;
}

/** The codes by user. They are kept in memory only, so a user has to ask for a new one after a restart. */
const codesByStore = new WeakMap<Store, Map<string, SentCode>>();

function codesOf(store: Store): Map<string, SentCode> {
  const codes = codesByStore.get(store) ?? new Map<string, SentCode>();
  codesByStore.set(store, codes);
  return codes;
}

function liveCode(store: Store, userId: string): SentCode | null {
  const code = codesOf(store).get(userId);
  return code && code.expiresMs > Date.now() && code.wrong < maxWrongTries ? code : null;
}

/**
 * Prints a reset code in the service's log, since the service sends no mail. As long as a code works, further requests
 * get the same code: otherwise a stranger could keep making the owner's code invalid.
 */
export function sendResetCode(store: Store, email: string): void {
  const user = userByEmail(store, email);
  if (!user) return;
  const now = Date.now();
  const code = liveCode(store, user.id) ?? {
    code: `${randomInt(1_000_000)}`.padStart(6, '0'),
    expiresMs: 0,
    loggedMs: 0,
    wrong: 0,
  };
  codesOf(store).set(user.id, code);
  code.expiresMs = now + minutes * 60_000;
  if (now - code.loggedMs < logIntervalMs) return;
  code.loggedMs = now;
  console.log(`The code to reset the password of ${email} is ${code.code}. It works for ${minutes} minutes.`);
}

interface Reset {
  readonly email: string;
  readonly code: string;
  readonly password: string;
}

/** Sets a new password and ends all sessions of the user, since somebody else may be using one of them. */
export async function resetPassword(store: Store, { email, code, password }: Reset, place: Place): Promise<void> {
  const { tries, queue } = askerOf(store, email, place);
  countTry(store, `reset ${tries}`, new Problem(429, 'TOO_MANY_ATTEMPTS', 'Wait a few minutes.'));
  const wrong = new Problem(422, 'RESET_CODE_INVALID', 'The code is wrong or too old.');
  const user = userByEmail(store, email);
  const sentCode = user && liveCode(store, user.id);
  if (!sentCode) throw wrong;
  if (sentCode.code !== code) {
    sentCode.wrong += 1;
    throw wrong;
  }
  const hash = await hashPassword(password, queue);
  // Of two requests with the same code, only the one that deletes it may continue.
  if (liveCode(store, user.id) !== sentCode || !codesOf(store).delete(user.id)) throw wrong;
  store.transaction(() => {
    store.run('UPDATE users SET password = ? WHERE id = ?', hash, user.id);
    store.run('DELETE FROM sessions WHERE user_id = ?', user.id);
    // Forgets the attempts from all devices, since it is not known here which device is locked.
    for (const what of ['login', 'reset']) forgetAllTries(store, `${what} ${email}`);
  });
}
