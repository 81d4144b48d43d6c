/*
 * Turns one value of a report row into the text, alignment and tone of its cell. `rowCell` first
 * handles empty values, batch dates and free quantities, then asks `codedText` for a translation,
 * and leaves the rest to `cellView`. Both look at other fields of the same row, so the whole row
 * has to be passed in.
 */
import type { ReportRow } from '@/core/api/reports';
import type { T } from '@/core/messages/useT';
import type { ReportColumnDef } from '@/domain/reports/reportDef';
import { accountName } from '../../cashbank/chart/systemAccounts';
import { formatBatchDate } from '../../stock/tracking/batchDates';
import { type CellContext, type CellView, cellAlign, cellView, isZeroText, qtyText } from './cellView';
import { catalogueLabel } from './reportDefs';
import {
  accountTypeLabels,
  CANCELLED_ENDING,
  categoryTypeLabels,
  fixedCategoryLabels,
  fixedNameLabels,
  reportDocTypeLabel,
  reportDocTypeText,
} from './reportLabels';
import { entryFor, valueRecord, valueText } from './rowValues';

/** Description of an entry in a bank statement. */
export function bankTxnText(value: unknown, t: T): string {
  // `kind` is tested before `dir`, so an opening or forwarded balance never reads as a transfer.
  const { kind, dir, bank, name } = valueRecord(value);
  if (kind === 'forward') return t('report_bankForward');
  if (kind === 'opening') return t('report_bankOpening');
  if (dir === 'to') return t('report_bankTo', { bank: valueText(bank) });
  if (dir === 'from') return t('report_bankFrom', { bank: valueText(bank) });
  return `[${t(reportDocTypeLabel(valueText(kind)))}] ${valueText(name)}`.trim();
}

/**
 * Returns the text of a cell whose value may have to be translated, e.g. a document type or the name of a built-in
 * account. Returns null for any other cell, which is formatted by its column's type.
 */
function codedText({ id, type }: ReportColumnDef, row: ReportRow, t: T): string | null {
  const value = row[id];
  if (id === 'doc_type') return value ? reportDocTypeText(String(value), t) : '';
  if (type === 'bank_txn') return bankTxnText(value, t);
  if (id === 'account_name') return accountName(valueText(value), t);
  if (id === 'party_name') {
    const name = entryFor(fixedNameLabels, row.name_label);
    // Without a known `name_label` this is null, and the party's own name is shown.
    return name && t(name, { bank: valueText(row.name_bank), to: valueText(row.name_to) });
  }
  // A label missing from the table still gets the loyalty text.
  if (id === 'category' && row.category_label) {
    return t(entryFor(fixedCategoryLabels, row.category_label) ?? 'report_loyaltyRedeemed');
  }
  if (id === 'category_type') return value ? t(entryFor(categoryTypeLabels, value) ?? 'report_indirectExpense') : '';
  const accountType = id === 'account_type' ? entryFor(accountTypeLabels, value) : null;
  return accountType && t(accountType);
}

/** Formats a cell. The first rule that matches applies, so their order matters. */
export function rowCell(column: ReportColumnDef, row: ReportRow, context: CellContext): CellView {
  const { type, date_format, free, empty_label } = column;
  const value = row[column.id];
  // An empty value that meets neither rule goes on to `codedText`, because other fields may supply
  // the text: `party_name` can be empty while `name_label` is set.
  if (value == null || value === '') {
    if (empty_label) return { text: context.t(catalogueLabel(empty_label)), align: cellAlign(type), tone: 'muted' };
    if ((type === 'money' || type === 'balance') && valueText(row.doc_type).endsWith(CANCELLED_ENDING)) {
      return { text: '–', align: 'end', tone: 'muted' };
    }
  } else if (type === 'date' && date_format) {
    return {
      text: formatBatchDate(String(value), row[date_format] === 'mm_yy' ? 'mm_yy' : 'dd_mm_yy'),
      align: 'start',
    };
  } else if (type === 'qty' && free) {
    const freeQty = valueText(row[free]);
    // With no free goods the quantity is formatted by its type below.
    if (freeQty && !isZeroText(freeQty))
      return { text: `${qtyText(String(value))} + ${qtyText(freeQty)}`, align: 'end' };
  }
  // Only null passes the cell on. An empty string is a finished text, so test for null and not for
  // falsiness.
  const text = codedText(column, row, context.t);
  return text === null ? cellView(type, value, context) : { text, align: 'start' };
}
