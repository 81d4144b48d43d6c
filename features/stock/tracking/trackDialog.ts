import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import type { LineBatch } from '@/data/stock/batches';
import type { EntryKind } from '@/domain/ledger/stockEntry';
import type { Decimal } from '@/domain/money/decimal';
import type { PickedBatch } from './batchDialogState';
import type { SerialDialogStart } from './serialDialogState';

/**
 * What a batch or serial number dialog is opened for. Keep the same object in state while the dialog is open: a new
 * object, even with equal values, resets the dialog.
 */
export interface TrackDialogRequest extends SerialDialogStart {
  /** "new" for an item that is not saved yet. */
  readonly itemId: string;
  readonly itemName: string;
  /**
   * Unit of the quantities that the user enters. The dialog shows it, because 50 meant as grams could otherwise sell 50
   * kg.
   */
  readonly unit?: string;
  /** Unit of the stock, if it is another one, e.g. kg for a line in grams. */
  readonly stockUnit?: string;
  readonly kind: EntryKind;
  /** The godown that the goods leave or enter. */
  readonly godownId?: string;
  /** Batches that have expired on this date are marked. Absent means today. */
  readonly day?: string;
  /**
   * Id of the edited document, or of the item for an opening stock. The stock is counted without this document or
   * opening stock, so that its serial numbers can be chosen again.
   */
  readonly changedId?: string;
  /** The quantities that other lines of the document take from the item's batches, in base units. */
  readonly beside?: readonly { readonly batch: LineBatch; readonly qty: Decimal }[];
  readonly picked?: readonly PickedBatch[];
}

/** The dialog never closes itself: both callbacks have to set the request to null. */
export interface TrackDialogCallbacks<Chosen, Known> {
  /**
   * `known` are the item's batches or serial numbers. Their stock is counted without the document or opening stock that
   * is being edited.
   */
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
 * The state of a dialog. `latest` returns the newest state even before the next render, since a scanner can send
 * several codes in between.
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
