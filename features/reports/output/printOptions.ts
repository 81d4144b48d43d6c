/*
 * Reads the print options of a report definition, both to offer them to the user and to decide
 * about single columns. The option ids link the two: the ids the user picks come back as `chosen`.
 */
import type { PlainMessageId } from '@/core/messages/useT';
import type { ReportDef } from '@/domain/reports/reportDef';
import { catalogueLabel } from '../model/reportDefs';

export interface ReportPrintOption {
  readonly id: string;
  readonly label: PlainMessageId;
  readonly fixed: boolean;
  readonly defaultOn: boolean;
}

export const reportPrintOptions = (
  { print_options = [] }: ReportDef,
  hidden: readonly string[] = [],
): ReportPrintOption[] =>
  print_options
    .filter(({ id }) => !hidden.includes(id))
    .map((option) => ({
      id: option.id,
      label: catalogueLabel(option.label),
      fixed: option.fixed === true,
      defaultOn: option.default === true,
    }));

/** Whether the chosen print options include the column. Returns null if no option controls the column. */
export function optedColumn(
  { print_options = [] }: ReportDef,
  columnId: string,
  chosen: readonly string[],
): boolean | null {
  // Several options may name one column, and one chosen option is enough to include it.
  const deciding = print_options.filter(({ columns }) => columns.includes(columnId));
  return deciding.length === 0 ? null : deciding.some(({ id }) => chosen.includes(id));
}
