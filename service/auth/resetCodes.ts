import { randomInt } from 'node:crypto';
import { Problem } from '../http/problem';
import type { Store } from '../store/store';
import { hashPassword, passwordFits } from './passwords';
import { countTry, forgetTries } from './tries';
import { userByEmail } from './users';

const minutes = 15;
const tooMany = new Problem(429, 'TOO_MANY_ATTEMPTS', 'Wait a few minutes.');

/** There is no mail here: whoever runs the service reads the code in its log. */
export async function sendResetCode(store: Store, email: string): Promise<void> {
  countTry(store, `code ${email}`, tooMany);
  const code = `${randomInt(1_000_000)}`.padStart(6, '0');
  const hash = await hashPassword(code);
  const user = userByEmail(store, email);
  if (!user) return;
  const expires = Date.now() + minutes * 60_000;
  store.run('INSERT OR REPLACE INTO reset_codes VALUES (?, ?, ?)', user.id, hash, expires);
  console.log(`The code to reset the password of ${email} is ${code}. It works for ${minutes} minutes.`);
}

/** Signs out every device of the user as well: one of them may be why the password had to change. */
export async function resetPassword(store: Store, email: string, code: string, password: string): Promise<void> {
  countTry(store, `reset ${email}`, tooMany);
  const user = userByEmail(store, email);
  const sql = 'SELECT code FROM reset_codes WHERE user_id = ? AND expires_ms > ?';
  const sent = user && store.get<{ code: string }>(sql, user.id, Date.now());
  const [fits, hash] = await Promise.all([passwordFits(code, sent?.code), hashPassword(password)]);
  store.transaction(() => {
    // Taking the code away is what lets only one of two requests use it.
    const used = fits && sent && store.run('DELETE FROM reset_codes WHERE code = ?', sent.code) === 1;
    if (!user || !used) throw new Problem(422, 'RESET_CODE_INVALID', 'The code is wrong or too old.');
    store.run('UPDATE users SET password = ? WHERE id = ?', hash, user.id);
    store.run('DELETE FROM sessions WHERE user_id = ?', user.id);
    for (const what of ['login', 'code', 'reset']) forgetTries(store, `${what} ${email}`);
  });
}
