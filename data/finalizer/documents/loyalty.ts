import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { larger } from '@/domain/money/larger';
import { Loyalty, type LoyaltyRules, noLoyalty } from '@/domain/parties/loyalty';
import { loyaltyBalanceQuery, mapPointRows } from '../../parties/loyaltyQueries';
import type { DbTransaction, Row } from '../../store/database';
import { minor, text } from '../../store/rowReaders';
import { insertStamp, ownerOf } from '../../store/rowStamp';
import { insertRows, sqlInt } from '../../store/sql';
import type { FinalizerContext } from '../context';
import { FinalizeException } from '../failures';
import { type Settings, settingBool, settingMinor } from '../settings';
import type { DocumentInput } from './documentInput';
import type { Terms } from './terms';

/** The points that a document redeems, or that a return gives back, in hundredths, and what they are worth. */
export interface LoyaltyUse {
  readonly pointsC: bigint;
  readonly valueMinor: bigint;
}

function rulesOf(settings: Settings): LoyaltyRules {
  return {
    earnAmountPerPointMinor: settingMinor(settings, 'loyalty.earn_amount_per_point', 10_000n),
    minInvoiceToEarnMinor: settingMinor(settings, 'loyalty.min_invoice_to_earn', 0n),
    expiryDays: Number(settingMinor(settings, 'loyalty.expiry_days', 0n)),
    redeemValuePerPointMinor: settingMinor(settings, 'loyalty.redeem_value_per_point', 100n),
    maxRedeemPct: Number(settingMinor(settings, 'loyalty.max_redeem_pct', 100n)),
    minInvoiceToRedeemMinor: settingMinor(settings, 'loyalty.min_invoice_to_redeem', 0n),
  };
}

/** Returns null while the loyalty programme is switched off. */
export function loyaltyRules(settings: Settings): LoyaltyRules | null {
  return settingBool(settings, 'loyalty.enabled', false) ? rulesOf(settings) : null;
}

/**
 * The points, in hundredths, that a party can use on a date. Leaves out what the document `exceptInvoiceId` earned and
 * used.
 */
export async function partyPoints(
  tx: DbTransaction,
  partyId: string,
  date: string,
  exceptInvoiceId: string | null,
): Promise<bigint> {
  const { sql, params } = loyaltyBalanceQuery(partyId, exceptInvoiceId);
  return Loyalty.spendable(mapPointRows(await tx.getAll(sql, params)), date);
}

/** Checks the points that a document redeems or gives back, and returns them with their value. */
export async function loyaltyUse(
  tx: DbTransaction,
  { loyalty: rules, points: kept }: Pick<Terms, 'loyalty' | 'points'>,
  input: DocumentInput,
  grandTotalMinor: bigint,
  amendedId: string | null,
): Promise<LoyaltyUse> {
  const pointsC = input.loyaltyPointsC ?? 0n;
  if (pointsC === 0n) return { pointsC, valueMinor: 0n };
  if (pointsC < 0n) throw new FinalizeException('loyalty_negative');
  if (!DocTypeSets.loyalty.has(input.docType)) throw new FinalizeException('loyalty_not_sale');
  if (input.docType === 'credit_note' && !input.refInvoiceId) throw new FinalizeException('loyalty_not_converted');
  if (!input.partyId) throw new FinalizeException('loyalty_needs_party');
  if (!rules && pointsC > kept.pointsC) throw new FinalizeException('loyalty_off');
  const valueMinor = Loyalty.worthMinor(rules ?? noLoyalty, pointsC, kept);
  if (valueMinor > grandTotalMinor) {
    throw new FinalizeException(input.docType === 'credit_note' ? 'loyalty_exceeds_total' : 'loyalty_over_limit');
  }
  // A return gives points back to the party, so the party's balance is no limit.
  if (input.docType === 'credit_note' || pointsC <= kept.pointsC || !rules) return { pointsC, valueMinor };
  const available = await partyPoints(tx, input.partyId, input.docDate, amendedId);
  if (pointsC > Loyalty.maxRedeemable(rules, grandTotalMinor, available)) {
    throw new FinalizeException('loyalty_over_limit');
  }
  return { pointsC, valueMinor };
}

/**
 * A kind of entry in the loyalty ledger. `sign` is 1 when it adds to the party's points, and -1 when it takes from
 * them.
 */
export interface PointEntry {
  readonly kind: string;
  readonly sign: bigint;
}

/**
 * The kinds of ledger entry for each document type. `used` is for points that a sale redeems or its return gives back,
 * `earned` for points that a sale earns or its return takes back.
 */
export const pointEntries: ReadonlyMap<string, Readonly<Record<'used' | 'earned', PointEntry>>> = new Map([
  ['sale', { used: { kind: 'redeem', sign: -1n }, earned: { kind: 'earn', sign: 1n } }],
  ['credit_note', { used: { kind: 'return', sign: 1n }, earned: { kind: 'revert', sign: -1n } }],
]);

/**
 * The totals that a document's loyalty entries must add up to after a save, in hundredths of a point. If `earned` is
 * null, the stored entries for earned points stay as they are.
 */
interface Targets {
  readonly used: bigint;
  readonly earned: bigint | null;
}

const paidOf = (document: Row) => minor(document, 'grand_total_minor') - minor(document, 'loyalty_value_minor');

