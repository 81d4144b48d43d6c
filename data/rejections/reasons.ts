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
 * Reasons for a notice about a change that conflicts with a change by another device, e.g. if both devices have billed
 * the same order. Older versions of the app show these reasons as "validation_failed".
 */
export const doneTwiceReasons = [
  'source_converted',
  'already_returned',
  'code_taken',
  'serial_sold',
  /** For example, one device returned goods of a bill, while another corrected the bill. */
  'returned_apart',
  /** For example, the other device changed, cancelled or deleted the record, or one that it refers to. */
  'changed_elsewhere',
  /** A new payment is saved without its link to a bill: the other device cancelled or changed the bill. */
  'payment_not_linked',
  /** A new payment is saved without its link to a bill: the other device marked the bill as paid. */
  'bill_marked_paid',
  /** A new bill or return is saved without its link to an advance or another bill. */
  'bill_not_linked',
] as const;

/**
 * Reason for refusing a record that refers to another refused record, e.g. a return whose bill was refused. Older
 * versions of the app show this reason as "validation_failed".
 */
export const NEEDS_REFUSED = 'needs_refused';

/** Conflicts after which both records stay in the books. */
const bothKeptReasons: readonly string[] = [
  'code_taken',
  'serial_sold',
  'returned_apart',
  'payment_not_linked',
  'bill_marked_paid',
  'bill_not_linked',
];

/** Whether a notice with this reason only informs the user: every entry is saved, at most a link between two is missing. */
export const onlyInforms = (reason: string): boolean => bothKeptReasons.includes(reason);

/**
 * Whether a notice counts as work for the user: a change was refused, the money of a payment may count twice, or a bill
 * that was handed over as paid is still due.
 */
export const needsAttention = (reason: string): boolean =>
  !onlyInforms(reason) || ['bill_marked_paid', 'bill_not_linked'].includes(reason);

export type RefusalReason = RejectionReason | (typeof doneTwiceReasons)[number] | typeof NEEDS_REFUSED;

/** Kind of a refused record without postings, such as an item, a party or a setting. */
export const OTHER_RECORD = 'other';
