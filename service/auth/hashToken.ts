import { createHash } from 'node:crypto';

/** The database stores only this hash of a token, so that nobody who reads the database can use the token. */
export const hashToken = (token: string) => createHash('sha256').update(token).digest('hex');
