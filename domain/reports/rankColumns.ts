import type { ReportDef, ReportValueType } from './reportDef';

/**
 * Types of columns that have a highest and a lowest value. A "drcr" column has none, since its sign only distinguishes
 * debit from credit.
 */
export const rankableTypes: readonly ReportValueType[] = ['money', 'qty', 'balance', 'count', 'percent', 'days'];

/** Ids of the columns by which the rows of a report can be ranked. */
export const rankColumns = ({ columns }: ReportDef): string[] =>
  columns.filter(({ type }) => rankableTypes.includes(type)).map(({ id }) => id);
