import { correctBatches } from '../../stock/correctedBatches';
import type { DbTransaction } from '../../store/database';
import type { FinalizerContext } from '../context';
import { batchesOn, stockItemOf } from './compute';
import type { DocumentInput } from './documentInput';

/** Gives a purchase's details to the batches that it brings in. Its stored lines tell which it had, so those are written later. */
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
