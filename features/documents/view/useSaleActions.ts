import { useCompanyData } from '@/core/company/companyContext';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import type { PlainMessageId } from '@/core/messages/useT';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { docFamily } from '../../shared/documents/docFamily';
import { useEndQuestions } from '../../shared/editing/useEndQuestions';
import { useDocAccess } from '../useDocAccess';
import { endFailure } from './endFailure';

/**
 * The fields that identify a stored document. The rows of lists have them, and so does the record of a document's page.
 */
export interface DocRef {
  readonly id: string;
  readonly docType: string;
  readonly number: string;
}

export type EndResult =
  { readonly ok: true } | { readonly ok: false; readonly message: PlainMessageId; readonly error?: unknown };

export interface SaleActionsOptions {
  /**
   * The type of document for which `canCreate` and the other rights are returned. Each action checks the rights for its
   * own document.
   */
  readonly docType?: string;
  readonly navigate: (path: string) => void;
}

export type SaleActions = ReturnType<typeof useSaleActions>;

/** An expense has no stock, and its number is always typed. */
function deleteNotice(docType: string): PlainMessageId {
  if (docType === 'expense') return 'exp_deleteNotice';
  return DocTypeSets.unposted.has(docType) ? 'sales_deleteNoticeUnposted' : 'sales_deleteNotice';
}

/** Edits, copies, cancels and deletes a stored document of any type. */
export function useSaleActions({ docType = 'sale', navigate }: SaleActionsOptions) {
  const { finalizer } = useCompanyData();
  const { may, mayCopy } = useDocAccess();
  const { typed, setFailed, question } = useEndQuestions<DocRef>(({ docType }) => may('cancel', docType));
  const { busy, run: runAlone } = useOneAtATime();

  async function end(work: () => Promise<void>, fallbackMessage: Parameters<typeof endFailure>[1]): Promise<EndResult> {
    const result = await runAlone(async (): Promise<EndResult> => {
      try {
        await work();
        return { ok: true };
      } catch (error) {
        const message = endFailure(error, fallbackMessage);
        setFailed(message);
        return { ok: false, message, error };
      }
    });
    return result ?? { ok: false, message: 'err_unknown' };
  }

  const cancellation = question('cancel', ({ id }, why) =>
    end(() => finalizer.cancelInvoice(id, why), 'sales_cancelFailed'),
  );
  const deletion = question('delete', ({ id }) => end(() => finalizer.deleteInvoice(id), 'sales_deleteFailed'));
  return {
    canCreate: may('create', docType),
    canCopy: mayCopy(docType),
    canAmend: may('amend', docType),
    canCancel: may('cancel', docType),
    edit(doc: DocRef) {
      if (may('amend', doc.docType)) navigate(`${docFamily(doc.docType).paths.view(doc.id)}?edit=1`);
    },
    copy(doc: DocRef) {
      if (mayCopy(doc.docType)) navigate(`${docFamily(doc.docType).paths.create}?copy=${doc.id}`);
    },
    cancel: {
      ...cancellation,
      ...typed,
      busy,
      notice: DocTypeSets.unposted.has(cancellation.target?.docType ?? '')
        ? ('sales_cancelNoticeUnposted' as const)
        : ('sales_cancelNotice' as const),
    },
    remove: {
      ...deletion,
      busy,
      notice: deleteNotice(deletion.target?.docType ?? ''),
    },
  };
}
