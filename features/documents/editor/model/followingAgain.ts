import type { EditorAction } from '../reducer/editorAction';
import { changeLines } from '../reducer/lineCases';
import type { EditorLine } from '../state/editorLine';
import type { EditorState } from '../state/editorState';
import { findLine } from '../state/lineNumbers';
import { inPaise, shownPrice } from '../state/numberTexts';
import { atListPrices } from './issuingFirm';
import type { EditorSetup } from './useEditorSetup';

interface Followed {
  /** The fields that mark the value in the box as computed again. */
  readonly own: Partial<EditorLine>;
  readonly shown: (line: EditorLine) => string;
}

/** The box that the user has typed into, if its value was computed before. */
function followedBefore({ before, freeAuto }: EditorLine, action: EditorAction): Followed | null {
  const patch = action.type === 'setLine' ? action.patch : {};
  if ((action.type === 'setPrice' || patch.unitPrice !== undefined) && before?.price?.priceAuto) {
    return { own: { priceAuto: true }, shown: ({ unitPrice }) => shownPrice(unitPrice) };
  }
  if (patch.freeQty !== undefined && freeAuto === false) {
    return { own: { freeAuto: true }, shown: ({ freeQty }) => freeQty };
  }
  if (action.type === 'setDiscount' && before?.discount?.unitOff) {
    const { unitOff } = before.discount;
    return {
      own: { unitOff, discountEntry: 'amount' },
      shown: ({ discount, discountPct }) => (action.entry === 'pct' ? discountPct : inPaise(discount)),
    };
  }
  return null;
}

/**
 * A price, discount or free quantity that the user types is no longer computed. It is computed again once the user
 * types exactly what would be computed: correcting a typing error must not turn a list price into a typed one, whatever
 * else was changed meanwhile.
 */
export function followingAgain(state: EditorState, action: EditorAction, setup: EditorSetup): EditorState {
  const typed = 'key' in action && action.key ? findLine(state, action.key) : undefined;
  const followed = typed && followedBefore(typed, action);
  if (!followed) return state;
  const next = atListPrices(
    changeLines(state, (line) => (line === typed ? { ...line, ...followed.own } : line)),
    setup,
  );
  const line = findLine(next, typed.key);
  return line && followed.shown(line) === followed.shown(typed) ? next : state;
}
