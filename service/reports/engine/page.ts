/*
 * Builds the JSON-ready answer for one page of a report. `pageOf` cuts the wanted rows out of the
 * finished outcome, adds the letterhead and, on request, the item details, and passes rows of
 * every kind through `wireRow`. Cells go through `wireCell` and `wireValue`, which turn bigint
 * money and `Decimal` quantities into plain values. Totals, footer and summary cover the whole
 * outcome, not just the page.
 */
import { Decimal } from '@/domain/money/decimal';
import { DISCOUNT_MODE } from '@/domain/payments/receiptModes';
import { rupeesText } from '@/domain/reports/rupees';
import { letterhead } from '../books/letterhead';
import type { MoneyPart } from '../books/moneyParts';
import { type DetailColumn, itemDetails } from '../trade/itemDetails';
import type { PageWanted, ReportQuestion } from './job';
import type { Outcome } from './outcome';
import type { Asked, Cells } from './report';
import { shownQty } from './sums';

type Column = DetailColumn & { readonly free?: string; readonly date_format?: string };

/** The fields that a row may have besides its columns. */
const rowFields = [
  'doc_type',
  'ref',
  'drill_view',
  'name_label',
  'name_bank',
  'name_to',
  'category_label',
  'level',
  'kind',
  'heading',
];

/**
 * Converts a single value for JSON, which cannot hold a bigint: `JSON.stringify` would throw.
 * Undefined and empty text both become null, so an empty cell keeps its key in the answer.
 */
function wireValue(value: unknown): unknown {
  if (typeof value === 'bigint') return rupeesText(value);
  if (typeof value !== 'object') return value === undefined || value === '' ? null : value;
  // Null also gets here, since its `typeof` is 'object', and is returned as it is.
  return Decimal.isDecimal(value) ? shownQty(value).toFixed() : value;
}

/**
 * Cells of payment parts are lists, and an empty cell becomes an empty list. A breakup gives the
 * amount of each part, whereas payment types give it only for a discount.
 */
function wireCell({ type }: Column, value: unknown): unknown {
  if (type !== 'payment_types' && type !== 'breakup') return wireValue(value);
  return ((value ?? []) as MoneyPart[]).map(({ key, mode, bank, reference, amount }) =>
    type === 'breakup'
      ? { key, mode, bank, amount: rupeesText(amount) }
      : { mode, bank, reference, ...(mode === DISCOUNT_MODE && { amount: rupeesText(amount) }) },
  );
}

/**
 * Picks values by column, so that helper values of a row, such as `weight`, are not sent unless a
 * column or `rowFields` names them.
 */
function wireRow(columns: readonly Column[], row: Cells) {
  const wire: Record<string, unknown> = {};
  for (const column of columns) {
    wire[column.id] = wireCell(column, row[column.id]);
    // Names a second field of the row that belongs to this column. It is sent under its own name.
    const beside = column.free ?? column.date_format;
    if (beside) wire[beside] = wireValue(row[beside]);
  }
  // These fields are copied unconverted and left out when null or undefined.
  for (const field of rowFields) if (row[field] != null) wire[field] = row[field];
  return wire;
}

const wireColumns = (columns: readonly Column[]) => columns.map(({ id, type }) => ({ id, type }));

/** One page of a report, as the app receives it. */
export async function pageOf(asked: Asked, question: ReportQuestion, outcome: Outcome, wanted: PageWanted) {
  const { def, columns, totals } = outcome;
  const { params, filters } = question;
  // With 120 rows, offset 100 and limit 50, this gives the last 20, while `total_rows` stays 120.
  // An offset past the end gives an empty page.
  const rows = outcome.rows.slice(wanted.offset, wanted.offset + wanted.limit);
  const { companyName, gstin } = await letterhead(asked);
  const details = wanted.details ? await itemDetails(asked, def.id, rows) : { columns: [], rows: [] };
  return {
    report_id: def.id,
    meta: {
      company_name: companyName,
      gstin,
      generated_at: question.at,
      params: Object.keys(filters).length > 0 ? { ...params, filters: JSON.stringify(filters) } : params,
      view: params.view ?? null,
      own_only: question.ownOnly,
    },
    summary: outcome.summary.map(({ id, type, value }) => ({ id, type, value: wireValue(value) })),
    columns: wireColumns(columns),
    rows: rows.map((row) => wireRow(columns, row)),
    total_rows: outcome.rows.length,
    offset: wanted.offset,
    details: details.rows.map((row) => wireRow(details.columns, row)),
    detail_columns: wireColumns(details.columns),
    facets: outcome.facets,
    totals: totals && Object.fromEntries(Object.entries(totals).map(([id, total]) => [id, wireValue(total)])),
    footer: outcome.footer.map((entry) => ({ ...entry, value: wireValue(entry.value) })),
    sections: (def.sections ?? []).map(({ id, title, columns }) => ({
      id,
      title,
      columns: wireColumns(columns),
      rows: (outcome.sections[id] ?? []).map((row) => wireRow(columns, row)),
    })),
  };
}
