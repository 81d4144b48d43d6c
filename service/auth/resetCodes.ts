import { randomInt } from 'node:crypto';
import { Problem } from '../http/problem';
import type { Store } from '../store/store';
import { hashPassword } from './passwords';
import { askerOf, type Place } from './places';
import { countTry, forgetAllTries } from './tries';
import { userByEmail } from './users';

const minutes = 15;
/** Over all who try. Each asker has fewer. */
const wrongTries = 20;
/** Whoever asks again and again must not fill the log. */
const toldEveryMs = 30_000;

interface SentCode {
  readonly code: string;
  expiresMs: number;
  toldMs: number;
  wrong: number;
}

/** By user. Nothing of them is written down but in the log, and after a restart one asks again. */
const sent = new WeakMap<Store, Map<string, SentCode>>();

function codesOf(store: Store): Map<string, SentCode> {
  const codes = sent.get(store) ?? new Map<string, SentCode>();
  sent.set(store, codes);
  return codes;
}

function liveCode(store: Store, userId: string): SentCode | null {
  const code = codesOf(store).get(userId);
  return code && code.expiresMs > Date.now() && code.wrong < wrongTries ? code : null;
}

/**
 * There is no mail here: whoever runs the service reads the code in its log. Asked for again it stays the same, or a stranger
 * who keeps asking would make the owner's code worthless.
 */
export function sendResetCode(store: Store, email: string): void {
  const user = userByEmail(store, email);
  if (!user) return;
  const now = Date.now();
  const code = liveCode(store, user.id) ?? {
    code: `${randomInt(1_000_000)}`.padStart(6, '0'),
    expiresMs: 0,
    toldMs: 0,
    wrong: 0,
  };
  codesOf(store).set(user.id, code);
  code.expiresMs = now + minutes * 60_000;
  if (now - code.toldMs < toldEveryMs) return;
  code.toldMs = now;
  console.log(`The code to reset the password of ${email} is ${code.code}. It works for ${minutes} minutes.`);
}

interface Reset {
  readonly email: string;
  readonly code: string;
  readonly password: string;
}

/** Signs out every device of the user as well: one of them may be why the password had to change. */
export async function resetPassword(store: Store, { email, code, password }: Reset, place: Place): Promise<void> {
  const { tries, queue } = askerOf(store, email, place);
  countTry(store, `reset ${tries}`, new Problem(429, 'TOO_MANY_ATTEMPTS', 'Wait a few minutes.'));
  const wrong = new Problem(422, 'RESET_CODE_INVALID', 'The code is wrong or too old.');
  const user = userByEmail(store, email);
  const live = user && liveCode(store, user.id);
  if (!live) throw wrong;
  if (live.code !== code) {
    live.wrong += 1;
    throw wrong;
  }
  const hash = await hashPassword(password, queue);
  // Taking the code away is what lets only one of two requests use it.
  if (liveCode(store, user.id) !== live || !codesOf(store).delete(user.id)) throw wrong;
  store.transaction(() => {
    store.run('UPDATE users SET password = ? WHERE id = ?', hash, user.id);
    store.run('DELETE FROM sessions WHERE user_id = ?', user.id);
    // The device that locked itself out names itself when it signs in, and not here.
    for (const what of ['login', 'reset']) forgetAllTries(store, `${what} ${email}`);
  });
}
