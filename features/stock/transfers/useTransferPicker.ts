import { useMemo, useState } from 'react';
import type { TransferItemOption } from '@/data/stock/stockTransferRepository';
import type { Decimal } from '@/domain/money/decimal';
import { plainText } from '../../shared/values/plainText';
import { movableQty } from './transferDraft';

/** More would only be scrolled past: the search finds the rest. */
const OFFERED_MAX = 50;

interface PickerState {
  readonly query: string;
  readonly itemId: string | null;
  readonly qty: string;
  readonly error: 'xferStock_err_item' | 'xferStock_err_qty' | null;
}

const empty: PickerState = { query: '', itemId: null, qty: '', error: null };

/** The line that is being added to a transfer. Its search runs over the items at hand and asks the database nothing. */
export function useTransferPicker(
  options: readonly TransferItemOption[],
  onAdd: (item: TransferItemOption, qty: Decimal) => void,
) {
  const [state, setState] = useState(empty);
  const { query, itemId, qty, error } = state;
  const change = (changes: Partial<PickerState>) => setState((last) => ({ ...last, ...changes }));
  const picked = useMemo(() => options.find(({ id }) => id === itemId) ?? null, [options, itemId]);
  const rows = useMemo(() => {
    const wanted = plainText(query);
    const found: TransferItemOption[] = [];
    for (const option of options) {
      if (plainText(option.name).includes(wanted) || plainText(option.code).includes(wanted)) found.push(option);
      if (found.length === OFFERED_MAX) break;
    }
    return found;
  }, [options, query]);

  function add(): boolean {
    const amount = movableQty(qty);
    if (!picked || !amount) {
      change({ error: picked ? 'xferStock_err_qty' : 'xferStock_err_item' });
      return false;
    }
    onAdd(picked, amount);
    setState(empty);
    return true;
  }

  return {
    query,
    setQuery: (text: string) => change({ query: text }),
    rows,
    picked,
    pick: (id: string) => change({ itemId: id, query: '', error: null }),
    qty,
    setQty: (text: string) => change({ qty: text, error: null }),
    error,
    add,
    clear: () => setState(empty),
  };
}
