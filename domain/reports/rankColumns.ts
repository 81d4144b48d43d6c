import type { ReportDef, ReportValueType } from './reportDef';

/** A "drcr" is left out: its sign is a side of the ledger, so it has no most and least. */
export const rankableTypes: readonly ReportValueType[] = ['money', 'qty', 'balance', 'count', 'percent', 'days'];

/** The columns by which a report can tell its first rows. */
export const rankColumns = ({ columns }: ReportDef): string[] =>
  columns.filter(({ type }) => rankableTypes.includes(type)).map(({ id }) => id);
