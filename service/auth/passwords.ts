import { randomBytes, type ScryptOptions, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import { Turns } from '../http/turns';

const derive = promisify<string, Buffer, number, ScryptOptions, Buffer>(scrypt);

/** Each hash takes about 0.1 s and 32 MB, which Node allows only with `maxmem`. A stored hash contains its own cost. */
export const cost = { N: 2 ** 15 };
const maxmem = 64 * 1024 * 1024;
const bytes = 32;

/** Node has four threads for hashing and for reading files. Two are left for the files. */
const turns = new Turns({ atOnce: 2, waiting: 20 });

/**
 * `queue` names the sender. Each sender has a queue, so that nobody waits until all passwords of another sender are
 * hashed.
 */
export async function hashPassword(password: string, queue: string): Promise<string> {
  const salt = randomBytes(16);
  const hash = await turns.run(queue, () => derive(password, salt, bytes, { ...cost, maxmem }));
  return [`${cost.N}`, salt.toString('base64url'), hash.toString('base64url')].join('.');
}

const hashOfNobody = () =>
  `${cost.N}.${randomBytes(16).toString('base64url')}.${randomBytes(bytes).toString('base64url')}`;

/**
 * Checks a password. If no password is stored, the check takes as long as for a wrong one. Otherwise the time would
 * reveal whether an account exists.
 */
export async function passwordFits(password: string, stored = hashOfNobody(), queue = ''): Promise<boolean> {
  const [N = '', salt = '', hash = ''] = stored.split('.');
  const work = () => derive(password, Buffer.from(salt, 'base64url'), bytes, { N: Number(N), maxmem });
  const hashed = await turns.run(queue, work);
  return timingSafeEqual(hashed, Buffer.from(hash, 'base64url'));
}
