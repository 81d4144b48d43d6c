import { toUserError } from '@/core/api/userError';
import type { PlainMessageId } from '@/core/messages/useT';

/** Why a document could not be cancelled or deleted, in the shop's words: the books' own code is never shown. */
export const endFailure = (error: unknown, otherwise: 'sales_cancelFailed' | 'sales_deleteFailed'): PlainMessageId =>
  toUserError(error).detail === 'cheque_closed' ? 'chq_err_deleteClosed' : otherwise;
