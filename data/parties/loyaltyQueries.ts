/*
 * Builds the SQL for loyalty points and turns the resulting rows into typed objects. Nothing here
 * runs a query: the caller executes what a query function returns and hands the rows to a mapper
 * that reads the same column names, so the two must change together. Point totals come from
 * `loyalty_ledger`, discounts from `invoices`, and shared SQL fragments give the cards and the
 * party list the same definitions. Deleted ledger entries are left out throughout.
 */
import type { LoyaltyEntry } from '@/domain/parties/loyalty';
import type { Row } from '../store/database';
import { day, minor, str, text } from '../store/rowReaders';
import { raw, type SqlQuery, sql } from '../store/sql';
import { mapRowWindow, type RowWindow, windowSize } from '../store/window';
import { PARTY_BALANCE_SQL } from './partyBalance';
import { partySearch } from './partyList';

export interface LoyaltyCards {
  /**
   * Earned points plus upward adjustments, for parties that are not deleted.
   */
  readonly awardedC: bigint;
  /** Value of the redeemed points, less the value of those that returns gave back. */
  readonly discountMinor: bigint;
}

export interface LoyaltyPartyRow {
  readonly id: string;
  readonly name: string;
  readonly phone: string;
  readonly earnedC: bigint;
  /**
   * The query flips the sign of the ledger's sum, so entries of -30 and -20 give 50.
   */
  readonly claimedC: bigint;
  readonly discountMinor: bigint;
  /** The party's balance in money. Positive if the party owes the shop. */
  readonly balanceMinor: bigint;
}

export interface LoyaltyPartyFilter {
  readonly companyId: string;
  readonly search?: string | null;
  readonly limit?: number;
  readonly offset?: number;
}

/** An entry of a party's loyalty points, with its document. */
export interface LoyaltyTxn extends LoyaltyEntry {
  readonly id: string;
  readonly kind: string;
  readonly note: string;
  readonly invoiceId: string | null;
  /**
   * Like `number` and `docDate`, this comes from the joined document, so it is null if the entry
   * has none.
   */
  readonly docType: string | null;
  readonly number: string | null;
  readonly docDate: string | null;
  readonly totalMinor: bigint;
}

/** A sale on which points were redeemed, or a return that gave points back. */
export interface RedeemedSale {
  readonly id: string;
  readonly docType: string;
  readonly date: string;
  readonly number: string;
  readonly partyName: string;
  /**
   * Above 0 for returns too, since the query only takes such documents. `docType` tells whether
   * the points were redeemed or given back.
   */
  readonly pointsC: bigint;
  readonly valueMinor: bigint;
}

export interface LoyaltyHistoryRow extends LoyaltyEntry {
  readonly id: string;
  readonly partyId: string;
  readonly partyName: string | null;
  readonly kind: string;
  readonly note: string;
  readonly invoiceId: string | null;
  readonly createdAt: string;
}

/** Condition for live documents on which points were redeemed or given back. Reads the document as `i`. */
const usesPoints = raw(
  `i.loyalty_points_c > 0 AND i.deleted_at IS NULL AND (i.status IS NULL OR i.status <> 'cancelled')`,
);

// Points that a return deducted or gave back count neither as awarded nor as claimed.
const awarded = "l.kind = 'earn' OR l.kind = 'adjust' AND l.points_c > 0";
/**
 * AND binds tighter than OR, so the sign is only tested for adjustments. Both conditions read the
 * ledger entry as `l`.
 */
const claimed = "l.kind = 'redeem' OR l.kind = 'adjust' AND l.points_c < 0";
/** Value of the points redeemed on live documents, less those that returns gave back. */
const netDiscount = raw(
  `COALESCE(SUM(CASE i.doc_type WHEN 'credit_note' THEN -i.loyalty_value_minor ELSE i.loyalty_value_minor END), 0)`,
);
/**
 * Sums the points of the entries that meet the condition. CASE without ELSE gives NULL for the
 * others, which SUM skips, and COALESCE turns a sum of nothing into 0. The condition becomes part
 * of the SQL text, so it must be a constant like the two above, not input.
 */
const pointsWhere = (condition: string) => raw(`COALESCE(SUM(CASE WHEN ${condition} THEN l.points_c END), 0)`);

/** A party's point entries, except those of one document: while it is edited, it can redeem its own points again. */
export function loyaltyBalanceQuery(partyId: string, exceptInvoiceId?: string | null): SqlQuery {
  // Entries without a document need their own NULL test: comparing NULL with `<>` gives NULL,
  // which would drop them. `id` settles ties, so the order is the same on each read.
  return sql`SELECT points_c, entry_date, expires_at FROM loyalty_ledger
    WHERE party_id = ${partyId} AND deleted_at IS NULL AND (invoice_id IS NULL OR invoice_id <> ${exceptInvoiceId ?? ''})
    ORDER BY entry_date, created_at, id`;
}

/**
 * The points that a document earned. With kind "revert", the earned points that a return deducted, as a positive
 * number.
 */
