import type { ReportResult, ReportRow } from '@/core/api/reports';
import type { PlainMessageId } from '@/core/messages/useT';
import { isNumberText } from '@/data/store/columnFilter';
import { Decimal } from '@/domain/money/decimal';
import type { ReportColumnDef, ReportDef, ReportSummaryDef } from '@/domain/reports/reportDef';
import { isZeroText } from '../../reports/model/cellView';
import { catalogueLabel } from '../../reports/model/reportDefs';
import { shownMetrics } from '../../reports/model/reportViews';
import { valueText } from '../../reports/model/rowValues';
import type { ReportQuestion, TopQuestion } from './plannedQuestion';

export interface ReportMetric extends Pick<ReportSummaryDef, 'id' | 'type'> {
  readonly label: PlainMessageId;
  readonly value: string;
}

/** The figures of a card. The main figure is the requested one, or else the report's first. */
export function answerMetrics(
  def: ReportDef,
  { ask, enums }: ReportQuestion,
  { summary }: ReportResult,
  costView: boolean,
) {
  const shown = shownMetrics(def, summary, costView).filter(({ id, asked }) => !asked || id === ask);
  const metrics = shown.map(({ id, label, type }): ReportMetric => {
    const value = valueText(summary.find((figure) => figure.id === id)?.value);
    return { id, label: catalogueLabel(label), type, value };
  });
  const main = metrics.find(({ id }) => id === ask) ?? metrics[0] ?? null;
  const isNarrowed = Object.keys(enums).length > 0;
  // If the question selects records by an option, e.g. by their status, all figures of 0 except the main one are left
  // out. In an answer about paid purchases, "Overdue: 0" would look as if no purchase were overdue.
  const others = metrics.filter((metric) => metric !== main && !(isNarrowed && isZeroText(metric.value)));
  return { main, others };
}

/** The number of rows in a ranking: the first is shown as the main figure, the other two below it. */
export const TOP_ROWS = 3;

/** The rows with the highest or lowest values in a column. `partial` is true if not all rows were loaded. */
export function rankRows(
  def: ReportDef,
  { rows, totalRows }: ReportResult,
  { by, order }: TopQuestion,
  count = TOP_ROWS,
  nameOf = ({ id }: ReportColumnDef, row: ReportRow) => valueText(row[id]),
) {
  const nameColumn = def.columns.find(({ type }) => type === 'text');
  const ranked = rows
    .map((row) => ({ row, value: valueText(row[by]).trim() }))
    .filter(({ value }) => isNumberText(value))
    .map((each) => ({ ...each, size: new Decimal(each.value) }))
    .sort((a, b) => (order === 'asc' ? a.size.cmp(b.size) : b.size.cmp(a.size)))
    .slice(0, count)
    .map(({ row, value }) => ({ name: nameColumn ? nameOf(nameColumn, row) : '', value }));
  return { rows: ranked, partial: totalRows > rows.length };
}
