import type { ReportRow } from '@/core/api/reports';
import type { T } from '@/core/messages/useT';
import { reportModes } from '@/domain/payments/receiptModes';
import type { ReportColumnDef } from '@/domain/reports/reportDef';
import { cellView, reportModeText } from './cellView';
import { catalogueLabel } from './reportDefs';
import { valueRecords, valueText } from './rowValues';

export interface ExpandedColumn {
  readonly def: ReportColumnDef;
  readonly label: string;
  /**
   * For a column that shows the amounts of one payment mode or one bank account: the mode or the account's id. Absent
   * for any other column.
   */
  readonly breakup?: string;
}

function breakupParts(rows: readonly ReportRow[], t: T): { breakup: string; label: string }[] {
  const modes = new Set<string>();
  const banks = new Map<string, string>();
  for (const { key, mode, bank } of rows.flatMap((row) => valueRecords(row.payment_breakup))) {
    const id = valueText(key);
    if (modes.has(id) || banks.has(id)) continue;
    if (bank || key !== mode) banks.set(id, valueText(bank) || reportModeText(valueText(mode), t));
    else modes.add(id);
  }
  const others = [...modes].filter((mode) => !reportModes.includes(mode)).sort();
  const plain = [...reportModes.filter((mode) => modes.has(mode)), ...others];
  return [
    ...plain.map((mode) => ({ breakup: mode, label: reportModeText(mode, t) })),
    ...Array.from(banks, ([breakup, label]) => ({ breakup, label })),
  ];
}

/**
 * Replaces the payment breakup by one column for each payment mode and bank account that occurs in the rows. Used for
 * printouts.
 */
export const expandBreakupColumns = (
  columns: readonly ReportColumnDef[],
  rows: readonly ReportRow[],
  t: T,
): ExpandedColumn[] =>
  columns.flatMap((def): ExpandedColumn[] =>
    def.type === 'breakup'
      ? breakupParts(rows, t).map((part) => ({ def, ...part }))
      : [{ def, label: t(catalogueLabel(def.label)) }],
  );

export function breakupText(row: ReportRow, key: string, t: T): string {
  const part = valueRecords(row.payment_breakup).find((entry) => entry.key === key);
  return cellView('money', part?.amount, { t }).text;
}
