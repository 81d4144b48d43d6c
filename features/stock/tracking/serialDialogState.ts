import type { PlainMessageId } from '@/core/messages/useT';
import type { SerialStock } from '@/data/stock/batchSerialRepository';
import type { PickList } from '@/domain/ledger/stockEntry';
import { letterCount } from '@/domain/shared/fieldProblem';
import { BatchSerial, SERIAL_NO_MAX } from '@/domain/stock/batchSerial';
import { fold } from '@/domain/stock/fold';

export interface SerialDialogState {
  readonly entry: string;
  readonly selected: readonly string[];
  /** The serial numbers selected when the dialog was opened, in their order. */
  readonly opened: readonly string[];
  /** The line's quantity as it was typed. */
  readonly typedQty: string;
  /** The typed quantity, raised if more serial numbers are selected. */
  readonly qty: string;
  readonly freeQty: string;
  /** How many of the line's unit make one base unit. */
  readonly factor: string;
  /** How many of the item's second unit make one base unit. */
  readonly itemFactor: string | null;
  /** Serial numbers on other lines of the document. Each can only be on one line. */
  readonly taken: readonly string[];
  readonly error: PlainMessageId | null;
}

export interface SerialDialogStart {
  readonly selected?: readonly string[];
  readonly qty?: string;
  readonly freeQty?: string;
  readonly factor?: string;
  readonly itemFactor?: string | null;
  readonly taken?: readonly string[];
}

export function initSerialDialog(start: SerialDialogStart): SerialDialogState {
  const state = {
    entry: '',
    selected: [],
    opened: start.selected ?? [],
    typedQty: start.qty ?? '',
    qty: start.qty ?? '',
    freeQty: start.freeQty ?? '',
    factor: start.factor?.trim() || '1',
    itemFactor: start.itemFactor?.trim() || null,
    taken: start.taken ?? [],
    error: null,
  };
  return start.selected?.length ? selecting(state, [...start.selected]) : state;
}

export type SerialDialogAction =
  | { readonly type: 'setEntry'; readonly entry: string }
  | {
      readonly type: 'add';
      readonly listed: readonly string[];
      /** Serial numbers that are in stock already, so they cannot come in again. */
      readonly here?: readonly string[];
      readonly newestFirst: boolean;
      readonly value?: string;
    }
  | { readonly type: 'toggle'; readonly serialNo: string; readonly newestFirst: boolean }
  | { readonly type: 'remove'; readonly serialNo: string }
  | { readonly type: 'reset'; readonly state: SerialDialogState };

function sameAs(serialNo: string) {
  const folded = fold(serialNo);
  return (other: string) => fold(other) === folded;
}

/**
 * If the selection is the same as when the dialog was opened, restores its order. Unticking a number and ticking it
 * again is then no change.
 */
function asOpened(selected: readonly string[], opened: readonly string[]): readonly string[] {
  if (selected.length !== opened.length) return selected;
  const chosen = new Set(selected.map(fold));
  return opened.every((serialNo) => chosen.has(fold(serialNo))) ? opened : selected;
}

function selecting(state: SerialDialogState, chosen: readonly string[]): SerialDialogState {
  const selected = asOpened(chosen, state.opened);
  const { qty } = BatchSerial.serialCount(
    state.typedQty,
    state.freeQty,
    selected.length,
    state.factor,
    state.itemFactor,
  );
  return { ...state, selected, qty, error: null };
}

const withSerial = (state: SerialDialogState, serialNo: string, first: boolean) =>
  selecting(state, first ? [serialNo, ...state.selected] : [...state.selected, serialNo]);

function withoutSerial(state: SerialDialogState, serialNo: string) {
  const isSame = sameAs(serialNo);
  const others = state.selected.filter((other) => !isSame(other));
  return selecting(state, others);
}

type Add = Extract<SerialDialogAction, { readonly type: 'add' }>;

