import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import type { PlainMessageId } from '@/core/messages/useT';
import { advanceOnQuery, mapAdvance } from '@/data/documents/linkedDocuments';
import { billReceiptsQuery, mapBillReceipts } from '@/data/payments/allocations';
import { docFamily } from '../../shared/documents/docFamily';
import { amountIfAny } from '../../shared/values/amounts';
import { useDocAccess } from '../useDocAccess';
import { endFailure } from './endFailure';

/** The most that is kept of the reason why a document or a payment was cancelled. */
export const CANCEL_REASON_MAX = 200;

/** Names a stored document; a list's row and a page's record both do. */
export interface DocRef {
  readonly id: string;
  readonly docType: string;
  readonly number: string;
}

export type EndResult =
  { readonly ok: true } | { readonly ok: false; readonly message: PlainMessageId; readonly error?: unknown };

type Ending = 'cancel' | 'delete';

const failures = { cancel: 'sales_cancelFailed', delete: 'sales_deleteFailed' } as const;

export interface SaleActionsOptions {
  /** The type whose rights are told. Each action checks those of the document that it is given. */
  readonly docType?: string;
  readonly navigate: (path: string) => void;
}

export type SaleActions = ReturnType<typeof useSaleActions>;

/** Edits, copies, cancels and deletes a stored document of any type. */
export function useSaleActions({ docType = 'sale', navigate }: SaleActionsOptions) {
  const { finalizer } = useCompanyData();
  const { may, mayCopy } = useDocAccess();
  const [asked, setAsked] = useState<{ readonly ending: Ending; readonly doc: DocRef } | null>(null);
  const [reason, setReason] = useState('');
  const [failed, setFailed] = useState<PlainMessageId | null>(null);
  const { busy, run: alone } = useOneAtATime();
  const receipts = useRecordQuery(asked && billReceiptsQuery(asked.doc.id), mapBillReceipts);
  const advance = useRecordQuery(asked && advanceOnQuery(asked.doc.id), mapAdvance);

  function refuse(message: PlainMessageId, error?: unknown): EndResult {
    setFailed(message);
    return { ok: false, message, error };
  }

  async function end(ending: Ending, doc: DocRef | null): Promise<EndResult> {
    if (!doc) return { ok: false, message: 'err_unknown' };
    const why = reason.trim().slice(0, CANCEL_REASON_MAX);
    if (ending === 'cancel' && !why) return { ok: false, message: 'sales_err_reasonRequired' };
    const result = await alone(async (): Promise<EndResult> => {
      try {
        await (ending === 'cancel' ? finalizer.cancelInvoice(doc.id, why) : finalizer.deleteInvoice(doc.id));
        setAsked((now) => (now?.doc === doc ? null : now));
        return { ok: true };
      } catch (error) {
        return refuse(endFailure(error, failures[ending]), error);
      }
    });
    return result ?? { ok: false, message: 'err_unknown' };
  }

  function question(ending: Ending) {
    const target = asked?.ending === ending ? asked.doc : null;
    return {
      open: target !== null,
      target,
      busy,
      failed,
      linkedNotice: receipts.data.length > 0 ? ('sales_linkedPaymentsNotice' as const) : null,
      /** Of an order: the money leaves the books with its bill, as if it had been handed back. */
      advancePaidBack: amountIfAny(advance.data),
      /** False where the user may not. */
      openFor(doc: DocRef): boolean {
        if (!may('cancel', doc.docType)) return false;
        setAsked({ ending, doc });
        setReason('');
        setFailed(null);
        return true;
      },
      close: () => setAsked(null),
      submit: () => end(ending, target),
    };
  }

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
      ...question('cancel'),
      reason,
      setReason,
      reasonMax: CANCEL_REASON_MAX,
      notice: 'sales_cancelNotice' as const,
    },
    remove: { ...question('delete'), notice: 'sales_deleteNotice' as const },
  };
}
