/**
 * Ids of the questions that can be answered with "Don't ask again on this device". A stopped question is stored among
 * the dismissed hints.
 */
export const stoppableQuestions = {
  expiredBatch: 'batchExpiredConfirm',
  unpriced: 'unpricedConfirm',
  shortTransfer: 'stockTransferShortConfirm',
} as const;

const ids: readonly string[] = Object.values(stoppableQuestions);

export const isStoppedQuestion = (hint: string): boolean => ids.includes(hint);
