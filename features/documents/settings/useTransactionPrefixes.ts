import { useState } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { useFirms } from '@/core/company/firms';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { refusedSave, type SaveResult, useSaveFeedback } from '@/core/settings/useSaveFeedback';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { Perm } from '@/domain/company/permissions';
import { fiscalYear } from '@/domain/numbering/fiscalYear';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { newPrefixProblem, PREFIX_MAX, type PrefixTypeRow, prefixTypeRows } from './prefixRules';

const validate = (row: PrefixTypeRow, text: string) =>
  newPrefixProblem(
    text,
    row.prefixes.map(({ prefix }) => prefix),
  );

/** The prefixes of each firm's document numbers. */
export function useTransactionPrefixes() {
  const { orgId, companyId, repos } = useCompanyData();
  const canManage = useCan(Perm.settingsManage);
  const save = useSaveFeedback();
  const { firms, inEffect } = useFirms();
  const fy = fiscalYear(todayIso(), useSaleSettings().fyStartMonth);
  const stored = useRepoQuery(InvoiceRepository.docPrefixesQuery(companyId), InvoiceRepository.mapDocPrefixes);
  const [pickedId, pick] = useState('');
  const firm = firms.find(({ id }) => id === pickedId) ?? inEffect ?? firms[0];
  const firmId = firm?.id ?? '';

  const write = async (change: () => Promise<unknown>): Promise<SaveResult> =>
    canManage ? save(change) : refusedSave('err_noPermission');

  return {
    rows: firm ? prefixTypeRows({ firmId, firmName: firm.name, fy, rows: stored.data }) : [],
    fy,
    isLoading: stored.isLoading,
    error: stored.error,
    retry: stored.retry,
    canManage,
    max: PREFIX_MAX,
    validate,
    async add(row: PrefixTypeRow, text: string): Promise<SaveResult> {
      const problem = validate(row, text);
      if (problem) return refusedSave(problem);
      const prefix = { docType: row.docType, prefix: text.trim(), select: true };
      return write(() => repos.invoices.addDocPrefix({ orgId, companyId, firmId, ...prefix }));
    },
    /** An empty text selects no prefix. */
    select({ docType, prefixes }: PrefixTypeRow, text: string) {
      const id = prefixes.find(({ prefix }) => prefix === text)?.id ?? null;
      return write(() => repos.invoices.selectDocPrefix({ companyId, firmId, docType, id }));
    },
    remove: (id: string) => write(() => repos.invoices.deleteDocPrefix(id)),
    firm: { id: firmId, options: firms.map(({ id, name }) => ({ id, name })), show: firms.length > 1, pick },
  };
}
