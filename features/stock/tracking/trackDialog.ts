import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import type { LineBatch } from '@/data/stock/batches';
import type { EntryKind } from '@/domain/ledger/stockEntry';
import type { Decimal } from '@/domain/money/decimal';
import type { PickedBatch } from './batchDialogState';
import type { SerialDialogStart } from './serialDialogState';

/**
 * Opens the batch or the serial dialog. It is known by its identity: keep it in state while the dialog is open, since
 * another record, however equal, starts the dialog afresh.
 */
export interface TrackDialogRequest extends SerialDialogStart {
  /** "new" for an item that is not saved yet. */
  readonly itemId: string;
  readonly itemName: string;
  /** In which batches are counted: 50 typed for grams would sell 50 kg. */
  readonly unit?: string;
  /** In which their stock is counted, where that is another one: 5 on the shelf may be 5 kg for a line in grams. */
  readonly stockUnit?: string;
  readonly kind: EntryKind;
  /** From which the goods leave, or which they enter. */
  readonly godownId?: string;
  /** On which a batch has to be good still; absent means today. */
  readonly day?: string;
  /** The stored document that is being changed: what it holds may be chosen for it again. */
  readonly changedId?: string;
  /** What other lines take of the item's batches, in base units. */
  readonly beside?: readonly { readonly batch: LineBatch; readonly qty: Decimal }[];
  /** Batches that were chosen before. */
  readonly picked?: readonly PickedBatch[];
}

/** The dialog never closes itself: both answers end with the request set to null. */
export interface TrackDialogCallbacks<Chosen, Known> {
  /** `known` are the batches or serial numbers of the item, as they stand without the document that is being changed. */
  readonly onSave: (chosen: Chosen[], qty: string, known: readonly Known[]) => void;
  readonly onCancel: () => void;
}

export const trackDialogShortcuts = ['trackDialog.save', 'trackDialog.search'] as const;

interface Held<State> {
  readonly request: TrackDialogRequest | null;
  readonly state: State;
}

const stateOf = <State>(touched: Held<State> | null, untouched: Held<State>) =>
  touched?.request === untouched.request ? touched.state : untouched.state;

/**
 * A dialog's state: `untouched` until the user has done something for this request, and from then on theirs. A scanner
 * sends several codes before the next drawing, so `latest` and `change` do not wait for one.
 */
export function useDialogState<State>(request: TrackDialogRequest | null, untouched: State) {
  const [touched, setTouched] = useState<Held<State> | null>(null);
  const start = useRef({ request, state: untouched });
  const changed = useRef(touched);
  useLayoutEffect(() => {
    start.current = { request, state: untouched };
  });
  const latest = useCallback(() => stateOf(changed.current, start.current), []);
  const change = useCallback(
    (next: (state: State) => State) => {
      changed.current = { request: start.current.request, state: next(latest()) };
      setTouched(changed.current);
    },
    [latest],
  );
  return { state: stateOf(touched, { request, state: untouched }), latest, change };
}
