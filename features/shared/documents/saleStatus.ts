import type { PlainMessageId } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import type { Tone } from '@/ui/theme/tones';

/** How a list shows the state of a record. */
export interface StatusView<Status extends string = string> {
  readonly status: Status;
  readonly label: PlainMessageId;
  readonly tone: Tone;
  readonly icon: IconName;
}

const views = {
  paid: { status: 'paid', label: 'sales_statusPaid', tone: 'success', icon: 'check' },
  unpaid: { status: 'unpaid', label: 'sales_statusUnpaid', tone: 'warning', icon: 'clock' },
  partial: { status: 'partial', label: 'sales_statusPartial', tone: 'info', icon: 'clock' },
  overdue: { status: 'overdue', label: 'sales_statusOverdue', tone: 'danger', icon: 'alert' },
  cancelled: { status: 'cancelled', label: 'sales_statusCancelled', tone: 'neutral', icon: 'x' },
} as const satisfies Record<string, StatusView>;

export type SaleStatus = keyof typeof views;

type SettledRow = Pick<InvoiceListRow, 'status' | 'balanceMinor' | 'receivedMinor' | 'dueDate'>;

function statusOf({ status, balanceMinor, receivedMinor, dueDate }: SettledRow, today: string): SaleStatus {
  if (status === 'cancelled') return 'cancelled';
  if (balanceMinor <= 0n) return 'paid';
  if (dueDate && dueDate < today) return 'overdue';
  return receivedMinor > 0n ? 'partial' : 'unpaid';
}

export const saleStatus = (row: SettledRow, today: string): StatusView<SaleStatus> => views[statusOf(row, today)];

/** Who a document was made for: the party, or the name typed on a cash sale. */
export function rowPartyLabel({ partyName, billingName }: Pick<InvoiceListRow, 'partyName' | 'billingName'>) {
  return { text: partyName?.trim() || billingName?.trim() || null, fallback: 'sales_cashSale' } as const;
}
