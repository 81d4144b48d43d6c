import { useCallback, useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { BatchSerialRepository, type SerialStock } from '@/data/stock/batchSerialRepository';
import { listFor, StockEntryKind } from '@/domain/ledger/stockEntry';
import { fold } from '@/domain/stock/fold';
import { serialCapacity } from '@/domain/stock/serialCapacity';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import {
  initSerialDialog,
  listedSerials,
  reduceSerialDialog,
  type SerialDialogAction,
  serialWarnings,
} from './serialDialogState';
import {
  type TrackDialogCallbacks,
  type TrackDialogRequest,
  trackDialogShortcuts,
  useDialogState,
} from './trackDialog';
import { useBatchSerialSettings } from './useBatchSerialSettings';

const sameSerials = (some: readonly string[], others: readonly string[]) =>
  some === others || (some.length === others.length && some.every((serialNo, at) => serialNo === others[at]));

export type SerialDialog = ReturnType<typeof useSerialDialog>;

/**
 * The dialog that chooses serial numbers for a line, an opening stock or a stock adjustment. It is closed while `asked`
 * is null.
 */
export function useSerialDialog(
  asked: TrackDialogRequest | null,
  callbacks: TrackDialogCallbacks<string, SerialStock>,
) {
  const { companyId } = useCompanyData();
  const { labels } = useBatchSerialSettings();
  const { godowns } = useSaleSettings();
  const mode = asked && listFor(asked.kind);
  const request = mode ? asked : null;
  const list = mode?.list ?? 'all';
  const newestFirst = list === 'all';
  const stored = useRecordQuery(
    request && BatchSerialRepository.serialsQuery(companyId, request.itemId, request.changedId),
    BatchSerialRepository.mapSerials,
  );
  const serials = stored.data;
  const ready = request !== null && !stored.isLoading && !stored.error;

  const untouched = useMemo(() => initSerialDialog(request ?? {}), [request]);
  const { state, latest, change } = useDialogState(request, untouched);
  const { selected } = state;
  const send = useCallback(
    (action: SerialDialogAction) => change((last) => reduceSerialDialog(last, action)),
    [change],
  );

  const offers = useMemo(() => {
    const taken = new Set(request?.taken?.map(fold));
    return listedSerials(list, serials).filter(({ serialNo }) => !taken.has(fold(serialNo)));
  }, [list, serials, request]);
  const listed = useMemo(() => offers.map(({ serialNo }) => serialNo), [offers]);
  // Whether this is an opening stock, or an adjustment that adds goods. A serial number that is already in stock is
  // then refused, since it would stand for two pieces.
  const countsIn = request?.kind === StockEntryKind.opening || request?.kind === StockEntryKind.adjustIn;
  const godownId = request?.godownId;
  const { rows, unlisted } = useMemo(() => {
    const [chosen, offered] = [new Set(selected.map(fold)), listed.map(fold)];
    const isOffered = new Set(offered);
    return {
      rows: offers.map(({ serialNo, godown }, index) => ({
        serialNo,
        checked: chosen.has(offered[index] ?? ''),
        /** The name of the godown that has this piece, if it is not the godown of the bill or adjustment. */
        elsewhere: godowns && godown && godown.id !== godownId ? godown.name : null,
      })),
      unlisted: selected.filter((serialNo) => !isOffered.has(fold(serialNo))),
    };
  }, [offers, listed, selected, godowns, godownId]);

  /** Adds a scanned code or, without one, the entered text. Returns true if a serial number was added. */
  function add(code?: string): boolean {
    const before = latest().selected.length;
    const here = countsIn ? serials.flatMap(({ serialNo, stock }) => (stock > 0 ? serialNo : [])) : [];
    send({ type: 'add', listed, here, newestFirst, value: code });
    return latest().selected.length > before;
  }

  /**
   * Saves the selected serial numbers, and the number that is still in the input. Returns false if that number is
   * refused, or if the item's serial numbers are not loaded.
   */
  function save(): boolean {
    if (!ready) return false;
    if (latest().entry.trim() !== '') {
      add();
      const { entry, error } = latest();
      if (entry !== '' && error !== null) return false;
    }
    callbacks.onSave([...latest().selected], latest().qty, serials);
    return true;
  }

  return {
    open: request !== null,
    ready,
    error: stored.error,
    retry: stored.retry,
    itemName: request?.itemName ?? '',
    kind: request?.kind ?? null,
    list,
    label: labels.serial,
    checklist: !newestFirst,
    entry: state.entry,
    setEntry: (entry: string) => send({ type: 'setEntry', entry }),
    add,
    entryError: state.error,
    rows,
    toggle: useCallback((serialNo: string) => send({ type: 'toggle', serialNo, newestFirst }), [send, newestFirst]),
    selected,
    /** Selected serial numbers that are not in the list to tick. */
    unlisted,
    remove: useCallback((serialNo: string) => send({ type: 'remove', serialNo }), [send]),
    counter: {
      entered: selected.length,
      qty: serialCapacity(state.qty, state.freeQty, state.factor, state.itemFactor),
    },
    warnings: useMemo(() => serialWarnings(list, selected, serials), [list, selected, serials]),
    /** Whether the user has changed something that closing the dialog would lose. */
    typed: state.entry.trim() !== '' || !sameSerials(selected, untouched.selected),
    save,
    cancel: callbacks.onCancel,
    shortcutIds: trackDialogShortcuts,
  };
}
