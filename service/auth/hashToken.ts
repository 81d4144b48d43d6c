import { createHash } from 'node:crypto';

/** The hash under which the database stores a token. Only the client that got the token has the token itself. */
export const hashToken = (token: string) => createHash('sha256').update(token).digest('hex');
