import type { ItemDisplayFields } from '@/data/items/itemLookups';
import type { EditorLine } from '../state/editorLine';
import { lineNumbers } from '../state/lineNumbers';
import type { LineTotal } from '../totals/computeTotals';
import type { EditorFields } from './editorFields';

/** What the company has switched on to be seen of each line. Null is what is off, or has nothing to tell. */
export interface LineColumns extends Pick<LineTotal, 'overMrp'> {
  readonly itemCode: string | null;
  readonly category: string | null;
  /** In rupees, below 0 for a loss. Empty where nobody has said what the item costs. */
  readonly profit: string | null;
}

export interface ShownColumns {
  readonly show: Pick<EditorFields, 'itemCode' | 'category' | 'discOnMrp' | 'profit'>;
  /** Nothing is earned by what is bought or taken back. */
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
  // Until its price is typed a line would pass for a gift, and for a loss.
  const priced = qty.gt(0) && unitPrice.gt(0) ? total : null;
  return {
    itemCode: (show.itemCode && item?.sku) || null,
    category: (show.category && item?.categoryName) || null,
    overMrp: (show.discOnMrp && priced?.overMrp) || null,
    profit: show.profit && sold && line.itemId && priced ? (priced.profit ?? '') : null,
  };
}
