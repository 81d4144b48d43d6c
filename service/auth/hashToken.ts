import { createHash } from 'node:crypto';

/** The form in which the database stores a token. Only the client that got the token has it in the clear. */
export const hashToken = (token: string) => createHash('sha256').update(token).digest('hex');
