import type { EditorLine } from '../state/editorLine';
import { isIntraState } from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { isGstCode, withOwnSerials } from '../state/lineNumbers';
import { inPaise, shownPrice } from '../state/numberTexts';
import type { EditorCases, LineAction } from './editorAction';
import { syncDiscount, withBatch, withSecondUnit, withUnit } from './linePrices';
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

/**
 * A box that shows again what it showed gives back the exact price, and that it is the one that was agreed. Whether it is the
 * list's again, only the list can tell.
 */
function withTypedPrice(line: EditorLine, unitPrice: string): EditorLine {
  const price = line.before?.price ?? { unitPrice: line.unitPrice, priceAuto: line.priceAuto };
  const before = { ...line.before, price };
  return !price.priceAuto && unitPrice === shownPrice(price.unitPrice)
    ? { ...line, ...price, before }
    : { ...line, unitPrice, priceAuto: false, before };
}

/**
 * Of the two boxes of a discount the other follows, and a discount may follow its item. Shown again what it showed, a box gives
 * back what was typed, or what it followed: 3.33% is not quite the ₹10 that it stands for.
 */
function withTypedDiscount(line: EditorLine, entry: 'pct' | 'amount', value: string): EditorLine {
  const { discount, discountPct, discountEntry, unitOff, qty, unitPrice } = line;
  const last = line.before?.discount;
  // For other goods the same rupees are another percentage.
  const stands = last?.discountEntry === 'pct' || (last?.qty === qty && last.unitPrice === unitPrice);
  const isRetyped = !discountEntry || discountEntry === entry;
  const own = unitOff || !isRetyped ? { discount, discountPct, discountEntry, unitOff, qty, unitPrice } : undefined;
  const had = stands && (last.unitOff || isRetyped) ? last : own;
  const before = { ...line.before, discount: had ?? (last?.unitOff ? last : undefined) };
  const given = had && syncDiscount({ ...line, ...had, qty, unitPrice, before });
  const shown = given && (entry === 'pct' ? given.discountPct : inPaise(given.discount));
  if (given && value !== '' && value === shown) return given;
  const typed = { [entry === 'pct' ? 'discountPct' : 'discount']: value };
  return { ...line, ...typed, discountEntry: value === '' ? null : entry, unitOff: null, before };
}

export const lineCases: EditorCases<LineAction> = {
  setLine: (state, { key, patch: { unitPrice, ...patch } }) =>
    changeLine(state, key, (line) => {
      const priced = unitPrice === undefined ? line : withTypedPrice(line, unitPrice);
      // Free goods that are typed no longer follow the goods that are returned.
      const free = line.freeAuto && patch.freeQty !== undefined && { freeAuto: false };
      return syncDiscount({ ...priced, ...patch, ...free });
    }),

  putLineBack: (state, { line }) => changeLine(state, line.key, () => line),

  setLineUnit: (state, { key, unitCode }) => changeLine(state, key, (line) => syncDiscount(withUnit(line, unitCode))),

  setUnitChoices: (state, { choices }) =>
    changeLines(state, (line) => {
      const unitChoices = line.itemId && choices[line.itemId];
      if (!unitChoices) return line;
      if (line.unitChoices) return { ...line, itemUnits: unitChoices };
      // What is in the books, or comes back from there, was counted as its line says.
      return state.invoiceId || state.returning ? { ...line, unitChoices } : withSecondUnit(line, unitChoices);
    }),

  setSecondUnit: (state, { key, itemId, units }) =>
    changeLines(state, (line) => (line.itemId === itemId ? withSecondUnit(line, units, line.key === key) : line)),

  applyPartyRates: (state, { rates }) =>
    changeLines(state, (line) => {
      const { itemId, priceList } = line;
      if (!itemId || !priceList || !Object.hasOwn(rates, itemId)) return line;
      return { ...line, priceList: { ...priceList, party: rates[itemId] ?? null } };
    }),

  pickItem: (state, { key, pick }) =>
    changeLine(state, key, (line) => withOwnSerials(state, withItem(state, line, pick))),

  pickExpenseItem: (state, { key, item }) => changeLine(state, key, (line) => withExpenseItem(state, line, item)),

  setLineBatch: (state, { key, batch, typed, opts }) =>
    changeLine(state, key, (line) => withBatch(line, batch, opts, typed)),

  setLineSerials: (state, { key, serialNos, qty }) =>
    changeLine(state, key, (line) =>
      syncDiscount({ ...line, serialNos: [...serialNos], qty, typedQty: line.typedQty ?? line.qty }),
    ),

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

  setQty: (state, { key, qty }) => patchLine(state, key, { qty, typedQty: undefined }),

  setPrice: (state, { key, price, inclusive }) =>
    changeLine(state, key, (line) =>
      syncDiscount({ ...withTypedPrice(line, price), ...(inclusive !== undefined && { inclusive }) }),
    ),

  setDiscount: (state, { key, entry, value }) =>
    changeLine(state, key, (line) => syncDiscount(withTypedDiscount(line, entry, value))),

  setTax: (state, { key, gstRate, cessRate, taxCode, tax }) =>
    changeLine(state, key, (line) => ({
      ...line,
      gstRate,
      cessRate: cessRate ?? line.cessRate,
      taxCode: taxCode ?? line.taxCode,
      before: { ...line.before, tax: undefined },
      ...taxChoiceFields(tax),
    })),

  setPriceInclusive: (state, { on }) =>
    changeLines({ ...state, priceInclusive: on }, (line) => ({ ...line, inclusive: on })),

  remapTax(state, { companyState }) {
    const taxCode = isIntraState(companyState, state.placeOfSupply) ? 'gst' : 'igst';
    const remapped = <Taxed extends Pick<EditorLine, 'taxCode'>>(taxed: Taxed): Taxed =>
      isGstCode(taxed.taxCode) && taxed.taxCode !== taxCode ? { ...taxed, taxCode } : taxed;
    return changeLines(state, (line) => {
      if (line.components?.length) return line;
      // A charge goes back to the tax that it had when its amount is corrected.
      const had = line.before?.tax;
      const tax = had && remapped(had);
      return tax === had ? remapped(line) : { ...remapped(line), before: { ...line.before, tax } };
    });
  },
};
