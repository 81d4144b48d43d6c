import { correctBatches } from '../../stock/correctedBatches';
import type { DbTransaction } from '../../store/database';
import type { FinalizerContext } from '../context';
import { batchesOn, stockItemOf } from './compute';
import type { DocumentInput } from './documentInput';

/**
 * Corrects the batches that a purchase receives, and returns `FinalizeResult.soldStays`. Call it before the stored
 * lines are replaced.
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
