import { describeError } from '../app/describeError';

/** The sync client passes on the service's refusal only as text, and from a browser's worker so does every other error. */
export const isNotAMember = (error: unknown): boolean => describeError(error).message.includes('NOT_A_MEMBER');