/** The earned points that a return takes back, e.g. half of the bill's points for half of its amount. */
async function pointsToRevert(tx: DbTransaction, note: Row): Promise<bigint> {
  const billId = text(note, 'ref_invoice_id');
  const bill = billId ? await tx.getOptional('SELECT * FROM invoices WHERE id = ?', [billId]) : null;
  if (!bill || bill.party_id !== note.party_id) return 0n;
  const { earned } = await tx.get(
    `SELECT COALESCE(SUM(points_c), 0) AS earned FROM loyalty_ledger
     WHERE invoice_id = ? AND kind = 'earn' AND deleted_at IS NULL`,
    [billId],
  );
  const others = await tx.get(
    `SELECT COALESCE(SUM(n.grand_total_minor - n.loyalty_value_minor), 0) AS returned,
       COALESCE(SUM((SELECT SUM(l.points_c) FROM loyalty_ledger l
         WHERE l.invoice_id = n.id AND l.kind = 'revert' AND l.deleted_at IS NULL)), 0) AS reverted
     FROM invoices n WHERE n.ref_invoice_id = ? AND n.doc_type = 'credit_note' AND n.id <> ?
       AND n.status = 'finalized' AND n.deleted_at IS NULL`,
    [billId, text(note, 'id')],
  );
  const due = Loyalty.pointsLostByReturn(
    minor({ earned }, 'earned'),
    paidOf(bill),
    minor(others, 'returned') + paidOf(note),
  );
  return larger(due + minor(others, 'reverted'), 0n);
}

/**
 * The earned points that the returns of a bill have taken back. A corrected bill must earn at least as many, or its
 * party would owe points.
 */
async function pointsReverted(tx: DbTransaction, billId: string): Promise<bigint> {
  const row = await tx.get(
    `SELECT -COALESCE(SUM(l.points_c), 0) AS reverted FROM invoices n JOIN loyalty_ledger l ON l.invoice_id = n.id
     WHERE n.ref_invoice_id = ? AND l.kind = 'revert' AND l.deleted_at IS NULL`,
    [billId],
  );
  return minor(row, 'reverted');
}

/**
 * Updates the loyalty ledger after a document was saved, by adding entries. `former` is the document before an
 * amendment.
 */
export async function settleLoyalty(
  tx: DbTransaction,
  ctx: FinalizerContext,
  settings: Settings,
  document: Row,
  former?: Row,
): Promise<void> {
  const used = minor(document, 'loyalty_points_c');
  const keepsEarned = former?.party_id === document.party_id && former && paidOf(former) === paidOf(document);
  if (document.doc_type === 'credit_note') {
    const namesBill = text(document, 'ref_invoice_id') !== '';
    const earned = keepsEarned ? null : namesBill ? await pointsToRevert(tx, document) : 0n;
    return writeEntries(tx, ctx, settings, document, { used: namesBill ? used : 0n, earned });
  }
  const rules = loyaltyRules(settings);
  if (keepsEarned || !rules) return writeEntries(tx, ctx, settings, document, { used, earned: null });
  const earned = Loyalty.pointsEarned(rules, paidOf(document));
  const reverted = former ? await pointsReverted(tx, text(document, 'id')) : 0n;
  await writeEntries(tx, ctx, settings, document, { used, earned: larger(earned, reverted) });
}

/**
 * Reverses the points of a cancelled or deleted document, even while the loyalty programme is switched off. Otherwise,
 * the party would keep the points that the document earned.
 */
export const reverseLoyalty = (tx: DbTransaction, ctx: FinalizerContext, settings: Settings, document: Row) =>
  writeEntries(tx, ctx, settings, document, { used: 0n, earned: 0n });

async function writeEntries(
  tx: DbTransaction,
  ctx: FinalizerContext,
  settings: Settings,
  document: Row,
  targets: Targets,
): Promise<void> {
  const kinds = pointEntries.get(text(document, 'doc_type'));
  if (!kinds) return;
  const party = text(document, 'party_id');
  const sums = await tx.getAll(
    `SELECT party_id, kind, SUM(points_c) AS points_c FROM loyalty_ledger
     WHERE invoice_id = ? AND deleted_at IS NULL GROUP BY party_id, kind`,
    [text(document, 'id')],
  );
  // When a bill is moved to another party, the entries of the former party are reversed.
  const parties = new Set([...sums.map((row) => text(row, 'party_id')), party]);
  const rows = [...parties].filter(Boolean).flatMap((partyId) =>
    (['used', 'earned'] as const).flatMap((part) => {
      const { kind, sign } = kinds[part];
      const stored = sums.find((row) => text(row, 'party_id') === partyId && row.kind === kind);
      const target = partyId === party ? targets[part] : 0n;
      if (target === null) return [];
      const pointsC = target * sign - (stored ? minor(stored, 'points_c') : 0n);
      return pointsC === 0n ? [] : [{ partyId, kind, pointsC }];
    }),
  );
  const date = text(document, 'doc_date');
  await insertRows(
    tx,
    'loyalty_ledger',
    rows.map(({ partyId, kind, pointsC }) => ({
      id: ctx.uuid(),
      party_id: partyId,
      kind,
      points_c: sqlInt(pointsC),
      entry_date: date,
      invoice_id: text(document, 'id'),
      expires_at: kind !== 'redeem' && pointsC > 0n ? Loyalty.expiresOn(rulesOf(settings), date) : null,
      note: '',
      created_by: ctx.userId,
      ...insertStamp(ownerOf(document), ctx),
    })),
  );
}
