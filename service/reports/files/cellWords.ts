/*
 * Turns the cells of a report row into what a sheet can hold: numbers where the reader may want to
 * calculate, texts from the caller's labels elsewhere. `wordsOf` builds the lookup from those
 * labels, and `sheetCell` picks the rule for a column and falls back to `plainCell`, which knows
 * nothing of labels. Nothing here keeps state between calls, so the lookup is passed along.
 */
import { gstStateName } from '@/domain/gst/stateCodes';
import { Decimal } from '@/domain/money/decimal';
import { formatIndian } from '@/domain/money/indianFormat';
import { DISCOUNT_MODE } from '@/domain/payments/receiptModes';
import type { ReportColumnDef } from '@/domain/reports/reportDef';
import { rupeesNumber, rupeesText } from '@/domain/reports/rupees';
import type { SheetCell } from '@/printing/sheets/xlsx';
import type { MoneyPart } from '../books/moneyParts';
import type { Cells } from '../engine/report';
import { shownQty } from '../engine/sums';

export type SheetColumn = Pick<ReportColumnDef, 'id' | 'type' | 'empty_label' | 'date_format'>;

/**
 * Returns the label of a code. The label of the status "paid", for example, has the key "status.paid". If there is no
 * label, returns `otherwise` or, without it, the code.
 */
export type Words = (kind: string, code: unknown, otherwise?: string) => string;

export function wordsOf(labels: Readonly<Record<string, string>>): Words {
  // A `Map` finds just the labels themselves, where a plain object would also answer to inherited
  // names such as `constructor`.
  const known = new Map(Object.entries(labels));
  return (kind, code, otherwise = `${code}`) => known.get(kind ? `${kind}.${code}` : `${code}`) ?? otherwise;
}

export const dayText = (day: string): string => day.slice(0, 10).split('-').reverse().join('/');

/** Amounts are numbers, so that they can be added up in the sheet. */
export function plainCell(value: unknown): SheetCell {
  if (typeof value === 'bigint') return rupeesNumber(value);
  if (Decimal.isDecimal(value)) return shownQty(value).toNumber();
  return typeof value === 'number' || typeof value === 'string' ? value : null;
}

/**
 * The replacement is a function, so a `$&` in a bank's name is inserted as it stands, and a
 * missing bank becomes an empty text.
 */
const filled = (text: string, bank: unknown, to?: unknown) =>
  text.replace(/\{(bank|to)\}/g, (_, name) => `${(name === 'bank' ? bank : to) ?? ''}`);

export const moneyPartName = ({ mode, bank }: MoneyPart, words: Words): string => bank ?? words('mode', mode);

function bankTxnWords({ kind, dir, bank, name }: Cells, words: Words): string {
  if (kind === 'forward' || kind === 'opening') return words('bank', kind);
  if (dir) return filled(words('bank', dir, `${dir} {bank}`), bank);
  return `[${words('doc_type', kind)}] ${name ?? ''}`.trim();
}

const codedColumns: ReadonlySet<string> = new Set(['doc_type', 'account_type', 'category_type']);

/**
 * The order matters: the label rules for party names and categories come before the check for
 * empty values, so that a row whose own cell is empty still gets its words.
 */
export function sheetCell(column: SheetColumn, row: Cells, words: Words): SheetCell {
  const { id, type } = column;
  const value = row[id];
  if (id === 'party_name' && row.name_label) return filled(words('name', row.name_label), row.name_bank, row.name_to);
  if (id === 'category' && row.category_label) return words('category', row.category_label);
  // A zero passes this check, so it is written as 0 and not left blank.
  if (value == null || value === '') return column.empty_label ? words('empty', id, '') : null;
  if (codedColumns.has(id)) return words(id, value);
  if (id === 'account_name') return words('account', value);
  switch (type) {
    case 'date':
      // `date_format` names another cell of the same row. If that cell is `mm_yy`, 15/06/2025
      // loses its first three characters and becomes 06/2025.
      return dayText(`${value}`).slice(row[column.date_format ?? ''] === 'mm_yy' ? 3 : 0);
    case 'status':
    case 'gst_line':
    case 'gst_section':
      return words(type, value);
    case 'state':
      return gstStateName(`${value}`) ?? `${value}`;
    case 'bank_txn':
      return bankTxnWords(value as Cells, words);
    case 'payment_types':
      return (value as MoneyPart[])
        .map((part) => {
          const amount = part.mode === DISCOUNT_MODE ? ` ${formatIndian(rupeesText(part.amount))}` : '';
          return moneyPartName(part, words) + amount + (part.reference ? ` (${part.reference})` : '');
        })
        .join(', ');
    case 'line': {
      const line = value as Cells;
      return `${'  '.repeat(Number(row.level ?? 0))}${line.text ? words('account', line.text) : words('line', line.id)}`;
    }
    default:
      return plainCell(value);
  }
}
