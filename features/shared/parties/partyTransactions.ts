import type { PlainMessageId, T } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import { type PartyTxnRow, partyTxnStatuses } from '@/data/parties/partyTransactions';
import type { DocType } from '@/domain/documents/documentTypes';
import type { Tone } from '@/ui/theme/tones';
import { isOpenReturn, openReturn } from '../documents/saleStatus';
import type { FilterColumn } from '../lists/columnFilters';
import { absAmount } from '../values/amounts';
import { dmyDate } from '../values/dmyDate';

type TxnType = DocType | 'payment_in' | 'payment_out' | 'opening_receivable' | 'opening_payable';

/** The labels of the types, in the order of the type filter. */
const typeLabels: Readonly<Record<TxnType, PlainMessageId>> = {
  sale: 'ptx_typeSale',
  purchase: 'ptx_typePurchase',
  credit_note: 'ptx_typeCreditNote',
  debit_note: 'ptx_typeDebitNote',
  sale_order: 'ptx_typeSaleOrder',
  purchase_order: 'ptx_typePurchaseOrder',
  payment_in: 'ptx_typePaymentIn',
  payment_out: 'ptx_typePaymentOut',
  estimate: 'ptx_typeEstimate',
  proforma: 'ptx_typeProforma',
  challan: 'ptx_typeChallan',
  opening_receivable: 'ptx_typeOpeningReceivable',
  opening_payable: 'ptx_typeOpeningPayable',
  expense: 'ptx_typeExpense',
};
const labelOf: ReadonlyMap<string, PlainMessageId> = new Map(Object.entries(typeLabels));

export const partyTxnTypes: readonly string[] = Object.keys(typeLabels).flatMap((type) =>
  type === 'expense' ? ['sale_cancelled', type] : [type],
);

interface StatusLook {
  readonly label: PlainMessageId;
  /** Absent if a status is only used in the filter. */
  readonly badge?: { readonly tone: Tone; readonly icon: IconName };
}

const statuses: Readonly<Record<(typeof partyTxnStatuses)[number], StatusLook>> = {
  unpaid: { label: 'ptx_statusUnpaid', badge: { tone: 'warning', icon: 'clock' } },
  partial: { label: 'ptx_statusPartial', badge: { tone: 'info', icon: 'clock' } },
  paid: { label: 'ptx_statusPaid', badge: { tone: 'success', icon: 'check' } },
  cancelled: { label: 'ptx_statusCancelled', badge: { tone: 'neutral', icon: 'x' } },
  overdue: { label: 'ptx_statusOverdue', badge: { tone: 'warning', icon: 'alert' } },
  overdue_30: { label: 'report_statusOverdue30' },
  overdue_60: { label: 'report_statusOverdue60' },
  overdue_90: { label: 'report_statusOverdue90' },
  used: { label: 'ptx_statusUsed', badge: { tone: 'success', icon: 'check' } },
  unused: { label: 'ptx_statusUnused', badge: { tone: 'info', icon: 'wallet' } },
};

const CANCELLED = '_cancelled';

export function partyTxnTypeLabel(type: string, t: T): string {
  const isCancelled = type.endsWith(CANCELLED);
  const baseType = isCancelled ? type.slice(0, -CANCELLED.length) : type;
  const label = labelOf.get(baseType);
  const text = label ? t(label) : baseType;
  return isCancelled ? t('ptx_typeCancelled', { type: text }) : text;
}

export function partyTxnStatus(row: Pick<PartyTxnRow, 'docType' | 'status' | 'overdueDays'>, t: T) {
  const { docType, status, overdueDays } = row;
  if (isOpenReturn(docType, status)) return { ...openReturn, text: t(openReturn.label) };
  const known = partyTxnStatuses.find((id) => id === status);
  const { label, badge } = known ? statuses[known] : {};
  if (!label || !badge) return null;
  return { ...badge, text: known === 'overdue' ? t('ptx_statusOverdueDays', { n: overdueDays }) : t(label) };
}

/**
 * The time that was entered, or else the time when the record was created, e.g. "05:07 PM". Empty if that time is
 * invalid.
 */
export function partyTxnTime({ time, createdAt }: Pick<PartyTxnRow, 'time' | 'createdAt'>): string {
  const created = new Date(createdAt);
  const [hours = Number.NaN, minutes = Number.NaN] = time
    ? time.split(':').map(Number)
    : [created.getHours(), created.getMinutes()];
  if (Number.isNaN(hours) || Number.isNaN(minutes)) return '';
  const twoDigits = (value: number) => String(value).padStart(2, '0');
  return `${twoDigits(hours % 12 || 12)}:${twoDigits(minutes)} ${hours < 12 ? 'AM' : 'PM'}`;
}

const amountText = (minor: bigint | null) => (minor === null ? null : absAmount(minor));

/** The texts for one row of a party's statement. It has no amounts if `priced` is false. */
export function partyTxnText(row: PartyTxnRow, t: T, priced = true) {
  return {
    type: partyTxnTypeLabel(row.type, t),
    number: row.number,
    date: [dmyDate(row.date), partyTxnTime(row)].filter(Boolean).join(', '),
    total: priced ? amountText(row.totalMinor) : null,
    balance: priced ? amountText(row.balanceMinor) : null,
    dueDate: row.dueDate ? dmyDate(row.dueDate) : '',
    status: partyTxnStatus(row, t),
    cancelled: row.status === 'cancelled',
  };
}

export const partyTxnColumns = [
  { id: 'type', label: 'ptx_colType' },
  { id: 'number', label: 'ptx_colNumber' },
  { id: 'date', label: 'ptx_colDate' },
  { id: 'total', label: 'ptx_colTotal' },
  { id: 'balance', label: 'ptx_colBalance' },
  { id: 'due', label: 'ptx_colDue' },
  { id: 'status', label: 'ptx_colStatus' },
] as const satisfies readonly { id: string; label: PlainMessageId }[];

type PartyTxnColumn = (typeof partyTxnColumns)[number]['id'];

export function partyTxnFilterColumns(t: T): Readonly<Record<PartyTxnColumn, FilterColumn>> {
  const kinds: Record<PartyTxnColumn, Pick<FilterColumn, 'kind' | 'options'>> = {
    type: { kind: 'list', options: partyTxnTypes.map((id) => ({ id, label: partyTxnTypeLabel(id, t) })) },
    number: { kind: 'text' },
    date: { kind: 'date' },
    total: { kind: 'number' },
    balance: { kind: 'number' },
    due: { kind: 'date' },
    status: { kind: 'list', options: partyTxnStatuses.map((id) => ({ id, label: t(statuses[id].label) })) },
  };
  const columns = partyTxnColumns.map((column) => [column.id, { ...column, ...kinds[column.id] }]);
  return Object.fromEntries(columns);
}
