import { correctBatches } from '../../stock/correctedBatches';
import type { DbTransaction } from '../../store/database';
import type { FinalizerContext } from '../context';
import { batchesOn, stockItemOf } from './compute';
import type { DocumentInput } from './documentInput';

/**
 * Updates the batches that a purchase receives, e.g. after an expiry date was corrected. Call it before the purchase's
 * lines are rewritten, since the stored lines tell which batches the purchase had. Returns the value for
 * `FinalizeResult.soldStays`.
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
