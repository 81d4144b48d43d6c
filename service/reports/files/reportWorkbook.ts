/*
 * Lays out a report's outcome as one sheet: a head with company, title and time, the summary
 * figures, then either the report's sections or one table with totals and footer, and at the end
 * the item details if a chosen option wants them. `reportWorkbook` filters the rows and builds the
 * word lookups, and the other functions return plain lists of lines that it strings together.
 * Values come from the outcome, titles mostly from the request.
 */
import { indiaTime } from '@/data/store/indiaTime';
import { reportModes } from '@/domain/payments/receiptModes';
import type { ReportColumnDef } from '@/domain/reports/reportDef';
import { type SheetCell, xlsxBytes } from '@/printing/sheets/xlsx';
import { letterhead } from '../books/letterhead';
import type { MoneyPart } from '../books/moneyParts';
import type { ReportQuestion, WorkbookWanted } from '../engine/job';
import type { Outcome } from '../engine/outcome';
import type { Asked, Cells } from '../engine/report';
import { holdsAny, moneySum } from '../engine/sums';
import { itemDetails } from '../trade/itemDetails';
import { dayText, moneyPartName, plainCell, type SheetColumn, sheetCell, type Words, wordsOf } from './cellWords';

type Lines = SheetCell[][];

/** A column of the sheet. */
interface Written {
  readonly id: string;
  readonly label: string;
  /**
   * Null if the column has no total, which is not the same as a total of 0.
   */
  readonly total: SheetCell;
  cell(row: Cells): SheetCell;
}

/** The columns of a breakup by payment mode: first the modes, then one column for each bank account that occurs. */
function breakupColumns({ id }: ReportColumnDef, rows: readonly Cells[], words: Words): Written[] {
  const partsOf = (row: Cells) => (row[id] ?? []) as MoneyPart[];
  // Known modes keep the order of `reportModes`, other modes follow, and bank accounts, whose key
  // differs from their mode, come last. Equal ranks stay in the order of first occurrence, because
  // the sort is stable.
  const rank = ({ key, mode }: MoneyPart) =>
    key !== mode ? reportModes.length + 1 : reportModes.includes(mode) ? reportModes.indexOf(mode) : reportModes.length;
  const found = new Map(rows.flatMap(partsOf).map((part) => [part.key, part]));
  return [...found.values()]
    .sort((a, b) => rank(a) - rank(b))
    .map((part) => {
      const amount = (row: Cells) => partsOf(row).find(({ key }) => key === part.key)?.amount;
      // Each row's weight goes along, so `moneySum` subtracts the amounts of rows of weight -1 and
      // skips those of weight 0. A row without this part has an undefined amount and adds nothing.
      const amounts = rows.map((row) => ({ weight: row.weight ?? 1, amount: amount(row) }));
      const total = plainCell(moneySum(amounts, 'amount'));
      return { id: part.key, label: moneyPartName(part, words), total, cell: (row) => plainCell(amount(row)) };
    });
}