function withTyped(state: SerialDialogState, typed: string, { listed, here, newestFirst }: Add): SerialDialogState {
  if (letterCount(typed) > SERIAL_NO_MAX) return { ...state, error: 'bs_err_serialTooLong' };
  if (fold(typed) === '') return state;
  if (state.selected.some(sameAs(typed))) return { ...state, entry: '', error: 'bs_err_serialDuplicate' };
  if (state.taken.some(sameAs(typed))) return { ...state, error: 'bs_err_serialTaken' };
  if (here?.some(sameAs(typed))) return { ...state, error: 'bs_err_serialHere' };
  return { ...withSerial(state, listed.find(sameAs(typed)) ?? typed, newestFirst), entry: '' };
}

/**
 * Adds the entered serial number, or each one of a pasted list. Refused numbers stay in the input, except for those
 * that are selected already.
 */
function withEntry(state: SerialDialogState, add: Add): SerialDialogState {
  const typed = state.entry.trim();
  const known = [...add.listed, ...(add.here ?? []), ...state.selected, ...state.taken];
  // A known serial number may contain a comma itself.
  const numbers = known.some(sameAs(typed)) ? [typed] : typed.split(/\s*[\n\r\t,;]\s*/).filter(Boolean);
  if (numbers.length < 2) return withTyped(state, numbers[0] ?? '', add);
  const rejected: string[] = [];
  let error: SerialDialogState['error'] = null;
  let next = state;
  for (const number of numbers) {
    next = withTyped({ ...next, entry: number, error: null }, number, add);
    if (next.entry) rejected.push(number);
    // If numbers stay in the input, the error must belong to one of them.
    error = next.entry ? next.error : (error ?? next.error);
  }
  return { ...next, entry: rejected.join(', '), error };
}

export function reduceSerialDialog(state: SerialDialogState, action: SerialDialogAction): SerialDialogState {
  switch (action.type) {
    case 'setEntry':
      return { ...state, entry: action.entry, error: null };
    case 'add':
      return action.value === undefined ? withEntry(state, action) : withTyped(state, action.value.trim(), action);
    case 'toggle':
      return state.selected.some(sameAs(action.serialNo))
        ? withoutSerial(state, action.serialNo)
        : withSerial(state, action.serialNo, action.newestFirst);
    case 'remove':
      return withoutSerial(state, action.serialNo);
    case 'reset':
      return action.state;
  }
}

/**
 * The serial numbers that can be ticked. None where new serial numbers can be entered, e.g. on a purchase: there they
 * are typed or scanned.
 */
export function listedSerials(list: PickList, serials: readonly SerialStock[]): SerialStock[] {
  if (list === 'all') return [];
  const rows = serials.map((serial) => ({ ...serial, stock: String(serial.stock) }));
  const offered = new Set(BatchSerial.visible(list, rows, false));
  return serials.filter(({ id }) => offered.has(id));
}

export type SerialWarning =
  | { readonly serialNo: string; readonly kind: 'in_stock' | 'not_in_stock' | 'twice' }
  | { readonly serialNo: string; readonly kind: 'sold'; readonly bill: string };

/** The warning for a serial number that is not in stock. If the number was sold, the warning names the bill. */
export const notInStockWarning = (serialNo: string, lastBill: SerialStock['lastBill'] = null): SerialWarning =>
  lastBill?.docType === 'sale' ? { serialNo, kind: 'sold', bill: lastBill.number } : { serialNo, kind: 'not_in_stock' };

/**
 * Warns about selected serial numbers that are not in stock. They can be saved anyway, because the purchase may be
 * entered later.
 */
export function serialWarnings(
  list: PickList,
  selected: readonly string[],
  serials: readonly SerialStock[],
): SerialWarning[] {
  if (list !== 'in_stock' || selected.length === 0) return [];
  const stored = new Map(serials.map((serial) => [fold(serial.serialNo), serial]));
  return selected.flatMap((serialNo) => {
    const { stock = 0, lastBill } = stored.get(fold(serialNo)) ?? {};
    return stock > 0 ? [] : [notInStockWarning(serialNo, lastBill)];
  });
}
