import type { ReportDef, ReportValueType } from './reportDef';

/**
 * Types of columns that have a highest and a lowest value. A "drcr" has none, since its sign is a side of the ledger.
 */
export const rankableTypes: readonly ReportValueType[] = ['money', 'qty', 'balance', 'count', 'percent', 'days'];

/** Ids of the columns by which the rows of a report can be ranked. */
export const rankColumns = ({ columns }: ReportDef): string[] =>
  columns.filter(({ type }) => rankableTypes.includes(type)).map(({ id }) => id);
