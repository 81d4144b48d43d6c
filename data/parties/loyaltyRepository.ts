/*
 * Gives access to a party's loyalty points, which are kept as ledger entries and not as a stored
 * balance. Reading goes through static pairs: a query builder and the mapper that turns its rows
 * into values. Writing goes through `adjust`, which adds one signed entry, and `watchRecent`
 * reports the recent entries as they change. What a party can spend on a date is worked out from
 * its entries by `availableOn`.
 */
import { Loyalty, type LoyaltyEntry } from '@/domain/parties/loyalty';
import { isDateShaped } from '@/domain/shared/dateShape';
import type { Hlc } from '../store/clock';
import type { CompanyDatabase, Row } from '../store/database';
import { Repository } from '../store/repository';
import { minor } from '../store/rowReaders';
import { insertStamp } from '../store/rowStamp';
import { insertRows, sqlInt } from '../store/sql';
import { watchQuery } from '../store/watchQuery';
import { mapRowCount } from '../store/window';
import {
  companyPointRowsQuery,
  invoiceEarnedQuery,
  type LoyaltyHistoryRow,
  loyaltyBalanceQuery,
  loyaltyCardsQuery,
  loyaltyPartiesCountQuery,
  loyaltyPartiesQuery,
  mapLoyaltyCards,
  mapLoyaltyHistory,
  mapLoyaltyParties,
  mapLoyaltyTransactions,
  mapPointRows,
  mapRedeemed,
  mapRowsByParty,
  partyTransactionsQuery,
  type RecentLoyalty,
  recentLoyaltyQuery,
  redeemedSalesQuery,
} from './loyaltyQueries';

/** A manual change of a party's points. */
export interface LoyaltyAdjustInput {
  readonly orgId: string;
  readonly companyId: string;
  readonly partyId: string;
  /** Negative to deduct points. */
  readonly pointsC: bigint;
  /** YYYY-MM-DD. */
  readonly date: string;
  /** Ignored when points are deducted. */
  readonly expiresOn: string | null;
  /**
   * Required: surrounding spaces are removed, and a note of spaces alone is refused.
   */
  readonly note: string;
}

/**
 * Has its own class so that a caller can tell a missing note, which the user can fill in, from the
 * RangeErrors for a bad amount or date.
 */
export class LoyaltyNoteRequiredError extends Error {
  override name = 'LoyaltyNoteRequiredError';

  constructor() {
    super('loyalty_note_required');
  }
}

/**
 * The queries and mappers are static, so they can be used without an instance. A query must be
 * read with the mapper made for its columns.
 */
export class LoyaltyRepository extends Repository {
  static balanceQuery = loyaltyBalanceQuery;
  static invoiceEarnedQuery = invoiceEarnedQuery;
  static cardsQuery = loyaltyCardsQuery;
  static partiesQuery = loyaltyPartiesQuery;
  static partiesCountQuery = loyaltyPartiesCountQuery;
  static companyPointRowsQuery = companyPointRowsQuery;
  static partyTransactionsQuery = partyTransactionsQuery;
  static redeemedSalesQuery = redeemedSalesQuery;
  static recentQuery = recentLoyaltyQuery;
  static mapPointRows = mapPointRows;
  static mapCards = mapLoyaltyCards;
  static mapPartiesWindow = mapLoyaltyParties;
  static mapCount = mapRowCount;
  static mapRowsByParty = mapRowsByParty;
  static mapTransactions = mapLoyaltyTransactions;
  static mapRedeemed = mapRedeemed;
  static mapEntries = mapLoyaltyHistory;

  constructor(db: CompanyDatabase, hlc: Hlc, { uuid }: { uuid?: () => string } = {}) {
    super(db, hlc, uuid);
  }

  /**
   * Reads the single total in column `n`, as `invoiceEarnedQuery` returns it. An empty row stands
   * in if there is no row at all.
   */
  static mapPointsC([row = {}]: readonly Row[]): bigint {
    return minor(row, 'n');
  }

  /**
   * Pass the entries of one party only, because they are added up together. For example, 500
   * points less 200 leave 300 until the 500 expire.
   */
  static availableOn(entries: readonly LoyaltyEntry[], date: string): bigint {
    return Loyalty.available(entries, date).availableC;
  }

  /** Adds a manual entry. It cannot be edited or deleted later: to correct it, add its opposite. */
  async adjust({ orgId, companyId, partyId, pointsC, date, expiresOn, note }: LoyaltyAdjustInput): Promise<string> {
    // All checks come before the insert, so a refused adjustment leaves no trace in the ledger.
    if (pointsC === 0n) throw new RangeError('loyalty adjustment cannot be zero');
    if (!isDateShaped(date)) throw new RangeError('loyalty adjustment needs its date');
    const reason = note.trim();
    if (!reason) throw new LoyaltyNoteRequiredError();
    const id = this.uuid();
    // The sign of `points_c` alone tells an addition from a deduction, as both have the kind
    // `adjust`. Only added points can expire, so a deduction is stored without an expiry date even
    // if one was given.
    await insertRows(this.db, 'loyalty_ledger', [
      {
        id,
        party_id: partyId,
        kind: 'adjust',
        points_c: sqlInt(pointsC),
        entry_date: date,
        expires_at: pointsC > 0n ? expiresOn : null,
        note: reason,
        ...insertStamp({ orgId, companyId }, this.stamps()),
      },
    ]);
    return id;
  }

  /**
   * Returns the function that stops the watch. The caller must keep it and call it when the
   * entries are no longer needed.
   */
  watchRecent(
    of: RecentLoyalty,
    onData: (entries: LoyaltyHistoryRow[]) => void,
    onError?: (error: unknown) => void,
  ): () => void {
    return watchQuery(this.db, recentLoyaltyQuery(of), mapLoyaltyHistory, onData, onError);
  }
}
