/*
 * Turns a computed report into what one member may see under the chosen column filters. Control
 * runs through `outcomeOf`: it picks the shown columns, hides purchase amounts if costs are not
 * allowed, filters the rows, and then derives totals and summary figures from the rows that
 * remain. The order matters, because each step works on the result of the one before. Only the
 * facets are taken from the rows as first computed.
 */
import type { ReportColumnDef, ReportDef, ReportSummaryDef } from '@/domain/reports/reportDef';
import { reportOf } from '../reports';
import type { ReportQuestion } from './job';
import { totalsWithoutCosts, withoutCosts } from './pricedRows';
import type { Cells, Computed, Figures } from './report';
import { choicesOf, rowFilter } from './rowFilter';
import { shownColumns } from './shownColumns';
import { countOf, moneySum, qtySum } from './sums';

/**
 * A computed report after the member's permissions and the column filters were applied. Pages and Excel files are made
 * from it.
 */
export interface Outcome extends Required<Pick<Computed, 'rows' | 'footer' | 'sections'>> {
  readonly def: ReportDef;
  readonly columns: readonly ReportColumnDef[];
  readonly summary: readonly (ReportSummaryDef & { readonly value: unknown })[];
  readonly facets: Readonly<Record<string, readonly string[]>>;
  /**
   * Null if no shown column has a total, or if the report has a column of type `line`.
   */
  readonly totals: Figures | null;
}

/** Columns without a total: a sum of prices, limits or running balances means nothing. */
const withoutTotal: ReadonlySet<string> = new Set([
  'sale_price',
  'purchase_price',
  'unit_price',
  'mrp',
  'credit_limit',
  'min_stock',
  'running',
  'running_balance',
  'receivable_balance',
  'payable_balance',
]);

function totalsOf(columns: readonly ReportColumnDef[], computed: Computed, rows: readonly Cells[]): Figures | null {
  if (columns.length === 0 || columns.some(({ type }) => type === 'line')) return null;
  // The hidden totals are spread last, so their null replaces a total that the report computed
  // itself.
  const own: Figures = { ...computed.totals?.(rows), ...totalsWithoutCosts(rows) };
  const totals: Record<string, unknown> = {};
  for (const { id, type, free } of columns) {
    // Null means that there is no total, while a missing entry falls through to the sum below. If
    // one listed purchase has its `total` hidden, that column gets no total, rather than a sum of
    // the other rows.
    if (withoutTotal.has(id) || own[id] === null) continue;
    if (type === 'money' || type === 'balance') totals[id] = own[id] ?? moneySum(rows, id);
    if (type === 'qty') totals[id] = own[id] ?? qtySum(rows, id);
    if (free) totals[free] = qtySum(rows, free);
  }
  return Object.keys(totals).length > 0 ? totals : null;
}

/**
 * Lists the values to choose from in each filterable column. The caller passes unfiltered rows, so
 * that choosing one value does not remove the others from the list.
 */
function facetsOf(columns: readonly ReportColumnDef[], rows: readonly Cells[]) {
  const listed = columns.filter(
    ({ type, filter }) => filter === 'list' || type === 'status' || type === 'payment_types',
  );
  const found = (column: ReportColumnDef) => {
    const values = new Set<string>();
    for (const row of rows) for (const value of choicesOf(column, row)) values.add(value);
    return [...values].sort();
  };
  return Object.fromEntries(listed.map((column) => [column.id, found(column)]));
}

export function outcomeOf({ reportId, params, filters, seesCosts }: ReportQuestion, computed: Computed): Outcome {
  const { def } = reportOf(reportId);
  const columns = shownColumns(def, params, seesCosts);
  // A filter on a column that is not shown adds no test here.
  const tests = columns.flatMap((column) => {
    const filter = filters[column.id];
    return filter ? [rowFilter(column, filter)] : [];
  });
  // Hidden amounts are removed before the column filters run. Otherwise a user could find them out by trying filters.
  const computedRows = computed.rowsUnder?.(filters) ?? computed.rows;
  const all = seesCosts ? computedRows : withoutCosts(computedRows);
  const rows = tests.length === 0 ? all : all.filter((row) => tests.every((keeps) => keeps(row)));
  const totals = totalsOf(columns, computed, rows);
  // Later entries win: a figure of the report replaces a column total with the same id, and either
  // can replace `count`.
  const figures: Figures = { count: countOf(rows, params.status), ...totals, ...computed.figures?.(rows) };
  return {
    def,
    columns,
    rows,
    summary: def.summary.filter(({ cost }) => !cost || seesCosts).map((each) => ({ ...each, value: figures[each.id] })),
    facets: facetsOf(columns, computed.rows),
    totals,
    footer: computed.footer ?? [],
    sections: computed.sections ?? {},
  };
}
