import { correctBatches } from '../../stock/correctedBatches';
import type { DbTransaction } from '../../store/database';
import type { FinalizerContext } from '../context';
import { batchesOn, stockItemOf } from './compute';
import type { DocumentInput } from './documentInput';

/**
 * Updates stored batches whose details were corrected on a purchase. Returns the value for `FinalizeResult.soldStays`.
 * Call it after the purchase's postings were reversed, and before its stored lines are replaced.
 */
export async function correctPurchased(
  tx: DbTransaction,
  ctx: FinalizerContext,
  { docType, companyId, lines }: DocumentInput,
  sourceId: string,
): Promise<boolean> {
  if (docType !== 'purchase') return false;
  const before = await batchesOn(tx, sourceId);
  const after = lines.map((line) => ({ itemId: stockItemOf(line), batch: line.batch }));
  return correctBatches(tx, ctx, { companyId, sourceId, before, after });
}
