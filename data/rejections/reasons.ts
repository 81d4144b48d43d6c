/** Why the server sends a change back. The app has a text and an advice for each. */
export const rejectionReasons = [
  'duplicate_number',
  'series_mismatch',
  'period_locked',
  'posting_mismatch',
  'validation_failed',
  'permission_denied',
  'over_allocated',
  'over_linked',
  'cheque_closed',
  'stock_short',
  'firm_mismatch',
  'number_not_issued',
  'device_removed',
] as const;
export type RejectionReason = (typeof rejectionReasons)[number];

/**
 * What two devices did apart: an estimate or order billed twice, goods returned twice, a code given to two items, one piece
 * sold by both, a bill returned in halves or corrected meanwhile, a change to what another had changed first. Older apps read
 * it as a failed check.
 */
export const doneTwiceReasons = [
  'source_converted',
  'already_returned',
  'code_taken',
  'serial_sold',
  'returned_apart',
  'changed_elsewhere',
] as const;

/** It goes on from something that was sent back itself. Older apps read this as a failed check too. */
export const NEEDS_REFUSED = 'needs_refused';

/** Of these both sides stay in the books: the notice only tells of them. */
export const bothKeptReasons: readonly string[] = ['code_taken', 'serial_sold', 'returned_apart'];

export type RefusalReason = RejectionReason | (typeof doneTwiceReasons)[number] | typeof NEEDS_REFUSED;

/** The kind of a refused record that posts nothing by itself: an item, a party, a setting. */
export const OTHER_RECORD = 'other';
