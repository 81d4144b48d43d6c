import type { EditorAction } from '../reducer/editorAction';
import { changeLines } from '../reducer/lineCases';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { findLine } from '../state/lineNumbers';
import { inPaise, shownPrice } from '../state/numberTexts';
import { atListPrices } from './issuingFirm';
import type { EditorSetup } from './useEditorSetup';

/** A field of a line that the app fills in until the user types into it. */
interface ComputedField {
  /** The changes to the line that let the app compute the field again. */
  readonly asComputed: Partial<EditorLine>;
  readonly shown: (line: EditorLine) => string;
}

/** Returns the field that the user has typed into, if its value was computed before. */
function computedBefore({ before, freeAuto }: EditorLine, action: EditorAction): ComputedField | null {
  const patch = action.type === 'setLine' ? action.patch : {};
  if ((action.type === 'setPrice' || patch.unitPrice !== undefined) && before?.price?.priceAuto) {
    return { asComputed: { priceAuto: true }, shown: ({ unitPrice }) => shownPrice(unitPrice) };
  }
  if (patch.freeQty !== undefined && freeAuto === false) {
    return { asComputed: { freeAuto: true }, shown: ({ freeQty }) => freeQty };
  }
  if (action.type === 'setDiscount' && before?.discount?.unitOff) {
    const { unitOff } = before.discount;
    return {
      asComputed: { unitOff, discountEntry: 'amount' },
      shown: ({ discount, discountPct }) => (action.entry === 'pct' ? discountPct : inPaise(discount)),
    };
  }
  return null;
}

/**
 * A typed price, discount or free quantity that equals the computed one counts as computed, e.g. after correcting a
 * typing error.
 */
export function withComputedAgain(state: EditorState, action: EditorAction, setup: EditorSetup): EditorState {
  const typed = 'key' in action && action.key ? findLine(state, action.key) : undefined;
  const field = typed && computedBefore(typed, action);
  if (!field) return state;
  const next = atListPrices(
    changeLines(state, (line) => (line === typed ? { ...line, ...field.asComputed } : line)),
    setup,
  );
  const line = findLine(next, typed.key);
  return line && field.shown(line) === field.shown(typed) ? next : state;
}
