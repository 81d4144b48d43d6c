import type { ItemDisplayFields } from '@/data/items/itemLookups';
import type { EditorLine } from '../state/editorLine';
import { lineNumbers } from '../state/lineNumbers';
import type { LineTotal } from '../totals/computeTotals';
import type { EditorFields } from './editorFields';

/** The optional columns of a bill line. Each is null if it is switched off in the settings, or has nothing to show. */
export interface LineColumns extends Pick<LineTotal, 'profit' | 'mrpDifferencePct'> {
  readonly itemCode: string | null;
  readonly category: string | null;
}

export interface ShownColumns {
  readonly show: Pick<EditorFields, 'itemCode' | 'category' | 'discOnMrp' | 'profit'>;
  /** False for documents that earn no profit, e.g. purchases and returns. */
  readonly sold: boolean;
  readonly itemDisplay: Readonly<Record<string, ItemDisplayFields>>;
}

export function lineColumnsOf(
  line: EditorLine,
  total: LineTotal | null,
  { show, sold, itemDisplay }: ShownColumns,
): LineColumns {
  const item = line.itemId ? itemDisplay[line.itemId] : undefined;
  const { qty, unitPrice } = lineNumbers(line);
  // Shows no profit while a line has no price. Otherwise, its whole cost would be shown as a loss.
  const pricedTotal = qty.gt(0) && unitPrice.gt(0) ? total : null;
  return {
    itemCode: (show.itemCode && item?.sku) || null,
    category: (show.category && item?.categoryName) || null,
    mrpDifferencePct: (show.discOnMrp && pricedTotal?.mrpDifferencePct) || null,
    profit: (show.profit && sold && pricedTotal?.profit) || null,
  };
}
