import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { Loyalty, type LoyaltyRules } from '@/domain/parties/loyalty';
import { loyaltyBalanceQuery, mapPointRows } from '../../parties/loyaltyQueries';
import type { DbTransaction, Row } from '../../store/database';
import { minor, text } from '../../store/rowReaders';
import { insertStamp, ownerOf } from '../../store/rowStamp';
import { insertRows, sqlInt } from '../../store/sql';
import type { FinalizerContext } from '../context';
import { FinalizeException } from '../failures';
import { type Settings, settingBool, settingMinor } from '../settings';
import type { DocumentInput } from './documentInput';

/** The points that a document redeems, in hundredths, and what they are worth. */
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

/** Null while the company gives no points. */
export function loyaltyRules(settings: Settings): LoyaltyRules | null {
  return settingBool(settings, 'loyalty.enabled', false) ? rulesOf(settings) : null;
}

/** The hundredths that a party can use on a date, without what one document earned and used. */
export async function partyPoints(
  tx: DbTransaction,
  partyId: string,
  date: string,
  exceptInvoiceId: string | null,
): Promise<bigint> {
  const { sql, params } = loyaltyBalanceQuery(partyId, exceptInvoiceId);
  return Loyalty.available(mapPointRows(await tx.getAll(sql, params)), date).availableC;
}

/** Checks the points that a document redeems. */
export async function loyaltyUse(
  tx: DbTransaction,
  settings: Settings,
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
  const rules = loyaltyRules(settings);
  if (!rules) throw new FinalizeException('loyalty_off');
  const valueMinor = Loyalty.valueMinor(rules, pointsC);
  if (input.docType === 'credit_note') {
    // The points go back to the party, so its balance sets no limit.
    if (valueMinor > grandTotalMinor) throw new FinalizeException('loyalty_exceeds_total');
    return { pointsC, valueMinor };
  }
  const available = await partyPoints(tx, input.partyId, input.docDate, amendedId);
  if (pointsC > Loyalty.maxRedeemable(rules, grandTotalMinor, available)) {
    throw new FinalizeException('loyalty_over_limit');
  }
  return { pointsC, valueMinor };
}

/** The kinds of a document's entries in the points ledger, and which way each moves the party's points. */
const entryKinds = new Map([
  ['sale', { used: { kind: 'redeem', sign: -1n }, earned: { kind: 'earn', sign: 1n } }],
  ['credit_note', { used: { kind: 'return', sign: 1n }, earned: { kind: 'revert', sign: -1n } }],
]);

/**
 * Brings the points ledger in line with a document by adding rows. `active` is false for a document that ends: its points
 * go back to zero, also while the company gives none, or the party would keep what a cancelled bill earned.
 */
export async function settleLoyalty(
  tx: DbTransaction,
  ctx: FinalizerContext,
  settings: Settings,
  document: Row,
  grandTotalMinor: bigint,
  active: boolean,
): Promise<void> {
  const kinds = entryKinds.get(text(document, 'doc_type'));
  const rules = loyaltyRules(settings);
  if (!kinds || (active && !rules)) return;
  const party = text(document, 'party_id');
  const sums = await tx.getAll(
    `SELECT party_id, kind, SUM(points_c) AS points_c FROM loyalty_ledger
     WHERE invoice_id = ? AND deleted_at IS NULL GROUP BY party_id, kind`,
    [text(document, 'id')],
  );
  const counts = active && (document.doc_type === 'sale' || text(document, 'ref_invoice_id') !== '');
  const paidMinor = grandTotalMinor - minor(document, 'loyalty_value_minor');
  const targets = {
    used: counts ? minor(document, 'loyalty_points_c') : 0n,
    earned: counts && rules ? Loyalty.pointsEarned(rules, paidMinor) : 0n,
  };
  // A bill that changed hands takes its points from the party it was made out to before.
  const parties = new Set([...sums.map((row) => text(row, 'party_id')), party]);
  const rows = [...parties].filter(Boolean).flatMap((partyId) =>
    (['used', 'earned'] as const).flatMap((part) => {
      const { kind, sign } = kinds[part];
      const stored = sums.find((row) => text(row, 'party_id') === partyId && row.kind === kind);
      const target = partyId === party ? targets[part] * sign : 0n;
      const pointsC = target - (stored ? minor(stored, 'points_c') : 0n);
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
