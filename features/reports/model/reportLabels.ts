import type { PlainMessageId, T } from '@/core/messages/useT';
import { docTypeLabel } from '@/core/sync/rejectionKinds';
import { Transfer } from '@/domain/ledger/transfer';
import { transferRowLabel } from '../../cashbank/transactions/txnText';
import { partyTxnTypeLabel } from '../../shared/parties/partyTransactions';
import { entryFor } from './rowValues';

export type LabelTable = Readonly<Record<string, PlainMessageId>>;

export interface ReportStatus {
  readonly label: PlainMessageId;
  readonly tone: 'success' | 'warning' | 'info' | 'danger' | 'neutral';
}

export const reportStatuses: Readonly<Record<string, ReportStatus>> = {
  paid: { label: 'sales_statusPaid', tone: 'success' },
  unpaid: { label: 'sales_statusUnpaid', tone: 'warning' },
  partial: { label: 'sales_statusPartial', tone: 'info' },
  overdue: { label: 'sales_statusOverdue', tone: 'danger' },
  cancelled: { label: 'sales_statusCancelled', tone: 'neutral' },
  overdue_30: { label: 'report_statusOverdue30', tone: 'danger' },
  overdue_60: { label: 'report_statusOverdue60', tone: 'danger' },
  overdue_90: { label: 'report_statusOverdue90', tone: 'danger' },
  order_open: { label: 'report_orderOpen', tone: 'info' },
  order_partial: { label: 'src_partialOpen', tone: 'warning' },
  order_completed: { label: 'src_orderCompleted', tone: 'success' },
  used: { label: 'pay_statusSettled', tone: 'success' },
  unused: { label: 'pay_statusUnused', tone: 'info' },
};

export const statusLabel = (value: unknown): ReportStatus | null => entryFor(reportStatuses, value);

/** Shown in the party column for entries without a party, e.g. a transfer between bank accounts. */
export const fixedNameLabels = {
  cash_adjustment: 'report_name_cashAdjustment',
  cheque_to_cash: 'report_name_chequeToCash',
  cheque_to_bank: 'report_name_chequeToBank',
  bank_to_bank: 'report_name_bankToBank',
} as const;

export const fixedCategoryLabels: LabelTable = { loyalty_redeemed: 'report_loyaltyRedeemed' };

export const categoryTypeLabels: LabelTable = { direct: 'report_directExpense', indirect: 'report_indirectExpense' };

export const accountTypeLabels: LabelTable = {
  asset: 'report_acctAsset',
  liability: 'report_acctLiability',
  equity: 'report_acctEquity',
  income: 'report_acctIncome',
  expense: 'report_acctExpense',
};

/** Column labels for the table of item lines that a printout or an Excel file can include. */
export const detailColumnLabels: LabelTable = {
  date: 'report_col_date',
  number: 'report_col_expNo',
  party_name: 'report_col_party',
  category: 'report_col_category',
  item_name: 'report_col_itemName',
  note: 'report_col_note',
  hsn: 'report_col_hsn',
  qty: 'report_col_qty',
  unit_price: 'report_col_unitPrice',
  discount_pct: 'report_col_discountPct',
  discount: 'report_col_discount',
  tax_pct: 'report_col_taxPct',
  tax: 'report_col_tax',
  amount: 'report_col_amount',
  doc_type: 'report_col_type',
  invoice_no: 'report_col_invoiceTxnNo',
  item_code: 'report_col_itemCode',
  unit: 'report_col_unit',
  source_number: 'report_col_challanOrderNo',
};

export const CANCELLED_ENDING = '_cancelled';

const orderLabels: LabelTable = { sale_order: 'sales_tabOrders', purchase_order: 'purchase_tabOrders' };

export const reportDocTypeLabel = (kind: string): PlainMessageId =>
  Transfer.isKind(kind) ? transferRowLabel[kind] : (entryFor(orderLabels, kind) ?? docTypeLabel(kind));

export const reportDocTypeText = (kind: string, t: T): string =>
  kind.endsWith(CANCELLED_ENDING) ? partyTxnTypeLabel(kind, t) : t(reportDocTypeLabel(kind));
