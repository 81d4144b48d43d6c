import { toUserError } from '@/core/api/userError';
import type { RefusalWords } from '@/core/messages/refusals';
import type { PlainMessageId } from '@/core/messages/useT';
import { type SaveResult, type Told, toldRefusal } from '../../../shared/editing/saveResult';
import { paysOut } from '../state/editorRules';
import type { DoubtfulSerial } from './doubtfulSerials';

/** How the save of a document or payment ended. */
export type EditorSaveResult = SaveResult<{
  /** Empty for an expense without one. */
  readonly number: string;
  /** Units that were saved without their serial numbers. */
  readonly serialNote?: { readonly missing: string; readonly total: string } | null;
  /** The document is stored, but not all that belongs to it. */
  readonly warning?: PlainMessageId;
}>;

/** What the user has said so far about one save. No question is asked twice on its way. */
export interface SaveAnswers {
  readonly andNew?: boolean;
  readonly clock?: boolean;
  readonly unpriced?: boolean;
  readonly expired?: boolean;
  /** The ids of those that shall be saved as they are. */
  readonly serials?: readonly string[];
  readonly lowStock?: boolean;
  readonly keepOpen?: boolean;
}

export type SaveQuestion =
  /** The device's day, and that of the service when they last met. */
  | { readonly kind: 'clock'; readonly today: string; readonly synced: string }
  /** The names of goods without a price. */
  | { readonly kind: 'unpriced'; readonly items: readonly string[] }
  | { readonly kind: 'expired'; readonly items: readonly { name: string; batchNo: string; exp: string }[] }
  | { readonly kind: 'serials'; readonly items: readonly DoubtfulSerial[] }
  | { readonly kind: 'lowStock'; readonly items: readonly string[] }
  | { readonly kind: 'partial' }
  /** Its numbers are known to the numbering. */
  | { readonly kind: 'gap' };

const paidWords: RefusalWords = {
  links_exceed_total: 'purchase_err_linkedAboveTotal',
  received_exceeds_total: 'purchase_err_paidAboveTotal',
};

export function saveErrorOf(error: unknown, docType: string): Told {
  const told = toldRefusal(error, paysOut(docType) ? paidWords : {});
  return { detail: null, ...(told ?? { message: 'sales_saveFailed', detail: toUserError(error).detail }) };
}
