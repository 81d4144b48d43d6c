import { toUserError } from '@/core/api/userError';
import type { RefusalWords } from '@/core/messages/refusals';
import type { PlainMessageId } from '@/core/messages/useT';
import { messageOfRefusal, type SaveResult, type UserMessage } from '../../../shared/editing/saveResult';
import { paidAboveTotalText, paysOut } from '../state/editorRules';
import type { DoubtfulSerial } from './doubtfulSerials';

export type EditorSaveResult = SaveResult<{
  /** Empty for an expense without a number. */
  readonly number: string;
  /** Set if some units were saved without serial numbers. */
  readonly serialNote?: { readonly missing: string; readonly total: string } | null;
  /** Set if some lines were saved without a batch. */
  readonly batchNote?: { readonly count: number } | null;
  /** A message for the user although the document is saved, e.g. that its custom fields are not. */
  readonly warning?: PlainMessageId;
}>;

/**
 * The user's answers to the questions of a save. When the save continues after an answer, it gets all earlier answers,
 * too, so that no question is asked twice.
 */
export interface SaveAnswers {
  readonly andNew?: boolean;
  readonly clock?: boolean;
  readonly unpriced?: boolean;
  readonly expired?: boolean;
  /** Ids of the serial numbers that the user wants to save as they are. */
  readonly serials?: readonly string[];
  readonly lowStock?: boolean;
  readonly keepOpen?: boolean;
}

export type SaveQuestion =
  /** `today` is the date of the device, and `synced` that of the service at the last sync. */
  | { readonly kind: 'clock'; readonly today: string; readonly synced: string }
  /** `items` are the scanned codes that are not on the bill, or the names of their items. */
  | { readonly kind: 'scans'; readonly items: readonly string[] }
  /** `items` are the names of the items without a price. */
  | { readonly kind: 'unpriced'; readonly items: readonly string[] }
  | { readonly kind: 'expired'; readonly items: readonly { name: string; batchNo: string; exp: string }[] }
  | { readonly kind: 'serials'; readonly items: readonly DoubtfulSerial[] }
  | { readonly kind: 'lowStock'; readonly items: readonly string[] }
  | { readonly kind: 'partial' }
  /** The numbers that would be skipped are in `BillNumbering.gap`. */
  | { readonly kind: 'gap' };

const paidWords = (docType: string): RefusalWords => ({
  links_exceed_total: 'purchase_err_linkedAboveTotal',
  received_exceeds_total: paidAboveTotalText(docType),
});

export function saveErrorOf(error: unknown, docType: string, paymentMode?: string): UserMessage {
  const refusal = messageOfRefusal(error, {
    ...(paysOut(docType) && paidWords(docType)),
    // The usual message says to enter the discount again afterwards. On a payment that no longer settles the bill, it
    // would become an advance.
    ...(paymentMode === 'cash' && { payment_discounted: 'sales_err_cashDiscounted' }),
  });
  return { detail: null, ...(refusal ?? { message: 'sales_saveFailed', detail: toUserError(error).detail }) };
}
