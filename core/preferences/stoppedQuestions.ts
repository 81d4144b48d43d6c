export const EXPIRED_BATCH_HINT = 'batchExpiredConfirm';
export const SHORT_CONFIRM_HINT = 'stockTransferShortConfirm';

/**
 * Ids of the questions that can be answered with "Don't ask again on this device". A stopped question is stored among
 * the dismissed hints.
 */
export const stoppableQuestions = {
  expiredBatch: EXPIRED_BATCH_HINT,
  unpriced: 'unpricedConfirm',
  shortTransfer: SHORT_CONFIRM_HINT,
} as const;

const ids: readonly string[] = Object.values(stoppableQuestions);

export const isStoppedQuestion = (hint: string): boolean => ids.includes(hint);
