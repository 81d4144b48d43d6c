/*
 * Turns a job and its loaded rows into the plain page data that the caller renders as HTML;
 * nothing is requested here. Rows with an excluded status go first, then the print options decide
 * the columns, and breakup columns are expanded from the rows that remain. The resulting column
 * list is shared by the main table, the total row and the footer rows, so that their cells line
 * up. Sections and item details become tables of their own.
 */
import type { ReportResult, ReportRow } from '@/core/api/reports';
import { codeId } from '@/core/messages/codeId';
import type { T } from '@/core/messages/useT';
import type { ReportPage, ReportRowStyle, ReportSection } from '@/printing/reports/reportPage';
import { breakupText, type ExpandedColumn, expandBreakupColumns } from '../model/breakupColumns';
import { type CellContext, cellAlign, cellView } from '../model/cellView';
import { catalogueLabel, isStatement } from '../model/reportDefs';
import { detailColumnLabels, reportDocTypeText } from '../model/reportLabels';
import { rowCell } from '../model/rowCell';
import { entryFor, valueText } from '../model/rowValues';
import { statementRow } from '../model/statementRow';
import { filledSections, reportSummary } from '../run/reportContent';
import { headLines } from './headLines';
import type { OutputJob } from './outputJob';
import { optedColumn } from './printOptions';

/**
 * Counted after breakup columns are expanded. A page with 8 columns stays upright, and one with 9
 * is turned to landscape.
 */
const PORTRAIT_COLUMNS = 8;

const plainRow: ReportRowStyle = { level: 0, kind: 'line' };
const totalRow: ReportRowStyle = { level: 0, kind: 'total' };

/**
 * Uses Indian date and time format whatever the language of the labels, in the time zone of the
 * device.
 */
export const reportTimeText = (moment: string): string => new Date(moment).toLocaleString('en-IN');

/**
 * Keeps the order of the definition, not of the choice, and ignores ids that the definition
 * doesn't have.
 */
export const chosenPrintOptions = ({ def }: OutputJob, chosen: readonly string[]) =>
  def.print_options?.filter(({ id }) => chosen.includes(id)) ?? [];

function table(columns: readonly ExpandedColumn[], rows: readonly ReportRow[], context: CellContext) {
  // `breakup` is undefined for an ordinary column. An expanded one takes its text from the row's
  // breakup instead of a cell of its own.
  const text = ({ def, breakup }: ExpandedColumn, row: ReportRow) =>
    breakup === undefined ? rowCell(def, row, context).text : breakupText(row, breakup, context.t);
  return {
    columns: columns.map(({ def, label }) => ({ label, align: def.type === 'breakup' ? 'end' : cellAlign(def.type) })),
    rows: rows.map((row) => columns.map((column) => text(column, row))),
  };
}

function totalsRow(columns: readonly ExpandedColumn[], totals: ReportRow, context: CellContext): string[] {
  return columns.map(({ def, breakup }, at) => {
    // Columns without an entry in `totals` stay empty, and so do expanded breakup columns. The
    // word for the total goes into the first column if that has no total itself.
    const total = breakup === undefined && def.id in totals ? rowCell(def, totals, context).text : '';
    return total || (at === 0 ? context.t('report_totalRow') : '');
  });
}

/** Rows for the closing figures of a report. Each figure is in its own column, and its label in the column before. */
function footerRows(columns: readonly ExpandedColumn[], footer: ReportResult['footer'], context: CellContext) {
  return footer.flatMap(({ id, column, value }) => {
    const place = columns.findIndex(({ def }) => def.id === column);
    // A figure whose column isn't printed is left out, since there is no place for it.
    if (place < 0) return [];
    // Message ids use camel case, so `closing_balance` is looked up as `closingBalance`.
    const name = context.t(
      codeId(
        'report',
        id.replace(/_([a-z])/g, (_, letter: string) => letter.toUpperCase()),
      ),
    );
    // The value is wrapped as a row with one cell, so it gets the same format as the column above
    // it.
    const cells = columns.map(({ def }, at) => (at === place ? rowCell(def, { [column]: value }, context).text : ''));
    return [cells.map((text, at) => (at === place - 1 ? name : text))];
  });
}

