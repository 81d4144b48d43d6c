import { createHash } from 'node:crypto';

/** What is kept of a token. In the clear it exists only with whoever got it. */
export const hashToken = (token: string) => createHash('sha256').update(token).digest('hex');
