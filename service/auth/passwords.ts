import { randomBytes, type ScryptOptions, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';

const derive = promisify<string, Buffer, number, ScryptOptions, Buffer>(scrypt);

/** What one guess costs: some 0.1 s and 32 MB, which Node wants to be allowed. Each hash tells its own cost. */
export const cost = { N: 2 ** 15 };
const maxmem = 64 * 1024 * 1024;
const bytes = 32;

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16);
  const hash = await derive(password, salt, bytes, { ...cost, maxmem });
  return [`${cost.N}`, salt.toString('base64url'), hash.toString('base64url')].join('.');
}

const nobody = () => `${cost.N}.${randomBytes(16).toString('base64url')}.${randomBytes(bytes).toString('base64url')}`;

/** Without a stored password it takes as long as with a wrong one: the time must not tell whether there is an account. */
export async function passwordFits(password: string, stored: string = nobody()): Promise<boolean> {
  const [N = '', salt = '', hash = ''] = stored.split('.');
  const given = await derive(password, Buffer.from(salt, 'base64url'), bytes, { N: Number(N), maxmem });
  return timingSafeEqual(given, Buffer.from(hash, 'base64url'));
}
