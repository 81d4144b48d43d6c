/** Reasons for which the server refuses a change. The app has an explanation and advice for each. */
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
 * Conflicts between two devices that did not know of each other's changes. For example, both billed the same order,
 * returned the same goods, or used the same item code or serial number. It is also a conflict if one device returned
 * goods of a bill while the other returned the rest or corrected the bill, or if one edited a record that the other had
 * changed first. Older versions of the app show these conflicts as "validation_failed".
 */
export const doneTwiceReasons = [
  'source_converted',
  'already_returned',
  'code_taken',
  'serial_sold',
  'returned_apart',
  'changed_elsewhere',
] as const;

/**
 * The record depends on another refused one, e.g. a return on its bill. Older versions of the app show this as
 * "validation_failed", too.
 */
export const NEEDS_REFUSED = 'needs_refused';

/** Conflicts after which both records stay in the books. The notice only informs the user. */
export const bothKeptReasons: readonly string[] = ['code_taken', 'serial_sold', 'returned_apart'];

export type RefusalReason = RejectionReason | (typeof doneTwiceReasons)[number] | typeof NEEDS_REFUSED;

/** Kind of a refused record without postings, such as an item, a party or a setting. */
export const OTHER_RECORD = 'other';