export function invoiceEarnedQuery(invoiceId: string, kind = 'earn'): SqlQuery {
  // Only the minus sign is put into the SQL text; `kind` itself is a parameter. For example,
  // "revert" entries of -30 and -20 give 50.
  return sql`SELECT ${raw(kind === 'revert' ? '-' : '')}COALESCE(SUM(points_c), 0) AS n FROM loyalty_ledger
    WHERE invoice_id = ${invoiceId} AND kind = ${kind} AND deleted_at IS NULL`;
}

export function loyaltyCardsQuery(companyId: string): SqlQuery {
  // `id` is a column name, not a value. The result is true for a live party, false for a deleted
  // one and NULL if no party is found, so only live parties pass the WHERE.
  const liveParty = (id: string) => raw(`(SELECT p.deleted_at IS NULL FROM parties p WHERE p.id = ${id})`);
  // Two separate subqueries give exactly one row, even if the company has no entries. Joining the
  // ledger to the invoices instead would repeat rows and inflate both sums.
  return sql`SELECT
    (SELECT ${pointsWhere(awarded)} FROM loyalty_ledger l
      WHERE l.company_id = ${companyId} AND l.deleted_at IS NULL AND ${liveParty('l.party_id')}) AS awarded_c,
    (SELECT ${netDiscount} FROM invoices i
      WHERE i.company_id = ${companyId} AND ${usesPoints} AND ${liveParty('i.party_id')}) AS discount_minor`;
}

/**
 * Used by the list and by its count, so that both select the same parties. The surrounding query
 * must name the party `p`.
 */
function where({ companyId, search }: LoyaltyPartyFilter): SqlQuery {
  const searchCondition = partySearch(search);
  return sql`p.company_id = ${companyId} AND p.deleted_at IS NULL${searchCondition ? sql` AND ${searchCondition}` : raw('')}`;
}

/**
 * One window of the parties with point entries, those with the latest entry first. Finds their ids first, so that
 * balances are only computed for the displayed rows.
 */
export function loyaltyPartiesQuery(filter: LoyaltyPartyFilter): SqlQuery {
  const { companyId, limit = windowSize, offset = 0 } = filter;
  // `last_at` joins date and creation time into one text, so that MAX compares the date first.
  // Without COALESCE, a missing creation time would make the whole text NULL. `found` sorts in
  // order to cut out the right window; the outer query must sort again, since a join does not
  // promise to keep that order.
  return sql`WITH points AS (
      SELECT l.party_id, ${pointsWhere(awarded)} AS earned_c, -${pointsWhere(claimed)} AS claimed_c,
        MAX(l.entry_date || COALESCE(l.created_at, '')) AS last_at
      FROM loyalty_ledger l WHERE l.company_id = ${companyId} AND l.deleted_at IS NULL GROUP BY l.party_id),
    found AS (
      SELECT points.* FROM points JOIN parties p ON p.id = points.party_id WHERE ${where(filter)}
      ORDER BY last_at DESC, p.name COLLATE NOCASE LIMIT ${limit} OFFSET ${offset})
    SELECT p.id, p.name, p.phone, ${offset} AS window_offset, found.earned_c, found.claimed_c,
      (SELECT ${netDiscount} FROM invoices i
        WHERE i.party_id = p.id AND ${usesPoints}) AS discount_minor,
      ${raw(PARTY_BALANCE_SQL)} AS balance, found.last_at
    FROM found JOIN parties p ON p.id = found.party_id ORDER BY found.last_at DESC, p.name COLLATE NOCASE`;
}

export function loyaltyPartiesCountQuery(filter: LoyaltyPartyFilter): SqlQuery {
  // IN counts a party once, however many entries it has. The conditions must match those of
  // `loyaltyPartiesQuery`, or the count would not fit the listed rows.
  return sql`SELECT COUNT(*) AS n FROM parties p WHERE ${where(filter)} AND p.id IN (
    SELECT party_id FROM loyalty_ledger WHERE company_id = ${filter.companyId} AND deleted_at IS NULL)`;
}

export function companyPointRowsQuery(companyId: string): SqlQuery {
  // The inner join drops the entries of deleted parties. Within a party, the order is that of
  // `loyaltyBalanceQuery`, so grouping these rows gives the same sequence as reading the party
  // alone.
  return sql`SELECT l.party_id, l.points_c, l.entry_date, l.expires_at
    FROM loyalty_ledger l JOIN parties p ON p.id = l.party_id AND p.deleted_at IS NULL
    WHERE l.company_id = ${companyId} AND l.deleted_at IS NULL
    ORDER BY l.party_id, l.entry_date, l.created_at, l.id`;
}

export function partyTransactionsQuery(partyId: string): SqlQuery {
  // The LEFT JOIN keeps entries that have no document. The oldest entry comes first, unlike in
  // `recentLoyaltyQuery`.
  return sql`SELECT l.id, l.kind, l.points_c, l.entry_date, l.expires_at, l.note, l.invoice_id,
      i.doc_type, i.number, i.doc_date, i.grand_total_minor
    FROM loyalty_ledger l LEFT JOIN invoices i ON i.id = l.invoice_id
    WHERE l.party_id = ${partyId} AND l.deleted_at IS NULL ORDER BY l.entry_date, l.created_at, l.id`;
}

