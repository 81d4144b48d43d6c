import { renderReportHtml } from '@/printing/reports/reportPage';
import { type OutputJob, outputFailed, outputRefused, type ReportFileResult } from './outputJob';
import { chosenPrintOptions, printedReport } from './printedReport';
import { fileSlug } from './reportFileNames';

/** Maximum number of rows in a printout, about 60 sheets of paper. Longer reports can be exported to Excel. */
const MOST_PRINTED_ROWS = 2000;
const PRINT_PAGE_ROWS = 1000;

async function takeRows({ api, companyId, def, params, shown }: OutputJob, details: boolean) {
  const ask = (offset: number, withDetails = false) =>
    api.runReport(companyId, def.id, { params, offset, limit: PRINT_PAGE_ROWS, details: withDetails });
  // Item details need a new request. Its totals may differ from those on the screen, so the rows are loaded again, too.
  const loaded = details ? null : shown;
  const base = loaded?.result ?? (await ask(0, details));
  const rows = [...(loaded ?? base).rows];
  while (rows.length < Math.min(base.totalRows, MOST_PRINTED_ROWS)) {
    const page = await ask(rows.length);
    if (page.rows.length === 0) break;
    rows.push(...page.rows);
  }
  return { base, rows: rows.slice(0, MOST_PRINTED_ROWS) };
}

export async function printReport(job: OutputJob, optionIds: readonly string[]): Promise<ReportFileResult> {
  const { print } = job.platform;
  if (!job.shown && !(job.lazy && job.ready)) return outputRefused('report_err_params');
  if (!print) return outputRefused('report_err_noPrint');
  try {
    const withDetails = chosenPrintOptions(job, optionIds).some(({ details }) => details);
    const { base, rows } = await takeRows(job, withDetails);
    const page = printedReport(job, base, rows, optionIds);
    await print.html(renderReportHtml(page), { title: page.title, fileName: `${fileSlug(page.title)}.pdf` });
    return { ok: true };
  } catch (error) {
    return outputFailed(error, 'report_err_print');
  }
}
