export default {
  docTitle_billOfSupply: 'Bill of Supply',
  docTitle_challan: 'Delivery Challan',
  docTitle_credit_note: 'Credit Note',
  docTitle_debit_note: 'Debit Note',
  docTitle_estimate: 'Estimate',
  docTitle_expense: 'Expense',
  docTitle_proforma: 'Proforma Invoice',
  docTitle_purchase: 'Purchase',
  docTitle_purchase_order: 'Purchase Order',
  docTitle_sale: 'Tax Invoice',
  docTitle_sale_order: 'Sale Order',
} as const;
