import type { ColumnFilter, ColumnFilters } from '@/data/store/columnFilter';
import { type DateRange, EARLIEST_DAY } from '../../shared/lists/periods';

/** The period and filters of a list of sales or purchases, for its export. */
export interface SalesExportInput extends DateRange {
  readonly docType: 'sale' | 'purchase';
  readonly branchId: string | null;
  readonly firmId: string | null;
  readonly columns: ColumnFilters;
}

/** Ids of the list's columns, each with the id of the same column in the report. */
const reportColumns = {
  date: 'date',
  number: 'number',
  party: 'party_name',
  payment_type: 'payment_types',
  amount: 'total',
  balance: 'balance',
  due: 'due_date',
  status: 'status',
};

/**
 * The presets that apply the period and the filters of the list to the report, but not its search text. With `lazy`,
 * the report is only read when it is printed or exported.
 */
export function salesExportPreset({ docType, from, to, branchId, firmId, columns }: SalesExportInput, today: string) {
  const filters: Record<string, ColumnFilter> = { doc_type: { kind: 'list', values: [docType] } };
  const { txn } = columns;
  if (txn?.kind === 'list' && txn.values.join() === `${docType}_cancelled`) {
    filters.status = { kind: 'status', value: 'cancelled' };
  }
  for (const [listColumn, reportColumn] of Object.entries(reportColumns)) {
    const filter = columns[listColumn];
    if (filter) filters[reportColumn] = filter;
  }
  const params: Record<string, string> = {
    ...(branchId && { branch_id: branchId }),
    ...(firmId && { firm_id: firmId }),
  };
  return { params, from: from ?? EARLIEST_DAY, to: to ?? today, filters, lazy: true };
}
