const paymentIn = {
  hubTab: 'sales_tabPayments',
  newPayment: 'pay_newReceipt',
  pay: 'sales_receivePayment',
  newShortcut: 'payment.new',
  saved: 'pay_saved',
  party: 'pay_party',
  partyHelp: 'pay_partyHelp',
  amount: 'pay_amountReceived',
  amountHelp: 'pay_amountHelp',
  open: 'pay_toReceive',
  credit: 'pay_theirCredit',
  listTotal: 'pay_receivedTotal',
  emptyTitle: 'pay_emptyTitle',
  emptyBody: 'pay_emptyBody',
  select: 'pay_select',
  discount: 'pay_discountAllowed',
  backToPayment: 'pay_backToReceipt',
  notFound: 'pay_notFound',
  cancel: 'pay_cancel',
  cancelled: 'pay_cancelled',
  delete: 'pay_delete',
  deleted: 'pay_deleted',
} as const;

const paymentOut = {
  hubTab: 'purchase_tabPayments',
  newPayment: 'pay_newPaymentOut',
  pay: 'purchase_makePayment',
  newShortcut: 'paymentOut.new',
  saved: 'pay_savedOut',
  party: 'payPrint_paidTo',
  partyHelp: 'pay_supplierHelp',
  amount: 'payPrint_amountPaid',
  amountHelp: 'pay_amountPaidHelp',
  open: 'pay_toPay',
  credit: 'pay_ourCredit',
  listTotal: 'pay_paidTotal',
  emptyTitle: 'pay_emptyTitleOut',
  emptyBody: 'pay_emptyBodyOut',
  select: 'pay_selectOut',
  discount: 'pay_discountReceived',
  backToPayment: 'pay_backToPaymentOut',
  notFound: 'pay_notFoundOut',
  cancel: 'pay_cancelOut',
  cancelled: 'pay_cancelledOut',
  delete: 'pay_deleteOut',
  deleted: 'pay_deletedOut',
} as const;

/**
 * The texts of screens that serve both payments received and payments made. All values are message ids, except the
 * shortcut.
 */
export const paymentLabels = (kind: string) => (kind === 'out' ? paymentOut : paymentIn);

export type PaymentLabels = ReturnType<typeof paymentLabels>;
