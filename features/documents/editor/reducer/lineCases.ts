import type { EditorLine } from '../state/editorLine';
import { isIntraState } from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { isGstCode, withOwnSerials } from '../state/lineNumbers';
import { inPaise, shownPrice } from '../state/numberTexts';
import type { EditorCases, LineAction } from './editorAction';
import { syncDiscount, withBatch, withSecondUnit, withUnit } from './linePrices';
import { taxChoiceFields, withExpenseItem, withItem } from './pickedLine';

type Change = (line: EditorLine) => EditorLine;

/**
 * Applies a change to all lines, and to the one that is being entered. Unchanged lines stay the same objects, so that
 * they need not be drawn or computed again.
 */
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
 * Enters a typed price. If the user types the earlier price as the field showed it, all its decimals are restored.
 * `withComputedAgain` does the same for a computed price.
 */
function withTypedPrice(line: EditorLine, unitPrice: string): EditorLine {
  const priceBefore = line.before?.price ?? { unitPrice: line.unitPrice, priceAuto: line.priceAuto };
  const before = { ...line.before, price: priceBefore };
  return !priceBefore.priceAuto && unitPrice === shownPrice(priceBefore.unitPrice)
    ? { ...line, ...priceBefore, before }
    : { ...line, unitPrice, priceAuto: false, before };
}

/**
 * Enters a typed discount. If the user types a value that the field showed before, the exact discount is restored, e.g.
 * ₹10 instead of 3.33%.
 */
function withTypedDiscount(line: EditorLine, entry: 'pct' | 'amount', value: string): EditorLine {
  const { discount, discountPct, discountEntry, unitOff, qty, unitPrice } = line;
  const earlier = line.before?.discount;
  // A discount in rupees is restored only for the same quantity and price, since its percentage depends on them.
  const canRestore = earlier?.discountEntry === 'pct' || (earlier?.qty === qty && earlier.unitPrice === unitPrice);
  const isSameField = !discountEntry || discountEntry === entry;
  const current =
    unitOff || !isSameField ? { discount, discountPct, discountEntry, unitOff, qty, unitPrice } : undefined;
  const remembered = canRestore && (earlier.unitOff || isSameField) ? earlier : current;
  const before = { ...line.before, discount: remembered ?? (earlier?.unitOff ? earlier : undefined) };
  const restored = remembered && syncDiscount({ ...line, ...remembered, qty, unitPrice, before });
  const shownValue = restored && (entry === 'pct' ? restored.discountPct : inPaise(restored.discount));
  if (restored && value !== '' && value === shownValue) return restored;
  const typed = { [entry === 'pct' ? 'discountPct' : 'discount']: value };
  return { ...line, ...typed, discountEntry: value === '' ? null : entry, unitOff: null, before };
}

export const lineCases: EditorCases<LineAction> = {
  setLine: (state, { key, patch: { unitPrice, ...patch } }) =>
    changeLine(state, key, (line) => {
      const priced = unitPrice === undefined ? line : withTypedPrice(line, unitPrice);
      // A free quantity that was typed no longer follows the returned goods.
      const free = line.freeAuto && patch.freeQty !== undefined && { freeAuto: false };
      return syncDiscount({ ...priced, ...patch, ...free });
    }),

  restoreLine: (state, { line }) => changeLine(state, line.key, () => line),

  setLineUnit: (state, { key, unitCode }) => changeLine(state, key, (line) => syncDiscount(withUnit(line, unitCode))),

  setUnitChoices: (state, { choices }) =>
    changeLines(state, (line) => {
      const unitChoices = line.itemId && choices[line.itemId];
      if (!unitChoices) return line;
      if (line.unitChoices) return { ...line, itemUnits: unitChoices };
      // Stored documents and returns keep the factor that their lines were counted by.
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
      // A line with a batch or serial numbers keeps them, even if its item is no longer tracked.
      const isTracked = line.batch !== null || line.serialNos.length > 0;
      // A line that was saved without tracking can still get a batch, but no serial numbers: the next scanned phone would
      // be entered on it, and not be billed.
      const staysAsSaved = state.invoiceId !== null && (line.tracking !== null || tracking[itemId] !== 'batch');
      if (line.asAgreed && (isTracked || staysAsSaved)) return line;
      const serialFactor = Object.hasOwn(factors, itemId) ? (factors[itemId] ?? null) : line.serialFactor;
      return { ...line, tracking: tracking[itemId] ?? (isTracked ? line.tracking : null), serialFactor };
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
      // `before.tax` keeps the tax of a charge while its amount is negative. It is restored once the amount is
      // corrected.
      const taxBefore = line.before?.tax;
      const tax = taxBefore && remapped(taxBefore);
      return tax === taxBefore ? remapped(line) : { ...remapped(line), before: { ...line.before, tax } };
    });
  },
};
