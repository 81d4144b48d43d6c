export default {
  prefixType_challan: 'Delivery Challan',
  prefixType_creditNote: 'Credit Note',
  prefixType_estimate: 'Estimate',
  prefixType_paymentIn: 'Payment In',
  prefixType_proforma: 'Proforma Invoice',
  prefixType_purchaseOrder: 'Purchase Order',
  prefixType_sale: 'Sale',
  prefixType_saleOrder: 'Sale Order',
} as const;
