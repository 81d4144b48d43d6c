import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { type GoodsLine, goodsLeft } from '@/domain/documents/returnedGoods';
import { combinedRate } from '@/domain/gst/gstLine';
import { zero } from '@/domain/money/decimal';
import { type BillLeft, billLeft } from '../../documents/billLeft';
import { goodsBackOf, goodsLeftOf, goodsOn } from '../../documents/returnedGoods';
import type { DbTransaction } from '../../store/database';
import { FinalizeException } from '../failures';
import { factorOf } from './compute';
import type { DocumentInput, LineInput } from './documentInput';
import { itcOf } from './documentLines';

const goodsLine = (docType: string, line: LineInput, at: number): GoodsLine[] =>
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
          taxRate: combinedRate({ ...line, taxCode: line.taxCode || null }),
          itc: itcOf(docType, line),
        },
      ];

const goodsIn = ({ docType, lines }: DocumentInput) => lines.flatMap((line, at) => goodsLine(docType, line, at));

/**
 * What of the bill a return may take; null for any other document. A bill comes back only once. An older return that took back
 * more than there was may still be changed, as long as it takes no more than it did.
 */
export async function leftToReturn(
  tx: DbTransaction,
  input: DocumentInput,
  noteId: string | null,
): Promise<BillLeft | null> {
  const { docType, refInvoiceId, returnsKnown } = input;
  if (!DocTypeSets.returns.has(docType) || !refInvoiceId) return null;
  const left = await billLeft(tx, refInvoiceId, noteId);
  // Of two people who each return a half, neither would give back what comes with the last of the goods.
  if (left && typeof returnsKnown === 'string' && returnsKnown !== left.returnsKnown) {
    throw new FinalizeException('changed_elsewhere');
  }
  const excessWith = async (now: readonly GoodsLine[]) =>
    (await goodsLeftOf(tx, refInvoiceId, { exceptId: noteId, now })).excess;
  const excess = await excessWith(goodsIn(input));
  if (!excess.isZero()) {
    const before = noteId ? await goodsOn(tx, noteId) : [];
    if (excess.gt(await excessWith(before))) throw new FinalizeException('return_above_billed');
  }
  return left;
}

/** A bill that is cut below what came back of it would leave its customer with more than was ever billed. */
export async function assertCoversReturns(tx: DbTransaction, input: DocumentInput, billId: string): Promise<void> {
  if (!DocTypeSets.payable.has(input.docType)) return;
  const returned = await goodsBackOf(tx, billId);
  if (returned.length === 0) return;
  const before = await goodsOn(tx, billId);
  const excessOn = (bill: readonly GoodsLine[]) => goodsLeft(bill, returned).excess;
  if (excessOn(goodsIn(input)).gt(excessOn(before))) {
    throw new FinalizeException('billed_below_returned');
  }
}
