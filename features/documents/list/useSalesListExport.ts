import { useReportAllowed } from '../../reports/home/reportAccess';
import { useLazyExport } from '../../reports/output/useLazyExport';
import { type SalesExportInput, salesExportPreset } from './salesExportPreset';

/**
 * Prints or exports the bills of a list. The calling component needs a new `key` when `input` changes, because the
 * report reads its filters only on the first render.
 */
export const useSalesListExport = (input: SalesExportInput) =>
  useLazyExport(input.docType, (today) => salesExportPreset(input, today));

export const useSalesListExportAllowed = (reportId: string): boolean => useReportAllowed(reportId);
