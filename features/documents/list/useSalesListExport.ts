import { useReportAllowed } from '../../reports/home/reportAccess';
import { useLazyExport } from '../../reports/output/useLazyExport';
import { type SalesExportInput, salesExportPreset } from './salesExportPreset';

/** The bills of a list, on paper or as a workbook. Another input needs another one. */
export const useSalesListExport = (input: SalesExportInput) =>
  useLazyExport(input.docType, (today) => salesExportPreset(input, today));

export const useSalesListExportAllowed = (reportId: string): boolean => useReportAllowed(reportId);