export function redeemedSalesQuery(companyId: string): SqlQuery {
  // Documents of deleted parties are listed here but not counted in `loyaltyCardsQuery`, so the
  // values can add up to something other than the card's discount.
  return sql`SELECT i.id, i.doc_type, i.doc_date, i.number, i.loyalty_points_c, i.loyalty_value_minor, p.name AS party_name
    FROM invoices i LEFT JOIN parties p ON p.id = i.party_id
    WHERE i.company_id = ${companyId} AND ${usesPoints} ORDER BY i.doc_date DESC, i.number DESC`;
}

export interface RecentLoyalty {
  readonly companyId: string;
  readonly partyId?: string | null;
  readonly limit?: number;
}

const recentEntries = 20;

export function recentLoyaltyQuery({ companyId, partyId, limit = recentEntries }: RecentLoyalty): SqlQuery {
  // Without a party, this lists entries of the whole company. `hlc` decides between entries with
  // the same date and creation time.
  return sql`SELECT l.*, p.name AS party_name FROM loyalty_ledger l LEFT JOIN parties p ON p.id = l.party_id
    WHERE l.company_id = ${companyId} AND l.deleted_at IS NULL${partyId ? sql` AND l.party_id = ${partyId}` : raw('')}
    ORDER BY l.entry_date DESC, l.created_at DESC, l.hlc DESC LIMIT ${limit}`;
}

/**
 * The row must have all three columns, so each query whose rows come here has to select them. An
 * entry without a date gets an empty string.
 */
function mapEntry(row: Row): LoyaltyEntry {
  return {
    pointsC: minor(row, 'points_c'),
    date: day(row, 'entry_date') ?? '',
    expiresOn: day(row, 'expires_at'),
  };
}

export function mapPointRows(rows: readonly Row[]): LoyaltyEntry[] {
  return rows.map(mapEntry);
}

/**
 * Reads the first row only. The default lets the readers work on an empty row if there is no
 * result.
 */
export function mapLoyaltyCards([row = {}]: readonly Row[]): LoyaltyCards {
  return { awardedC: minor(row, 'awarded_c'), discountMinor: minor(row, 'discount_minor') };
}

export function mapLoyaltyParties(rows: readonly Row[]): RowWindow<LoyaltyPartyRow> {
  return mapRowWindow(rows, (row) => ({
    id: text(row, 'id'),
    name: text(row, 'name'),
    phone: text(row, 'phone'),
    earnedC: minor(row, 'earned_c'),
    claimedC: minor(row, 'claimed_c'),
    discountMinor: minor(row, 'discount_minor'),
    balanceMinor: minor(row, 'balance'),
  }));
}

/** Groups the entries by party and keeps their order. */
export function mapRowsByParty(rows: readonly Row[]): Map<string, LoyaltyEntry[]> {
  // A Map keeps insertion order, so the parties come out in the order of their first rows. The
  // rows need not be sorted by party.
  const byParty = new Map<string, LoyaltyEntry[]>();
  for (const row of rows) {
    const partyId = text(row, 'party_id');
    const entries = byParty.get(partyId);
    if (entries) entries.push(mapEntry(row));
    else byParty.set(partyId, [mapEntry(row)]);
  }
  return byParty;
}

export function mapLoyaltyTransactions(rows: readonly Row[]): LoyaltyTxn[] {
  return rows.map((row) => ({
    id: text(row, 'id'),
    kind: text(row, 'kind'),
    ...mapEntry(row),
    note: text(row, 'note'),
    invoiceId: str(row, 'invoice_id'),
    docType: str(row, 'doc_type'),
    number: str(row, 'number'),
    docDate: day(row, 'doc_date'),
    totalMinor: minor(row, 'grand_total_minor'),
  }));
}

/**
 * The LEFT JOIN can give a null party name, but `RedeemedSale` requires a string, hence `text`.
 * `mapLoyaltyHistory` keeps the null.
 */
export function mapRedeemed(rows: readonly Row[]): RedeemedSale[] {
  return rows.map((row) => ({
    id: text(row, 'id'),
    docType: text(row, 'doc_type'),
    date: day(row, 'doc_date') ?? '',
    number: text(row, 'number'),
    partyName: text(row, 'party_name'),
    pointsC: minor(row, 'loyalty_points_c'),
    valueMinor: minor(row, 'loyalty_value_minor'),
  }));
}

export function mapLoyaltyHistory(rows: readonly Row[]): LoyaltyHistoryRow[] {
  return rows.map((row) => ({
    id: text(row, 'id'),
    partyId: text(row, 'party_id'),
    partyName: str(row, 'party_name'),
    kind: text(row, 'kind'),
    ...mapEntry(row),
    note: text(row, 'note'),
    invoiceId: str(row, 'invoice_id'),
    createdAt: text(row, 'created_at'),
  }));
}
