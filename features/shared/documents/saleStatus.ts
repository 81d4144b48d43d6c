import type { PlainMessageId } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import type { Tone } from '@/ui/theme/tones';

/** How a list shows the status of a record. */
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

/**
 * How lists show a return with an open amount. Nobody has to pay this amount, since it was credited to the party's
 * account.
 */
export const openReturn = { label: 'sales_statusCredited', tone: 'info', icon: 'wallet' } as const;

export const isOpenReturn = (docType: string, status: string): boolean =>
  DocTypeSets.returns.has(docType) && status !== 'paid' && status !== 'cancelled';

type SettledRow = Pick<InvoiceListRow, 'docType' | 'status' | 'balanceMinor' | 'receivedMinor' | 'dueDate'>;

function statusOf({ status, balanceMinor, receivedMinor, dueDate }: SettledRow, today: string): SaleStatus {
  if (status === 'cancelled') return 'cancelled';
  if (balanceMinor <= 0n) return 'paid';
  if (dueDate && dueDate < today) return 'overdue';
  return receivedMinor > 0n ? 'partial' : 'unpaid';
}

export function saleStatus(row: SettledRow, today: string): StatusView<SaleStatus> {
  const status = statusOf(row, today);
  return isOpenReturn(row.docType, status) ? { ...openReturn, status } : views[status];
}

/** The name to show for a document: its party, or the name that was typed on a cash sale. */
export function rowPartyLabel({ partyName, billingName }: Pick<InvoiceListRow, 'partyName' | 'billingName'>) {
  return { text: partyName?.trim() || billingName?.trim() || null, fallback: 'sales_cashSale' } as const;
}
