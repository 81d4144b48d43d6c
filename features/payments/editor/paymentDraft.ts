import { blankPaidRow } from '../../documents/editor/state/paidRow';
import { receiptModeOption } from '../../shared/payments/paymentModes';
import { blankPayment, type PaymentEditorState } from './paymentState';

const fieldOrder = blankPayment({ branchId: '', today: '' });

/**
 * The form's state as text, equal for equal states. Links are written as pairs, because a JSON object would move
 * numeric keys such as "9" to the front.
 */
export const snapshotPayment = (state: PaymentEditorState): string =>
  JSON.stringify({ ...fieldOrder, ...state, links: [...state.links] });

function parsed(text: string): Readonly<Record<string, unknown>> | null {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

const isLink = (pair: unknown): pair is [string, string] =>
  Array.isArray(pair) && typeof pair[0] === 'string' && typeof pair[1] === 'string';

function draftLinks(links: unknown): Map<string, string> {
  if (typeof links !== 'object' || links === null) return new Map();
  return new Map((Array.isArray(links) ? links : Object.entries(links)).filter(isLink));
}

/** Reads a state back from `snapshotPayment`. Returns null if the text is not valid. */
export function restorePayment(text: string): PaymentEditorState | null {
  const draft = parsed(text);
  if (typeof draft?.payDate !== 'string') return null;
  return {
    ...fieldOrder,
    ...draft,
    kind: draft.kind === 'out' ? 'out' : 'in',
    mode: receiptModeOption(`${draft.mode}`).id,
    moreRows: Array.isArray(draft.moreRows) ? draft.moreRows.map((row) => blankPaidRow(row)) : [],
    discount: typeof draft.discount === 'string' ? draft.discount : '',
    links: draftLinks(draft.links),
  };
}
