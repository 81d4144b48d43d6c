import { useMemo } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { lineBatchId } from '@/data/stock/batches';
import { BatchSerialRepository, type BatchStock } from '@/data/stock/batchSerialRepository';
import { UnitConversion } from '@/domain/items/unitConversion';
import { listFor, stockSign } from '@/domain/ledger/stockEntry';
import { sum, toDecimal } from '@/domain/money/decimal';
import { plainDecimal } from '@/domain/money/plainDecimal';
import { Rounding } from '@/domain/money/rounding';
import { isRealDay } from '@/domain/shared/dateShape';
import { parseQty } from '../parseQty';
import { type BatchField, expiredBatches } from './batchCells';
import {
  type BatchDialogAction,
  type BatchDialogState,
  type BatchRow,
  batchDialogContent,
  batchDialogTotal,
  initBatchDialog,
  reduceBatchDialog,
  visibleBatchRows,
} from './batchDialogState';
import { type BatchPick, type BatchRowErrors, saveBatchDialog } from './saveBatchDialog';
import {
  type TrackDialogCallbacks,
  type TrackDialogRequest,
  trackDialogShortcuts,
  useDialogState,
} from './trackDialog';
import { useBatchSerialSettings } from './useBatchSerialSettings';

interface Draft {
  readonly form: BatchDialogState;
  readonly errors: BatchRowErrors;
}

function reduceDraft({ form, errors }: Draft, action: BatchDialogAction): Draft {
  const remainingErrors = Object.entries(errors).filter(([key]) => action.type !== 'setQty' || key !== action.key);
  return { form: reduceBatchDialog(form, action), errors: Object.fromEntries(remainingErrors) };
}

export type BatchDialog = ReturnType<typeof useBatchDialog>;

/**
 * The dialog that chooses batches and their quantities for a line, an opening stock or a stock adjustment. It is closed
 * while `asked` is null.
 */
export function useBatchDialog(
  asked: TrackDialogRequest | null,
  callbacks: TrackDialogCallbacks<BatchPick, BatchStock>,
) {
  const { companyId } = useCompanyData();
  const cfg = useBatchSerialSettings();
  const mode = asked && listFor(asked.kind);
  const request = mode ? asked : null;
  const { list = 'all', newRows = false } = mode ?? {};
  const stored = useRecordQuery(
    request && BatchSerialRepository.batchesQuery(companyId, request.itemId, request.changedId),
    BatchSerialRepository.mapBatches,
  );
  const batches = stored.data;
  const loaded = !stored.isLoading && !stored.error;

  const day = request?.day && isRealDay(request.day) ? request.day : todayIso();
  const expired = useMemo(() => expiredBatches(cfg.fields.expiry ? batches : [], day, cfg), [batches, day, cfg]);

  const untouched = useMemo((): Draft | null => {
    if (!request || !loaded) return null;
    const options = { companyId, itemId: request.itemId, newRows, opening: request.kind === 'opening', cfg };
    return { form: initBatchDialog(batches, request.picked ?? [], options), errors: {} };
  }, [request, loaded, batches, companyId, newRows, cfg]);
  const { state: draft, latest, change } = useDialogState(request, untouched);

  const actions = useMemo(() => {
    function send(action: BatchDialogAction) {
      // Actions are ignored until the batches are loaded. Otherwise the empty state would count as the user's own, and
      // the batches would never appear.
      if (latest()) change((last) => last && reduceDraft(last, action));
    }
    return {
      setSearch: (search: string) => send({ type: 'setSearch', search }),
      setShowOutOfStock: (on: boolean) => send({ type: 'setShowOutOfStock', on }),
      setQty: (key: string, qty: string) => send({ type: 'setQty', key, qty }),
      setField: (key: string, field: BatchField, value: string) => send({ type: 'setField', key, field, value }),
      addBatch: () => send({ type: 'addBatch' }),
      removeRow: (key: string) => send({ type: 'removeRow', key }),
    };
  }, [latest, change]);

  function save(): boolean {
    const form = latest()?.form;
    if (!request || !form) return false;
    const result = saveBatchDialog(form, { companyId, itemId: request.itemId, cfg, batches, newRows });
    // `saveBatchDialog` leaves out rows with a negative quantity, and the user would not notice.
    const negative = form.rows.filter(({ qty }) => plainDecimal(qty)?.lt(0));
    const isSaved = result.ok && negative.length === 0;
    if (isSaved) callbacks.onSave(result.picks, result.total, batches);
    else {
      const errors = Object.fromEntries(negative.map(({ key }) => [key, 'err_numberNegative' as const]));
      change(() => ({ form, errors: { ...errors, ...(!result.ok && result.errors) } }));
    }
    return isSaved;
  }

  /** Whether more is taken from a batch than it has in stock. This is allowed, but the dialog must show it. */
  function isShort({ existingId, stock, qty }: BatchRow): boolean {
    const enteredQty = parseQty(qty);
    if (!request || !enteredQty?.gt(0) || stock === null) return false;
    if (list !== 'in_stock' && stockSign(request.kind) >= 0) return false;
    const { itemId, factor = '1', beside = [] } = request;
    const others = beside.filter(({ batch }) => lineBatchId(companyId, itemId, batch) === existingId);
    const totalTaken = UnitConversion.toBase(enteredQty, toDecimal(factor)).plus(sum(others.map((line) => line.qty)));
    return Rounding.round(totalTaken, Rounding.line).gt(Rounding.round(toDecimal(stock), Rounding.line));
  }

  const [form, start] = [draft?.form, untouched?.form];
  const hasChanges = useMemo(
    () => Boolean(form && start && form !== start && batchDialogContent(form) !== batchDialogContent(start)),
    [form, start],
  );

  const { setShowOutOfStock, ...rowActions } = actions;
  const { fields, labels, expiryFormat, mfgFormat } = cfg;
  return {
    open: request !== null,
    ready: draft !== null,
    error: stored.error,
    retry: stored.retry,
    itemName: request?.itemName ?? '',
    unit: request?.unit ?? '',
    stockUnit: request?.stockUnit ?? request?.unit ?? '',
    kind: request?.kind ?? null,
    list,
    rows: draft ? visibleBatchRows(draft.form, list, batches, expired) : [],
    /** Ids of the batches that are expired on the date of the entry. */
    expired,
    outOfStock: { show: list === 'in_stock', on: draft?.form.showOutOfStock ?? false, set: setShowOutOfStock },
    search: draft?.form.search ?? '',
    ...rowActions,
    isShort,
    rowError(key: string): PlainMessageId | null {
      const error = draft?.errors[key] ?? null;
      // 1,200 is refused, too. "Enter a number" would not tell the user what to change.
      return error === 'bs_err_qty' ? 'bs_err_qtyExample' : error;
    },
    total: draft ? batchDialogTotal(draft.form) : '0',
    columns: useMemo(() => ({ ...fields, labels, expiryFormat, mfgFormat }), [fields, labels, expiryFormat, mfgFormat]),
    currentQty: request?.kind !== 'opening',
    /** Whether the user has entered something that closing the dialog would lose. */
    typed: hasChanges,
    save,
    cancel: callbacks.onCancel,
    shortcutIds: trackDialogShortcuts,
  };
}
