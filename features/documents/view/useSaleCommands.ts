import { codeId } from '@/core/messages/codeId';
import { useT } from '@/core/messages/useT';
import { docFamily } from '../../shared/documents/docFamily';
import { showResult } from '../../shared/editing/useAction';
import { useEnding } from '../../shared/editing/useEnding';
import { useNavigate } from '../../shared/editing/useRoute';
import { type DocRef, useSaleActions } from './useSaleActions';

export interface SaleCommandsOptions {
  readonly onCancelled?: () => void;
  readonly onDeleted?: () => void;
}

export type SaleCommands = ReturnType<typeof useSaleCommands>;

/**
 * Actions for stored documents, such as edit, print and cancel. They open the page that is needed, and tell the user
 * whether a document was cancelled or deleted.
 */
export function useSaleCommands({ onCancelled, onDeleted }: SaleCommandsOptions = {}) {
  const navigate = useNavigate();
  const t = useT();
  const a = useSaleActions({ navigate });
  // An expense may have no number, and the question would read "Delete ?".
  const named = (doc: DocRef) => (doc.number ? doc : { ...doc, number: t(codeId('docType', doc.docType)) });
  return {
    a,
    edit: a.edit,
    copy: a.copy,
    print: ({ id, docType }: DocRef) => navigate(docFamily(docType).paths.print(id)),
    /** Opens the preview, which has the buttons for sharing. */
    share: ({ id, docType }: DocRef) => navigate(`${docFamily(docType).paths.print(id)}?run=view`),
    cancel(doc: DocRef) {
      // This function is also called for users without the right to cancel: if all goods of a challan were returned,
      // the app offers to cancel the challan instead of billing it.
      if (!a.cancel.openFor(named(doc))) showResult(t, { ok: false, message: 'sales_err_mayNotCancel' });
    },
    remove: (doc: DocRef) => a.remove.openFor(named(doc)),
    submitCancel: useEnding(a.cancel, 'sales_cancelled', onCancelled),
    submitDelete: useEnding(a.remove, 'sales_deleted', onDeleted),
  };
}