function itemDetails({ details, detailColumns }: ReportResult, t: T): ReportSection {
  // A column without a known label falls back to one made from its id.
  const labelOf = (id: string) => t(entryFor(detailColumnLabels, id) ?? catalogueLabel(id));
  const text = (id: string, type: string, value: unknown) =>
    id === 'doc_type' && value ? reportDocTypeText(valueText(value), t) : cellView(type, value, { t }).text;
  return {
    title: t('report_itemDetails'),
    columns: detailColumns.map(({ id, type }) => ({ label: labelOf(id), align: cellAlign(type) })),
    rows: details.map((row) => detailColumns.map(({ id, type }) => text(id, type, row[id]))),
  };
}

/**
 * Builds the printed page. `base` is the first response, which has the totals and sections. `fetchedRows` are the rows
 * of all responses.
 */
export function printedReport(
  job: OutputJob,
  base: ReportResult,
  fetchedRows: readonly ReportRow[],
  optionIds: readonly string[],
): ReportPage {
  const { def, t, view } = job;
  const context = { t, view, printed: true };
  const options = chosenPrintOptions(job, optionIds);
  const excluded = options.flatMap(({ exclude_status }) => exclude_status ?? []);
  const printedRows = fetchedRows.filter(({ status }) => !excluded.includes(valueText(status)));
  // An option that controls the column has the last word, even when it says no. Only null, for no
  // such option, falls through to `export_only`.
  const printed = job.exportColumns.filter(({ id, export_only }) => optedColumn(def, id, optionIds) ?? !export_only);
  const columns = expandBreakupColumns(printed, printedRows, t);
  const main = table(columns, printedRows, context);
  const statement = isStatement(def);
  // Statements get no total row, only their footer figures.
  const closing = [
    ...(base.totals && !statement ? [totalsRow(columns, base.totals, context)] : []),
    ...footerRows(columns, base.footer, context),
  ];
  const sections = filledSections(def, base).map((section) => ({
    title: t(catalogueLabel(section.title)),
    ...table(expandBreakupColumns(section.columns, [], t), section.rows, context),
  }));
  // Needs both a chosen option that asks for details and detail columns in the response.
  const withDetails = options.some(({ details }) => details) && base.detailColumns.length > 0;
  const summary = reportSummary(def, base.summary, job.costView, context);

  // `rowStyles` must match `rows` one to one, so both put the closing rows last. The note compares
  // the total with the fetched rows, not the printed ones: rows left out by their status are not
  // missing. With 300 rows fetched of 300 and one excluded, there is no note; with 2000 of 2500
  // there is.
  return {
    company: { name: base.meta.companyName, gstin: base.meta.gstin ?? '' },
    title: t(catalogueLabel(def.title)),
    subtitle: job.subtitle,
    head: headLines(job),
    generated: `${t('report_generatedOn')} ${reportTimeText(base.meta.generatedAt)}`,
    summary: summary.map((metric) => ({ label: t(metric.label), value: metric.view.text })),
    columns: main.columns,
    rows: [...main.rows, ...closing],
    rowStyles: [
      ...printedRows.map((row) => (statement ? statementRow(row, t) : plainRow)),
      ...closing.map(() => totalRow),
    ],
    sections,
    note:
      base.totalRows > fetchedRows.length
        ? t('report_printNote', { shown: printedRows.length, total: base.totalRows })
        : undefined,
    landscape: sections.length > 0 || withDetails || columns.length > PORTRAIT_COLUMNS,
    extra: withDetails ? itemDetails(base, t) : undefined,
  };
}
