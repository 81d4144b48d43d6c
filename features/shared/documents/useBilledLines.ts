import { useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { allReads, type ReadState, useRecordQuery } from '@/core/company/useRepoQuery';
import { mapTaxChoices, taxChoicesQuery } from '@/data/company/taxChoices';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { lacksLevyName, withLevyNames } from './levies';

/** The lines of a stored document, with the names of their levies. If `id` is null, nothing is loaded. */
export function useBilledLines(id: string | null): ReadState & { readonly data: readonly InvoiceLine[] } {
  const { companyId } = useCompanyData();
  const lines = useRecordQuery(id === null ? null : InvoiceRepository.linesQuery(id), InvoiceRepository.mapLines);
  const choices = useRecordQuery(lines.data.some(lacksLevyName) ? taxChoicesQuery(companyId) : null, mapTaxChoices);
  const data = useMemo(() => withLevyNames(lines.data, choices.data), [lines.data, choices.data]);
  return { ...allReads(lines, choices), data };
}
