import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { type GoodsLine, goodsLeft } from '@/domain/documents/returnedGoods';
import { zero } from '@/domain/money/decimal';
import { goodsBackOf, goodsLeftOf, goodsOn } from '../../documents/returnedGoods';
import type { DbTransaction } from '../../store/database';
import { FinalizeException } from '../failures';
import { factorOf } from './compute';
import type { DocumentInput, LineInput } from './documentInput';

const goodsLine = (line: LineInput, at: number): GoodsLine[] =>
  line.kind === 'charge'
    ? []
    : [
        {
          id: `${at}`,
          itemId: line.itemId || null,
          name: line.description ?? '',
          sourceLineId: line.sourceLineId || null,
          qty: line.qty,
          freeQty: line.freeQty ?? zero,
          unitFactor: factorOf(line),
          unitPrice: line.unitPrice,
          discount: line.discount,
          batch: line.batch,
          serialNos: line.serialNos ?? [],
        },
      ];

/**
 * A bill comes back only once. An older return that took back more than there was may still be changed, as long as it takes no
 * more than it did.
 */
export async function assertGoodsLeft(tx: DbTransaction, input: DocumentInput, noteId: string | null): Promise<void> {
  const { docType, refInvoiceId } = input;
  if (!DocTypeSets.returns.has(docType) || !refInvoiceId) return;
  const excessWith = async (now: readonly GoodsLine[]) =>
    (await goodsLeftOf(tx, refInvoiceId, { exceptId: noteId, now })).excess;
  const excess = await excessWith(input.lines.flatMap(goodsLine));
  if (excess.isZero()) return;
  const before = noteId ? await goodsOn(tx, noteId) : [];
  if (excess.gt(await excessWith(before))) throw new FinalizeException('return_above_billed');
}

/** A bill that is cut below what came back of it would leave its customer with more than was ever billed. */
export async function assertCoversReturns(tx: DbTransaction, input: DocumentInput, billId: string): Promise<void> {
  if (!DocTypeSets.payable.has(input.docType)) return;
  const returned = await goodsBackOf(tx, billId);
  if (returned.length === 0) return;
  const before = await goodsOn(tx, billId);
  const excessOn = (bill: readonly GoodsLine[]) => goodsLeft(bill, returned).excess;
  if (excessOn(input.lines.flatMap(goodsLine)).gt(excessOn(before))) {
    throw new FinalizeException('billed_below_returned');
  }
}
