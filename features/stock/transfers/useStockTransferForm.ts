import { useCallback, useEffect, useMemo, useState } from 'react';
import { usePrefs } from '@/core/app/accessors';
import { useToday } from '@/core/calendar/clock';
import { useCompanyData } from '@/core/company/companyContext';
import { allReads, useRecordQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { stoppableQuestions } from '@/core/preferences/stoppedQuestions';
import { StockTransferException } from '@/data/finalizer/failures';
import { itemsByCodeQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { StockTransferRepository } from '@/data/stock/stockTransferRepository';
import { totalQuantity } from '@/domain/documents/totalQuantity';
import { Decimal, zero } from '@/domain/money/decimal';
import { type SaveRefusal, type SaveResult, silentRefusal } from '../../shared/editing/saveResult';
import { showResult } from '../../shared/editing/useAction';
import { useSave } from '../../shared/editing/useSave';
import { parseQty } from '../parseQty';
import {
  addTransferRow,
  type PickedLine,
  type TransferDraftRow,
  type TransferErrors,
  transferErrorsOf,
  transferLinesOf,
} from './transferDraft';
import { useTransferGate } from './useTransferGate';
import { useTransferPicker } from './useTransferPicker';

type TransferResult = SaveResult<{ readonly message: 'xferStock_saved' }>;

export type StockTransferForm = ReturnType<typeof useStockTransferForm>;

/** The form for a new stock transfer between two godowns. */
export function useStockTransferForm() {
  const t = useT();
  const { orgId, companyId, finalizer } = useCompanyData();
  const gate = useTransferGate();
  const neverAsk = usePrefs((prefs) => prefs.dismissedHints.includes(stoppableQuestions.shortTransfer));
  const dismissHint = usePrefs((prefs) => prefs.dismissHint);
  const today = useToday();
  const [typedDate, setTypedDate] = useState<string | null>(null);
  const date = typedDate ?? today;
  const [chosenFrom, setChosenFrom] = useState<string | null>(null);
  const [chosenTo, setTo] = useState('');
  const [rows, setRows] = useState<readonly TransferDraftRow[]>([]);
  const [errors, setErrors] = useState<TransferErrors>({});
  /** Names of the items in the question about missing stock. Null while the question is closed. */
  const [shortNames, setShortNames] = useState<string | null>(null);
  const [dontShow, setDontShow] = useState(false);

  const fromOptions = gate.godowns.map(({ id, name, isDefault }) => ({ id, name, isMain: isDefault }));
  const fromId = chosenFrom ?? fromOptions.find(({ isMain }) => isMain)?.id ?? '';
  // The two godowns must differ. `chosenTo` is kept, and applies again once another godown is chosen as the source.
  const toId = chosenTo === fromId ? '' : chosenTo;
  const options = useRepoQuery(
    gate.canTransfer ? StockTransferRepository.itemOptionsQuery(companyId, fromId) : null,
    StockTransferRepository.mapItemOptions,
  );
  const stocks = useMemo(() => new Map(options.data.map(({ id, stock }) => [id, stock])), [options.data]);
  /**
   * Returns an item's stock in the source godown. Returns null while the stock is loading: the known figures still
   * belong to the godown chosen before.
   */
  const stockOf = (itemId: string) => (options.isFetching || options.error ? null : (stocks.get(itemId) ?? zero));
  const addRow = (line: PickedLine) => setRows((last) => addTransferRow(last, line));
  const picker = useTransferPicker(options.data, addRow);
  const wanted = picker.query.trim();
  const isNothingFound = picker.choosing && wanted !== '' && picker.rows.length === 0;
  const { data: itemsOfCode } = useRecordQuery(
    isNothingFound ? itemsByCodeQuery({ companyId, branchId: null }, wanted) : null,
    ItemRepository.mapItems,
  );
  /** Scanned codes of no item or of several items, for which the user has not picked an item. */
  const [openCodes, setOpenCodes] = useState<readonly string[]>([]);
  const closeCode = (code: string) => setOpenCodes((codes) => codes.filter((each) => each !== code));

  const saving = useSave(null);
  const { startAnother } = saving;
  // Allows another save only once the emptied form is rendered. Otherwise a second tap on "Save" could save the same
  // transfer again.
  const [saves, setSaves] = useState(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: must run after each save only
  useEffect(startAnother, [saves]);

  function refuse(why: TransferErrors): SaveRefusal {
    setErrors(why);
    return silentRefusal;
  }

  async function write(savedId: string | null, confirmShort: boolean): Promise<TransferResult> {
    if (savedId !== null) return silentRefusal;
    if (!gate.allowed) return refuse({ form: 'err_noPermission' });
    const last = picker.begun ? picker.take() : null;
    if (picker.begun && !last) return refuse({});
    // Includes an item that was picked but not yet added. Otherwise the transfer would lack this item without notice.
    const allRows = last ? addTransferRow(rows, last) : rows;
    setRows(allRows);
    const checked = transferLinesOf(date, toId, allRows);
    if ('errors' in checked) return refuse(checked.errors);
    setErrors({});
    const input = { orgId, companyId, date, fromGodownId: fromId, toGodownId: toId, lines: checked.lines };
    try {
      return { ok: true, id: await finalizer.saveStockTransfer(input, { confirmShort }), message: 'xferStock_saved' };
    } catch (error) {
      const needsConfirm = error instanceof StockTransferException && error.refusal.code === 'stock_short_confirm';
      if (!needsConfirm) return refuse(transferErrorsOf(error));
      setShortNames(error.short.map(({ line }) => allRows[line]?.name).join(', '));
      return silentRefusal;
    }
  }

  function clear() {
    setSaves((count) => count + 1);
    setRows([]);
    setOpenCodes([]);
    picker.clear();
    setTo('');
    setShortNames(null);
  }

  async function run(confirmShort: boolean): Promise<TransferResult> {
    const result = await saving.run({ write: (savedId) => write(savedId, confirmShort), after: clear });
    showResult(t, result);
    return result;
  }

  /**
   * Adds one unit of the scanned item. If no item or several items have the code, opens the list of items and searches
   * for the code.
   */
  function scan(code: string) {
    const [item, another] = options.data.filter((option) => option.code.trim() === code);
    if (!item || another) {
      // The next scan closes the list, so this code is noted, too.
      setOpenCodes((codes) => [...codes.filter((each) => each !== code), code]);
      return picker.choose(code);
    }
    addRow({ item, qty: new Decimal(1), unit: item.unit });
    picker.stopChoosing();
  }

  const changeRow = useCallback((index: number, change: Partial<Pick<TransferDraftRow, 'qty' | 'unit'>>) => {
    setRows((last) => last.map((row, at) => (at === index ? { ...row, ...change } : row)));
    setErrors((last) => ({ ...last, rows: { ...last.rows, [index]: undefined } }));
  }, []);
  const setRowQty = useCallback((index: number, qty: string) => changeRow(index, { qty }), [changeRow]);
  const setRowUnit = useCallback((index: number, unit: string) => changeRow(index, { unit }), [changeRow]);
  const removeRow = useCallback((index: number) => {
    setRows((last) => last.filter((_, at) => at !== index));
    setErrors(({ form }) => ({ form }));
  }, []);

  const { error: readError, retry } = allReads(gate, options);
  return {
    loading: gate.isLoading,
    readError,
    retry,
    allowed: gate.allowed,
    available: gate.canTransfer,
    date,
    setDate: (day: string) => setTypedDate(day === today ? null : day),
    fromId,
    setFrom: setChosenFrom,
    toId,
    setTo,
    fromOptions,
    toOptions: fromOptions.filter(({ id }) => id !== fromId),
    picker: {
      ...picker,
      pick(id: string) {
        closeCode(picker.code);
        picker.pick(id);
      },
    },
    /** The name of the inactive item whose code is searched for. Null if there is none. */
    inactiveItem: itemsOfCode.find(({ isActive, sku }) => !isActive && sku?.trim() === wanted)?.name ?? null,
    scan,
    openCodes,
    clearOpenCodes: () => setOpenCodes([]),
    itemsLoading: options.isFetching,
    stockOf,
    rows: rows.map((row, index) => ({ ...row, available: stockOf(row.itemId), error: errors.rows?.[index] ?? null })),
    setRowQty,
    setRowUnit,
    removeRow,
    totalItems: rows.length,
    totalQty: totalQuantity(rows.map(({ qty, unit }) => ({ qty: parseQty(qty) ?? zero, unit }))),
    error: errors.form ?? null,
    refusals: saving.refusals,
    busy: saving.busy,
    unsaved: rows.length > 0 || picker.begun,
    canSave: !saving.busy && (rows.length > 0 || picker.begun),
    save: () => run(neverAsk),
    confirm: {
      open: shortNames !== null,
      names: shortNames ?? '',
      /** The error to show in the question about missing stock. The question hides the errors in the form. */
      error: errors.form ?? Object.values(errors.rows ?? {}).find(Boolean) ?? null,
      dontShow,
      setDontShow,
      yes() {
        if (dontShow) dismissHint(stoppableQuestions.shortTransfer);
        return run(true);
      },
      no: () => setShortNames(null),
    },
  };
}
