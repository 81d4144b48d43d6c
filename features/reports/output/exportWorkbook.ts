/*
 * Exports a report as an Excel file. `workbookRequest` gathers parameters, columns and translated
 * labels, the API returns the finished bytes, and the platform saves them under a name built from
 * the same title. A failure on the way becomes a result, not a rejected promise.
 */
import { XLSX_MIME } from '@/printing/sheets/xlsx';
import { workbookValueLabels } from '../model/exportValueLabels';
import { catalogueLabel, reportExcelTitle } from '../model/reportDefs';
import { headLines } from './headLines';
import { type OutputJob, outputFailed, type ReportFileResult } from './outputJob';
import { optedColumn } from './printOptions';
import { fileSlug, vyaparFileStem } from './reportFileNames';

function workbookColumns({ def, exportColumns, t }: OutputJob, ids: readonly string[], options?: readonly string[]) {
  const known = def.sections?.flatMap(({ columns }) => columns) ?? exportColumns;
  const labels = new Map(known.map(({ id, label }) => [id, t(catalogueLabel(label))]));
  // A report with sections sends the columns of all its sections and ignores `ids`; an id shared
  // by sections is sent once. Otherwise a column is dropped only if `optedColumn` returns exactly
  // false.
  const sentIds = def.sections
    ? [...labels.keys()]
    : ids.filter((id) => !options || optedColumn(def, id, options) !== false);
  return sentIds.map((id) => ({ id, label: labels.get(id) ?? id }));
}

/** The request for an Excel file. It contains the labels in the user's language. */
export function workbookRequest(job: OutputJob, columnIds: readonly string[], optionIds?: readonly string[]) {
  const { def, t } = job;
  // Undefined for a report without print options, so that no column is filtered out.
  const options = def.print_options && optionIds;
  return {
    params: job.params,
    title: t(reportExcelTitle(def) ?? catalogueLabel(def.title)),
    columns: workbookColumns(job, columnIds, options),
    subtitle: job.subtitle,
    generatedLabel: t('report_generatedOn'),
    summaryLabels: Object.fromEntries(def.summary.map(({ id, label }) => [id, t(catalogueLabel(label))])),
    valueLabels: workbookValueLabels(t),
    options,
    head: headLines(job),
  };
}

function workbookStem({ def, range, params, lazy, party, today }: OutputJob, title: string): string {
  if (def.excel) return vyaparFileStem(title, range.from, range.to);
  // The party's name replaces the date only for a `lazy` report with a party.
  return `${fileSlug(title)}_${lazy && party ? fileSlug(party.name) : (params.from ?? params.date ?? today)}`;
}

export async function exportWorkbook(
  job: OutputJob,
  columnIds: readonly string[],
  optionIds?: readonly string[],
): Promise<ReportFileResult> {
  try {
    const request = workbookRequest(job, columnIds, optionIds);
    const bytes = await job.api.exportReport(job.companyId, job.def.id, request);
    const fileName = `${workbookStem(job, request.title)}.xlsx`;
    // Without file support nothing is saved, yet the result is ok with a null name.
    const saved = await job.platform.files?.save(bytes, { fileName, mimeType: XLSX_MIME });
    return { ok: true, savedAs: saved?.fileName ?? null };
  } catch (error) {
    return outputFailed(error, 'report_err_export');
  }
}
