import type { DocType } from '@/domain/documents/documentTypes';

const sales = {
  title: 'sales',
  newDoc: 'sc_newSale',
  newShortcut: 'sale.new',
  search: 'sales_search',
  emptyTitle: 'sales_emptyTitle',
  emptyBody: 'sales_emptyBody',
  select: 'sales_select',
  party: 'sales_party',
  partyHelp: 'helpSale_party',
  place: 'sales_placeOfSupply',
  placeHelp: 'helpSale_placeOfSupply',
  received: 'sales_received',
  receivedAll: 'sales_receivedAll',
  totalReceived: 'sales_totalReceived',
  receivedHelp: 'sales_receivedHelp',
  onBill: 'sales_receivedOnBill',
  payments: 'sales_paymentsReceived',
  discount: 'pay_discountAllowed',
  noPayments: 'sales_noPaymentsYet',
  paidCash: 'sales_paidCash',
  pay: 'sales_receivePayment',
  payShortcut: 'payment.new',
  over: 'sales_overReceived',
  formSettingsSection: 'sale',
  showing: 'sales_showing',
} as const;

const purchases = {
  title: 'purchases',
  newDoc: 'sc_newPurchase',
  newShortcut: 'purchase.new',
  search: 'purchase_search',
  emptyTitle: 'purchase_emptyTitle',
  emptyBody: 'purchase_emptyBody',
  select: 'purchase_select',
  party: 'purchase_supplier',
  partyHelp: 'purchase_supplierHelp',
  place: 'purchase_stateOfSupply',
  placeHelp: 'purchase_stateOfSupplyHelp',
  received: 'pay_paidTotal',
  receivedAll: 'purchase_paidAll',
  totalReceived: 'purchase_totalPaid',
  receivedHelp: 'purchase_paidHelp',
  onBill: 'purchase_paidOnBill',
  payments: 'purchase_paymentsMade',
  discount: 'pay_discountReceived',
  noPayments: 'purchase_noPaymentsYet',
  paidCash: 'purchase_paidCashSave',
  pay: 'purchase_makePayment',
  payShortcut: 'paymentOut.new',
  over: 'purchase_overPaid',
  formSettingsSection: 'purchase',
  showing: 'sales_showing',
} as const;

/** The labels that a type of document has instead of those of its family. */
const ownWords = {
  estimate: {
    title: 'sales_tabEstimates',
    newDoc: 'sc_newEstimate',
    newShortcut: 'estimate.new',
    showing: 'src_showingEstimates',
    search: 'src_searchEstimates',
    emptyTitle: 'src_emptyEstimateTitle',
    emptyBody: 'src_emptyEstimateBody',
  },
  proforma: {
    title: 'sales_tabProforma',
    newDoc: 'sc_newProforma',
    newShortcut: 'proforma.new',
    showing: 'src_showingProformas',
    search: 'src_searchEstimates',
    emptyTitle: 'src_emptyProformaTitle',
    emptyBody: 'src_emptyEstimateBody',
  },
  sale_order: {
    title: 'sales_tabOrders',
    newDoc: 'sc_newSaleOrder',
    newShortcut: 'saleOrder.new',
    showing: 'src_showingOrders',
    search: 'src_searchOrders',
    emptyTitle: 'src_emptyOrderTitle',
    emptyBody: 'src_emptyOrderBody',
  },
  challan: {
    title: 'sales_tabChallans',
    newDoc: 'sc_newChallan',
    newShortcut: 'challan.new',
    showing: 'src_showingChallans',
    search: 'src_searchChallans',
    emptyTitle: 'src_emptyChallanTitle',
    emptyBody: 'src_emptyChallanBody',
  },
  credit_note: {
    title: 'sales_tabReturns',
    newDoc: 'ret_addCreditNote',
    newShortcut: 'creditNote.new',
    showing: 'ret_showingCreditNotes',
    search: 'ret_searchReturns',
    emptyTitle: 'ret_emptyCreditNoteTitle',
    emptyBody: 'ret_emptyCreditNoteBody',
  },
  debit_note: {
    title: 'purchase_tabReturns',
    newDoc: 'ret_addDebitNote',
    newShortcut: 'debitNote.new',
    showing: 'ret_showingDebitNotes',
    search: 'ret_searchReturns',
    emptyTitle: 'ret_emptyDebitNoteTitle',
    emptyBody: 'ret_emptyDebitNoteBody',
  },
  purchase_order: {
    title: 'purchase_tabOrders',
    newDoc: 'sc_newPurchaseOrder',
    newShortcut: 'purchaseOrder.new',
    showing: 'src_showingOrders',
    search: 'src_searchOrders',
    emptyTitle: 'src_emptyPurchaseOrderTitle',
    emptyBody: 'src_emptyPurchaseOrderBody',
  },
} as const satisfies Partial<Record<DocType, object>>;

/**
 * Labels for screens that serve both sales and purchases. All are message ids, except the shortcuts and
 * `formSettingsSection`.
 */
export const familyLabels = (family: string) => (family === 'purchases' ? purchases : sales);

const hasOwnWords = (docType: string): docType is keyof typeof ownWords => Object.hasOwn(ownWords, docType);

export function docTypeLabels(docType: string, family: string) {
  return hasOwnWords(docType) ? { ...familyLabels(family), ...ownWords[docType] } : familyLabels(family);
}
