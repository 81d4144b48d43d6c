import { useMemo, useState } from 'react';
import type { TransferItemOption } from '@/data/stock/stockTransferRepository';
import { finds } from '@/domain/shared/finds';
import { movableQty, type PickedLine } from './transferDraft';

/** Maximum number of items in the list. The search finds all others. */
const OFFERED_MAX = 50;

interface PickerState {
  /** Whether the list of items is open. */
  readonly choosing: boolean;
  readonly query: string;
  /** The scanned code for which the list was opened. Empty if the user has opened it. */
  readonly code: string;
  readonly itemId: string | null;
  readonly qty: string;
  /** Null means the item's base unit. */
  readonly unit: string | null;
  readonly error: 'xferStock_err_item' | 'xferStock_err_qty' | null;
}

const empty: PickerState = { choosing: false, query: '', code: '', itemId: null, qty: '', unit: null, error: null };

/** The line that the user is adding to a transfer. Searches in the loaded items, without a database query. */
export function useTransferPicker(options: readonly TransferItemOption[], onAdd: (line: PickedLine) => void) {
  const [state, setState] = useState(empty);
  const { choosing, query, code, itemId, qty, unit, error } = state;
  const change = (changes: Partial<PickerState>) => setState((last) => ({ ...last, ...changes }));
  const picked = useMemo(() => options.find(({ id }) => id === itemId) ?? null, [options, itemId]);
  const rows = useMemo(() => {
    const found: TransferItemOption[] = [];
    for (const option of options) {
      if (finds(query, [option.name, option.code])) found.push(option);
      if (found.length === OFFERED_MAX) break;
    }
    return found;
  }, [options, query]);

  /**
   * Returns the line and clears the picker. Returns null if the line is incomplete; the line then stays in the picker,
   * with an error.
   */
  function take(): PickedLine | null {
    const amount = movableQty(qty);
    if (!picked || !amount) {
      change({ error: picked ? 'xferStock_err_qty' : 'xferStock_err_item' });
      return null;
    }
    setState(empty);
    return { item: picked, qty: amount, unit: unit ?? picked.unit };
  }

  function add(): boolean {
    const line = take();
    if (line) onAdd(line);
    return line !== null;
  }

  return {
    choosing,
    /** Opens the list of items, and searches for the code if one was scanned. */
    choose: (code = '') => change({ choosing: true, query: code, code }),
    stopChoosing: () => change({ choosing: false }),
    query,
    code,
    setQuery: (text: string) => change({ query: text }),
    rows,
    picked,
    pick: (id: string) => change({ itemId: id, unit: null, choosing: false, query: '', error: null }),
    /** The unit of `qty`. Empty until an item is picked. */
    unit: unit ?? picked?.unit ?? '',
    setUnit: (code: string) => change({ unit: code }),
    qty,
    setQty: (text: string) => change({ qty: text, error: null }),
    error,
    /** Whether an item or a quantity was entered but not added yet. */
    begun: itemId !== null || qty.trim() !== '',
    take,
    add,
    clear: () => setState(empty),
  };
}
