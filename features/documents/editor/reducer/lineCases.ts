import type { EditorLine } from '../state/editorLine';
import { isIntraState } from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { isGstCode } from '../state/lineNumbers';
import type { EditorCases, LineAction } from './editorAction';
import { syncDiscount, withBatch, withUnit } from './linePrices';
import { taxChoiceFields, withExpenseItem, withItem } from './pickedLine';

type Change = (line: EditorLine) => EditorLine;

/** Whatever is left as it was stays the same record, so that neither its card nor the totals are made again. */
export function changeLines(state: EditorState, change: Change): EditorState {
  const quick = change(state.quick);
  const changed = state.lines.map(change);
  const lines = changed.some((line, at) => line !== state.lines[at]) ? changed : state.lines;
  return quick === state.quick && lines === state.lines ? state : { ...state, lines, quick };
}

const changeLine = (state: EditorState, key: string, change: Change) =>
  changeLines(state, (line) => (line.key === key ? change(line) : line));

const patchLine = (state: EditorState, key: string, patch: Partial<EditorLine>) =>
  changeLine(state, key, (line) => syncDiscount({ ...line, ...patch }));

const blankBatch = { batchNo: '', mrp: null, modelNo: '', size: '', mfgDate: null, expDate: null };

export const lineCases: EditorCases<LineAction> = {
  setLine: (state, { key, patch }) =>
    patchLine(state, key, {
      ...patch,
      ...(patch.unitPrice !== undefined && { priceAuto: false }),
      ...(patch.freeQty !== undefined && { freeAuto: false }),
    }),

  putLineBack: (state, { line }) => changeLine(state, line.key, () => line),

  setLineUnit: (state, { key, unitCode }) => changeLine(state, key, (line) => syncDiscount(withUnit(line, unitCode))),

  setUnitChoices: (state, { choices }) =>
    changeLines(state, (line) => {
      const unitChoices = line.itemId && !line.unitChoices && choices[line.itemId];
      return unitChoices ? { ...line, unitChoices } : line;
    }),

  applyPartyRates: (state, { rates }) =>
    changeLines(state, (line) => {
      const { itemId, priceList } = line;
      if (!itemId || !priceList || !Object.hasOwn(rates, itemId)) return line;
      return { ...line, priceList: { ...priceList, party: rates[itemId] ?? null } };
    }),

  pickItem: (state, { key, pick }) => changeLine(state, key, (line) => withItem(state, line, pick)),

  pickExpenseItem: (state, { key, item }) => changeLine(state, key, (line) => withExpenseItem(state, line, item)),

  setLineBatch: (state, { key, patch, opts }) =>
    changeLine(state, key, (line) => withBatch(line, { ...(line.batch ?? blankBatch), ...patch }, opts)),

  setLineSerials: (state, { key, serialNos, qty }) => patchLine(state, key, { serialNos: [...serialNos], qty }),

  setTracking: (state, { tracking, factors = {} }) =>
    changeLines(state, (line) => {
      const { itemId } = line;
      if (!itemId || !Object.hasOwn(tracking, itemId)) return line;
      // Goods that bear a batch or serial numbers keep them, whatever has become of their item.
      const bears = line.batch !== null || line.serialNos.length > 0;
      if (line.asAgreed && (bears || state.invoiceId)) return line;
      const serialFactor = Object.hasOwn(factors, itemId) ? (factors[itemId] ?? null) : line.serialFactor;
      return { ...line, tracking: tracking[itemId] ?? (bears ? line.tracking : null), serialFactor };
    }),

  setQty: (state, { key, qty }) => patchLine(state, key, { qty }),

  setPrice: (state, { key, price, inclusive }) =>
    patchLine(state, key, { unitPrice: price, priceAuto: false, ...(inclusive !== undefined && { inclusive }) }),

  setDiscount: (state, { key, entry, value }) =>
    patchLine(state, key, {
      [entry === 'pct' ? 'discountPct' : 'discount']: value,
      discountEntry: value === '' ? null : entry,
      unitOff: null,
    }),

  setTax: (state, { key, gstRate, cessRate, taxCode, tax }) =>
    changeLine(state, key, (line) => ({
      ...line,
      gstRate,
      cessRate: cessRate ?? line.cessRate,
      taxCode: taxCode ?? line.taxCode,
      ...taxChoiceFields(tax),
    })),

  setPriceInclusive: (state, { on }) =>
    changeLines({ ...state, priceInclusive: on }, (line) => ({ ...line, inclusive: on })),

  remapTax(state, { companyState }) {
    const taxCode = isIntraState(companyState, state.placeOfSupply) ? 'gst' : 'igst';
    return changeLines(state, (line) =>
      isGstCode(line.taxCode) && line.taxCode !== taxCode && !line.components?.length ? { ...line, taxCode } : line,
    );
  },
};
