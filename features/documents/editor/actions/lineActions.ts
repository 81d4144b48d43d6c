import type { LineItc } from '@/data/finalizer/documents/documentInput';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import { noTax } from '../../../shared/documents/lineTax';
import type { BatchField } from '../../../stock/tracking/batchCells';
import type { PickedBatch } from '../../../stock/tracking/batchDialogState';
import { knownCharge } from '../loading/taxedToday';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { withBilledCodes } from '../model/scanResults';
import type { BatchApplyOptions, EditorAction } from '../reducer/editorAction';
import { nameBatches } from '../saving/nameBatches';
import { mergesSameItem } from '../saving/persist';
import { findLine } from '../state/lineNumbers';
import { withTypedCell } from '../state/typedBatch';
import { lineErrors } from '../totals/validateEditor';
import { chosenTax, openTrackDialog } from './pickActions';

const SAC_DIGITS_MAX = 8;

export function lineActions(editor: OpenEditor) {
  const { store, around } = editor;
  const send = (action: EditorAction) => dispatchEdit(editor, action);
  const setLineItc = (key: string, itc: LineItc) => send({ type: 'setLine', key, patch: { itc } });
  return {
    commitQuick: () => send({ type: 'commitQuick', merge: mergesSameItem(store.getState().state, around().setup) }),
    /** Whether the line's numbers are valid. If not, the line shows its errors from now on. */
    acceptsNumbers(key: string): boolean {
      const line = findLine(store.getState().state, key);
      const isRefused = line !== undefined && Object.values(lineErrors(line)).includes('err_numberInvalid');
      if (isRefused) store.setState({ refusedLine: key });
      return !isRefused;
    },
    addRow: (after?: string) => send({ type: 'addLine', after }),
    insertRowAbove: (before: string) => send({ type: 'addLine', before }),
    /**
     * Removes a line, and returns a function that restores it in its place. That function does nothing once another
     * bill is open.
     */
    removeRow(key: string): () => void {
      const { state, revision } = store.getState();
      const line = findLine(state, key);
      const after = line && state.lines[state.lines.indexOf(line) + 1];
      send({ type: 'removeLine', key });
      return () => {
        const now = store.getState();
        // Edits are ignored during a save, so the line may never have been removed.
        if (!line || now.revision !== revision || findLine(now.state, key)) return;
        if (line !== state.quick) return send({ type: 'addLine', line, before: after?.key });
        // The removed line was still being entered. If another one was begun meanwhile, that one joins the list.
        send({ type: 'commitQuick', merge: false });
        send({ type: 'set', field: 'quick', value: line });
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
      const { hsnSac: sac = '', tax = noTax } = knownCharge(name, store.getState().state, around().setup) ?? {};
      send({ type: 'setCharge', name, amount, sac, gstRate: tax.gstRate, taxCode: tax.taxCode });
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

  return {
    openSerials: (key: string) => openTrackDialog(editor, key, 'serial'),
    /** Returns false for an invalid date or MRP. The line then keeps its former one. */
    setCell(key: string, column: BatchField, text: string): boolean {
      const { state } = store.getState();
      const line = findLine(state, key);
      const next = line && withTypedCell(line, column, text, { docType: state.docType, cfg: around().setup.tracking });
      if (!next) return false;
      send({ type: 'setLineBatch', key, ...next, opts: batchOptions() });
      editor.queue.waitFor(nameBatches(editor, batchOptions()));
      return true;
    },
    batchAnswers: {
      onCancel: cancel,
      onSave(picks: readonly PickedBatch[]) {
        const { track } = store.getState();
        if (track) send({ type: 'applyBatches', key: track.lineKey, picks, opts: batchOptions() });
        closeDialog();
        editor.queue.waitFor(nameBatches(editor, batchOptions()));
      },
    },
    serialAnswers: {
      onCancel: cancel,
      onSave(serialNos: readonly string[], qty: string) {
        const { track, state } = store.getState();
        if (track) send({ type: 'setLineSerials', key: track.lineKey, serialNos, qty });
        if (track?.lineKey === state.quick.key) send({ type: 'commitQuick', merge: false });
        store.setState(({ scans }) => ({ scans: withBilledCodes(scans, serialNos) }));
        closeDialog();
      },
    },
  };
}
