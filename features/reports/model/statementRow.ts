/*
 * Converts a raw statement row into what the page draws, with a fallback for each unexpected
 * `level` or `kind`.
 */
import type { ReportRow } from '@/core/api/reports';
import type { T } from '@/core/messages/useT';
import { type CellView, cellView, lineText } from './cellView';

export interface StatementRowView {
  readonly label: string;
  /** Indentation level, 0 for the outermost. */
  readonly level: number;
  readonly kind: 'group' | 'total' | 'line';
  /**
   * Null if the row has no amount. Zero is an amount and gets formatted.
   */
  readonly amount: CellView | null;
}

export const statementRow = ({ line, level, kind, amount }: ReportRow, t: T): StatementRowView => ({
  label: lineText(line, t),
  level: typeof level === 'number' ? level : 0,
  kind: kind === 'group' || kind === 'total' ? kind : 'line',
  amount: amount == null ? null : cellView('money', amount, { t }),
});
