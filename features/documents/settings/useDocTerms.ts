import { useCompanyData } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { changedColumns } from '@/core/forms/changedColumns';
import type { PlainMessageId } from '@/core/messages/useT';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { refusal, type SaveResult } from '../../shared/editing/saveResult';
import { type DocTermDraft, TERMS_BODY_MAX, TERMS_TITLE_MAX, termsFor, validateDocTerm } from './docTermRules';
import { useListWrite } from './useListWrite';

const docTypeOptions = DocTypeSpecs.sales.map(({ docType, titleId }) => ({
  id: docType,
  label: titleId as PlainMessageId,
}));

/** Trims the texts and sorts the types of document, so that ticking the same types in another order is no change. */
const tidied = ({ title, body, appliesTo }: DocTermDraft) => ({
  title: title.trim(),
  body: body.trim(),
  appliesTo: [...appliesTo].sort(),
});

/** The company's saved texts of terms and conditions. */
export function useDocTerms() {
  const { orgId, companyId, repos } = useCompanyData();
  const { canManage, busy, write } = useListWrite();
  const read = useRepoQuery(InvoiceRepository.docTermsQuery(companyId), InvoiceRepository.mapDocTerms);
  const all = read.data;

  return {
    all,
    isLoading: read.isLoading,
    error: read.error,
    retry: read.retry,
    canManage,
    busy,
    forDocType: (docType: string) => termsFor(all, docType),
    docTypeOptions,
    limits: { title: TERMS_TITLE_MAX, body: TERMS_BODY_MAX },
    /** `filled` is the stored text as it was when the form was opened. Only fields that differ from it are written. */
    async save(
      draft: DocTermDraft,
      id: string | null = null,
      filled: DocTermDraft | undefined = all.find((term) => term.id === id),
    ): Promise<SaveResult> {
      const problem = validateDocTerm(draft, all, id);
      if (canManage && problem) return refusal(problem);
      const text = tidied(draft);
      const sortOrder = Math.max(0, ...all.map((term) => term.sortOrder)) + 1;
      const changes = filled ? changedColumns(tidied(filled), text) : { ...text, sortOrder };
      return write(async () => ({ id: await repos.invoices.saveDocTerm({ orgId, companyId, id, ...changes }) }));
    },
    remove: (id: string) =>
      write(async () => {
        await repos.invoices.deleteDocTerm(id);
        return { undo: () => repos.masters.update('doc_terms', id, { deleted_at: null }) };
      }),
  };
}
