import { deletingWords, refusalMessage } from '@/core/messages/refusals';
import type { PlainMessageId } from '@/core/messages/useT';

/** The message for a document that could not be cancelled or deleted. */
export const endFailure = (
  error: unknown,
  fallbackMessage: 'sales_cancelFailed' | 'sales_deleteFailed',
): PlainMessageId => refusalMessage(error, deletingWords) ?? fallbackMessage;
