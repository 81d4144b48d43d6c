import { useCallback, useMemo } from 'react';
import { useT } from '@/core/messages/useT';
import { lineItcChoices } from '@/data/finalizer/documents/documentInput';
import type { ItemListRow } from '@/data/items/item';
import type { LineBatch } from '@/data/stock/batches';
import { Perm } from '@/domain/company/permissions';
import { inPriceMode } from '@/domain/items/priceOnBill';
import type { Decimal } from '@/domain/money/decimal';
import { newItemKind } from '../../../items/sellKind';
import { useQtyFormat } from '../../../items/useQtyFormat';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import { taxChoiceIdOf, taxChoiceOptions } from '../../../shared/documents/lineTax';
import { decimalView } from '../../../shared/values/amounts';
import { batchCells } from '../../../stock/tracking/batchCells';
import { batchGap, serialGap } from '../../../stock/tracking/missingSerials';
import { batchColumns } from '../../../stock/tracking/trackingSettings';
import { useBatchDialog } from '../../../stock/tracking/useBatchDialog';
import { useSerialDialog } from '../../../stock/tracking/useSerialDialog';
import { itemPickFor } from '../loading/itemPickFor';
import { ratedPrice } from '../loading/partyRates';
import { atListPrices, billPricingOf } from '../model/issuingFirm';
import { listedLine, pricedLineOf } from '../reducer/linePrices';
import { withItem } from '../reducer/pickedLine';
import type { EditorLine } from '../state/editorLine';
import { findLine, lineNumbers, withQuickLine } from '../state/lineNumbers';
import type { EditorDrawing } from './editorDrawing';
import { unitNoteOf } from './unitNote';
import { lineIsTaxed } from './useLineViews';
import { useUnchanged } from './useUnchanged';

const itcChoices = lineItcChoices.map((id) => ({ id, label: `purchase_itc_${id}` as const }));

/**
 * The choices for the fields of lines and charges, e.g. units and taxes, and functions for the notes, prices and
 * quantities that are shown with them.
 */
export function useLineChoices({ session, setup, records: { itemRates }, show }: EditorDrawing) {
  const { state } = session;
  const { gst, stock } = show;
  const t = useT();
  const { taxChoices, unitCodeOf, units } = setup;
  const hidesPrices = pricedAtCost(state.docType) && !setup.can(Perm.costView);
  return {
    units,
    unitCodeOf,
    itcChoices,
    newItemKind: newItemKind(setup.settings.sellKind, 'goods'),
    taxOptions: useMemo(() => taxChoiceOptions(taxChoices, t('sales_taxNone')), [taxChoices, t]),
    taxValueOf: useCallback((line: EditorLine) => taxChoiceIdOf(line, taxChoices), [taxChoices]),
    unitNote: (line: EditorLine) => (stock && !state.returning ? unitNoteOf(line, setup) : null),
    lineHasTax: useCallback((line: EditorLine) => gst && lineIsTaxed(line), [gst]),
    fmtQty: useQtyFormat(),
    /**
     * Returns a note that tells whether the price of a line includes tax. `amount` is the other price: without tax if
     * the line's price includes tax, and with tax if it does not. Returns null if the line has no tax.
     */
    priceNote(line: EditorLine) {
      const priced = pricedLineOf(line, billPricingOf(state, setup));
      if (priced.taxRate.isZero()) return null;
      const { inclusive } = priced;
      const otherPrice = inPriceMode(lineNumbers(line).unitPrice, inclusive, { ...priced, inclusive: !inclusive });
      return {
        message: inclusive ? ('sales_priceWithTax' as const) : ('sales_priceWithoutTax' as const),
        amount: decimalView(otherPrice).text,
      };
    },
    /**
     * Returns the price shown beside an item in the item search of a line, or null if it is a cost that the user may
     * not see.
     */
    priceOf(item: ItemListRow, lineKey: string): Decimal | null {
      if (hidesPrices) return null;
      const picked = withItem(state, findLine(state, lineKey) ?? state.quick, itemPickFor(item, session, setup));
      if (state.returning)
        return lineNumbers(atListPrices({ ...state, lines: [], quick: picked }, setup).quick).unitPrice;
      const priceList = picked.priceList && { ...picked.priceList, party: ratedPrice(itemRates.get(item.id)) };
      return lineNumbers(listedLine({ ...picked, priceList }, billPricingOf(state, setup))).unitPrice;
    },
  };
}

const noColumns = { batchNo: false, expiry: false, mfg: false, mrp: false, modelNo: false, size: false };

const serialCell = ({ tracking, serialNos }: EditorLine) => ({
  show: tracking === 'serial' || serialNos.length > 0,
  count: serialNos.length,
});

export function useBatchSerial({ session: { state, track, question }, setup, actions }: EditorDrawing) {
  const settings = setup.tracking;
  const expense = state.docType === 'expense';
  const requestFor = (kind: 'batch' | 'serial') => (track?.kind === kind ? track.request : null);
  /** Stays the same object while lines are typed, so that it can be passed to memoized cards. */
  const cellsView = useMemo(
    () => ({
      columns: expense ? noColumns : batchColumns(settings),
      serialColumn: !expense && settings.serial,
      labels: settings.labels,
      formats: { expiry: settings.expiryFormat, mfg: settings.mfgFormat },
      cells: ({ batch }: { readonly batch: LineBatch | null }) => batchCells(batch, settings),
      serialCell,
      setCell: actions.setCell,
      openSerials: actions.openSerials,
    }),
    [expense, settings, actions],
  );
  return {
    ...cellsView,
    cellsView,
    batchDialog: useBatchDialog(requestFor('batch'), actions.batchAnswers),
    serialDialog: useSerialDialog(requestFor('serial'), actions.serialAnswers),
    scan: actions.scanSerials,
    expiredPrompt: question?.kind === 'expired' ? question : null,
    answerExpired: actions.answerExpired,
    serialNote: useUnchanged(serialGap(withQuickLine(state).lines, setup.settings.freeQty)),
    batchNote: useUnchanged(batchGap(withQuickLine(state), settings.batch)),
  };
}
