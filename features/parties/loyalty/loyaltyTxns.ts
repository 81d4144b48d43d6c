import { type CodeId, codeId } from '@/core/messages/codeId';
import type { LoyaltyTxn } from '@/data/parties/loyaltyQueries';
import { Loyalty, type LoyaltyEntry } from '@/domain/parties/loyalty';
import { finds } from '@/domain/shared/finds';
import { dmyDate } from '../../shared/values/dmyDate';

/** The points that each party can use on a day, and the number of parties with any. */
export function availableByParty(entries: ReadonlyMap<string, readonly LoyaltyEntry[]>, today: string) {
  const byParty = new Map<string, bigint>();
  for (const [partyId, partyEntries] of entries)
    byParty.set(partyId, Loyalty.available(partyEntries, today).availableC);
  return { byParty, activeParties: [...byParty.values()].filter((pointsC) => pointsC > 0n).length };
}

/** A row in a party's points history: one bill with all its entries, or one adjustment. */
export interface LoyaltyTxnRow {
  readonly key: string;
  readonly kind: 'bill' | 'adjust';
  readonly typeLabel: CodeId | 'loyalty_typeAdjust';
  readonly invoiceId: string | null;
  readonly docType: string | null;
  readonly number: string;
  readonly date: string;
  readonly totalMinor: bigint | null;
  /** Points earned on the bill. On a return of goods: earned points that were deducted again. */
  readonly earnedC: bigint;
  /** Points used on the bill. On a return of goods: used points that the party got again. */
  readonly redeemedC: bigint;
  readonly adjustC: bigint | null;
  /** Whether some of the row's points expired unused. */
  readonly expired: boolean;
  readonly note: string;
}

function emptyRow(entry: LoyaltyTxn): LoyaltyTxnRow {
  const { id, invoiceId, docType, date } = entry;
  const row = { invoiceId, docType, number: entry.number ?? '', earnedC: 0n, redeemedC: 0n, expired: false };
  if (invoiceId === null) {
    const { pointsC: adjustC, note } = entry;
    return { ...row, key: id, kind: 'adjust', typeLabel: 'loyalty_typeAdjust', date, totalMinor: null, adjustC, note };
  }
  return {
    ...row,
    key: invoiceId,
    kind: 'bill',
    typeLabel: codeId('docType', docType ?? 'sale'),
    date: entry.docDate ?? date,
    totalMinor: entry.totalMinor,
    adjustC: null,
    note: '',
  };
}

function withEntry(row: LoyaltyTxnRow, { kind, pointsC }: LoyaltyTxn): LoyaltyTxnRow {
  if (row.kind === 'adjust') return row;
  if (kind === 'earn') return { ...row, earnedC: row.earnedC + pointsC };
  if (kind === 'revert') return { ...row, earnedC: row.earnedC - pointsC };
  if (kind === 'redeem') return { ...row, redeemedC: row.redeemedC - pointsC };
  return kind === 'return' ? { ...row, redeemedC: row.redeemedC + pointsC } : row;
}

/** Groups a party's entries by bill, latest first. `entries` must be in the order of the ledger. */
export function partyLoyaltyTxns(entries: readonly LoyaltyTxn[], today: string): LoyaltyTxnRow[] {
  const { expiredByRow } = Loyalty.available(entries, today);
  // A bill keeps the place of its first entry, even if it was edited later.
  const rows = new Map<string, LoyaltyTxnRow>();
  for (const [index, entry] of entries.entries()) {
    const row = withEntry(rows.get(entry.invoiceId ?? entry.id) ?? emptyRow(entry), entry);
    rows.set(row.key, { ...row, expired: row.expired || (expiredByRow[index] ?? 0n) > 0n });
  }
  return [...rows.values()].filter((row) => row.kind === 'adjust' || row.earnedC || row.redeemedC).reverse();
}

/** Whether a row matches the search. `typeText` is the row's type in the user's language. */
export const matchesLoyaltyTxn = (row: LoyaltyTxnRow, typeText: string, search: string): boolean =>
  finds(search, [row.number, typeText, row.date, dmyDate(row.date), row.note]);