function table(outcome: Outcome, rows: readonly Cells[], wanted: WorkbookWanted, words: Words): Lines {
  // Without columns in the request, the whole outcome is written with ids as titles.
  const named = wanted.columns.length > 0 ? wanted.columns : outcome.columns.map(({ id }) => ({ id, label: id }));
  const written = (id: string, label: string, cell: Written['cell']): Written => ({
    id,
    label,
    total: plainCell(outcome.totals?.[id]),
    cell,
  });
  // `outcome.columns` has only columns that the member may see, so all others in the request are ignored.
  const columns = [...new Map(named.map(({ id, label }) => [id, label]))].flatMap(([id, label]): Written[] => {
    const column = outcome.columns.find((each) => each.id === id);
    if (!column) return [];
    if (column.type === 'breakup') return breakupColumns(column, rows, words);
    const own = written(id, label, (row) => sheetCell(column, row, words));
    const { free } = column;
    if (!free || !rows.some((row) => holdsAny(row, [free]))) return [own];
    // Free quantities get a column of their own: the screen shows "10 + 1" in one cell, which Excel could not add up.
    return [own, written(free, `${label} (${words('word', 'free', 'Free')})`, (row) => plainCell(row[free]))];
  });
  // The word for the total goes into the first column, unless that column has a total itself.
  const totals = columns.map(({ total }, index) => total ?? (index === 0 ? words('word', 'total', 'Total') : null));
  const figureName = wordsOf(wanted.summary_labels);
  const footer = outcome.footer.flatMap(({ id, column, value }) => {
    const at = columns.findIndex((each) => each.id === column);
    // The name goes in the cell just left of the value: for a column at index 3, two blanks, the
    // name, then the value. If the column is not in the sheet, `at` is -1, `Array.from` gives an
    // empty list and the figure is dropped below.
    const before: SheetCell[] = Array.from({ length: at }, (_, index) =>
      index === at - 1 ? figureName('', id) : null,
    );
    return at < 0 ? [] : [[...before, plainCell(value)]];
  });
  return [
    columns.map(({ label }) => label),
    ...rows.map((row) => columns.map(({ cell }) => cell(row))),
    ...(columns.some(({ total }) => total !== null) ? [totals] : []),
    ...footer,
  ];
}

const cellsOf = (columns: readonly SheetColumn[], rows: readonly Cells[], words: Words): Lines =>
  rows.map((row) => columns.map((column) => sheetCell(column, row, words)));

function sections({ def, sections }: Outcome, wanted: WorkbookWanted, words: Words): Lines {
  const sent = new Map(wanted.columns.map(({ id, label }) => [id, label]));
  // A title is looked up by section and column first, then taken from the request, and is the bare
  // id as a last resort. A section without rows still gets its name.
  return (def.sections ?? []).flatMap(({ id, columns, no_header }, index) => [
    ...(index > 0 ? [[]] : []),
    [words('section', id)],
    ...(no_header ? [] : [columns.map((column) => words(`col.${id}`, column.id, sent.get(column.id) ?? column.id))]),
    ...cellsOf(columns, sections[id] ?? [], words),
  ]);
}

async function details(asked: Asked, reportId: string, documents: readonly Cells[], words: Words): Promise<Lines> {
  const { columns, rows } = await itemDetails(asked, reportId, documents);
  const captions = columns.map(({ id }) => words('detail', id));
  return [[], [words('detail', 'title', 'Item Details')], captions, ...cellsOf(columns, rows, words)];
}

/** Creates the Excel file of a report, with the texts that the device sent. */
export async function reportWorkbook(asked: Asked, question: ReportQuestion, outcome: Outcome, wanted: WorkbookWanted) {
  const { def } = outcome;
  const words = wordsOf(wanted.value_labels);
  const figureName = wordsOf(wanted.summary_labels);
  const options = (def.print_options ?? []).filter(({ id }) => wanted.options.includes(id));
  const dropped = new Set<unknown>(options.flatMap(({ exclude_status: status }) => status ?? []));
  const rows = outcome.rows.filter((row) => !dropped.has(row.status));
  const { date, time } = indiaTime(question.at);
  const summary = outcome.summary.filter((figure) => !figure.asked);
  // In this list, `[]` is a blank row, while spreading an empty list adds no row at all.
  return xlsxBytes(wanted.title, [
    [(await letterhead(asked)).companyName],
    [wanted.title],
    ...(wanted.subtitle ? [[wanted.subtitle]] : []),
    ...wanted.head.map(({ label, value }) => [label, value]),
    [`${wanted.generated_label} ${dayText(date)} ${time.slice(0, 5)}`.trim()],
    [],
    ...summary.map(({ id, value }) => [figureName('', id), plainCell(value)]),
    ...(summary.length > 0 ? [[]] : []),
    ...(def.sections ? sections(outcome, wanted, words) : table(outcome, rows, wanted, words)),
    ...(options.some((option) => option.details) ? await details(asked, def.id, rows, words) : []),
  ]);
}
