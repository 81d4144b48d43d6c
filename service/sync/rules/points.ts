import { type PointEntry, pointEntries } from '@/data/finalizer/documents/loyalty';
import { minor } from '@/data/store/rowReaders';
import type { RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import { isDraft, isEnded, type SavedRecord, type Upload } from '../upload';

/**
 * Upper limit, in hundredths of a point, for the points that a bill earns or uses for an amount: one point for each
 * paisa. The shop's own rates at the time of the bill are not known here.
 */
const mostPointsC = (amountMinor: bigint) => amountMinor * 100n;

/** The points that were used on the returned bill. The return may give them back, whatever a point is worth today. */
const usedBefore = (upload: Upload, { ref_invoice_id: id }: RowData) =>
  minor(upload.row('invoices', id) ?? {}, 'loyalty_points_c');

function isSound(upload: Upload, { id, after }: SavedRecord): boolean {
  const rules = pointEntries.get(`${after.doc_type}`);
  const sums = new Map<string, bigint>();
  for (const { data } of upload.rowsWith('loyalty_ledger', 'invoice_id', id)) {
    const key = `${data.party_id} ${data.kind}`;
    sums.set(key, (sums.get(key) ?? 0n) + minor(data, 'points_c'));
  }
  const take = ({ kind, sign }: PointEntry) => {
    const key = `${after.party_id} ${kind}`;
    const sum = sums.get(key) ?? 0n;
    sums.delete(key);
    return sum * sign;
  };
  if (rules && !isEnded(after)) {
    const [pointsC, valueMinor] = [minor(after, 'loyalty_points_c'), minor(after, 'loyalty_value_minor')];
    const earnedC = take(rules.earned);
    const isUsed = take(rules.used) === pointsC;
    const isWorthIt = pointsC < mostPointsC(valueMinor + 1n) || pointsC <= usedBefore(upload, after);
    const paidMinor = minor(after, 'grand_total_minor') - valueMinor;
    if (!isUsed || !isWorthIt || earnedC < 0n || earnedC > mostPointsC(paidMinor)) return false;
  }
  return [...sums.values()].every((sum) => sum === 0n);
}

/**
 * Checks that a bill moves as many loyalty points as it states, only for its own party, and earns no more than its
 * amount allows.
 */
export function checkPoints(upload: Upload): void {
  const moved = new Set(upload.saved('loyalty_ledger').map(({ after }) => after.invoice_id));
  for (const record of upload.records) {
    if (record.table !== 'invoices' || isDraft(record.after)) continue;
    // If a bill is amended while the loyalty programme is switched off, its earlier points stay as they are.
    if (record.op !== 'PUT' && !moved.has(record.id)) continue;
    if (!isSound(upload, record)) throw new Refusal('posting_mismatch', 'It moves other points than it says.');
  }
}
