import type { LineItc } from '@/data/finalizer/documents/documentInput';
import type { LineBatch } from '@/data/stock/batches';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import { type BatchField, batchCells } from '../../../stock/tracking/batchCells';
import { parseBatchDate } from '../../../stock/tracking/batchDates';
import type { BatchPick } from '../../../stock/tracking/saveBatchDialog';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import type { BatchApplyOptions, EditorAction } from '../reducer/editorAction';
import { sameChargeName } from '../reducer/lineListCases';
import { mergesSameItem } from '../saving/persist';
import { findLine } from '../state/lineNumbers';
import { chosenTax, openTrackDialog, suppliesWithinState } from './pickActions';

const SAC_DIGITS_MAX = 8;

export function lineActions(editor: OpenEditor) {
  const { store, around } = editor;
  const send = (action: EditorAction) => dispatchEdit(editor, action);
  const setLineItc = (key: string, itc: LineItc) => send({ type: 'setLine', key, patch: { itc } });
  return {
    commitQuick: () => send({ type: 'commitQuick', merge: mergesSameItem(store.getState().state, around().setup) }),
    addRow: (after?: string) => send({ type: 'addLine', after }),
    insertRowAbove: (before: string) => send({ type: 'addLine', before }),
    /** Gives what puts the line back in its place, for as long as the same bill is being written. */
    removeRow(key: string): () => void {
      const { state, revision } = store.getState();
      const at = state.lines.findIndex((line) => line.key === key);
      send({ type: 'removeLine', key });
      return () => {
        const line = state.lines[at];
        const now = store.getState();
        // It is still there where it was removed while the bill was being saved.
        if (!line || now.revision !== revision || findLine(now.state, key)) return;
        send({ type: 'addLine', line, before: state.lines[at + 1]?.key });
      };
    },
    moveRow: (key: string, to: number) => send({ type: 'moveLine', key, to }),
    duplicateRow: (key: string) => send({ type: 'duplicateLine', key }),
    setLineItc,
    setLineTax(key: string, choiceId: string) {
      const tax = chosenTax(editor, choiceId);
      send({ type: 'setTax', key, gstRate: tax.gstRate, cessRate: tax.cessRate, taxCode: tax.taxCode, tax });
    },
    setCharge(name: string, amount: string) {
      const { charges, gst } = around().setup.settings;
      const known = charges.find((charge) => sameChargeName(charge.name, name));
      const rate = gst ? (known?.rate ?? null) : null;
      const taxCode = rate === null ? 'none' : suppliesWithinState(editor) ? 'gst' : 'igst';
      send({ type: 'setCharge', name, amount, sac: known?.sac ?? '', gstRate: rate ?? '0', taxCode });
    },
    setChargeSac: (key: string, text: string) =>
      send({ type: 'setLine', key, patch: { hsnSac: text.replace(/\D/g, '').slice(0, SAC_DIGITS_MAX) } }),
    setChargesItc(itc: LineItc) {
      for (const { key, kind } of store.getState().state.lines) if (kind === 'charge') setLineItc(key, itc);
    },
    setPriceMode: (on: boolean) => send({ type: 'setPriceInclusive', on }),
  };
}

export function trackingActions(editor: OpenEditor) {
  const { store, around } = editor;
  const send = (action: EditorAction) => dispatchEdit(editor, action);
  const closeDialog = () => store.setState({ track: null });
  function cancel() {
    const { track } = store.getState();
    closeDialog();
    if (track?.scanned) send({ type: 'removeLine', key: track.lineKey });
  }

  function batchOptions(): BatchApplyOptions {
    const { fields, priceFromBatchMrp } = around().setup.tracking;
    return { batchMrp: fields.mrp, mrpPrice: priceFromBatchMrp && !pricedAtCost(store.getState().state.docType) };
  }

  function typedCell(column: BatchField, text: string): Partial<LineBatch> | null {
    if (column === 'mrp') return { mrp: text.trim() || null };
    if (column !== 'exp' && column !== 'mfg') return { [column]: text };
    const { expiryFormat, mfgFormat } = around().setup.tracking;
    const date = parseBatchDate(text, column === 'exp' ? expiryFormat : mfgFormat);
    if (date === 'invalid') return null;
    return column === 'exp' ? { expDate: date } : { mfgDate: date };
  }

  /**
   * What a cell stood for when it showed a text. A month tells less than the day on which a batch expires: typed again, it
   * would name another batch.
   */
  const meant = new Map<string, Partial<LineBatch>>();

  return {
    openSerials: (key: string) => openTrackDialog(editor, key, 'serial'),
    /** False for a date that is none: the line keeps the one it has. */
    setCell(key: string, column: BatchField, text: string): boolean {
      const { itemId, batch } = findLine(store.getState().state, key) ?? {};
      const cells = Object.entries(batch ? batchCells(batch, around().setup.tracking) : {});
      const cell = (batchNo: string | undefined, of: string, shown: string) =>
        JSON.stringify([key, itemId, of === 'batchNo' ? '' : batchNo, of, shown]);
      for (const [of, shown] of cells) {
        const field = (of === 'exp' ? 'expDate' : of === 'mfg' ? 'mfgDate' : of) as keyof LineBatch;
        meant.set(cell(batch?.batchNo, of, shown), { [field]: batch?.[field] });
      }
      const typed = meant.get(cell(batch?.batchNo, column, text)) ?? typedCell(column, text);
      // Another number is another batch, for which the same texts may stand for other days.
      const others =
        column === 'batchNo' ? cells.map(([of, shown]) => of !== column && meant.get(cell(text, of, shown))) : [];
      const patch = typed && Object.assign({}, typed, ...others);
      if (patch) send({ type: 'setLineBatch', key, patch, opts: batchOptions() });
      return patch !== null;
    },
    batchAnswers: {
      onCancel: cancel,
      onSave(picks: readonly BatchPick[]) {
        const { track } = store.getState();
        if (track) send({ type: 'applyBatches', key: track.lineKey, picks, opts: batchOptions() });
        closeDialog();
      },
    },
    serialAnswers: {
      onCancel: cancel,
      onSave(serialNos: readonly string[], qty: string) {
        const { track, state } = store.getState();
        if (track) send({ type: 'setLineSerials', key: track.lineKey, serialNos, qty });
        if (track?.lineKey === state.quick.key) send({ type: 'commitQuick', merge: false });
        closeDialog();
      },
    },
  };
}
