export default {
  editorTabs_newChallan: 'New challan {n}',
  editorTabs_newCreditNote: 'New credit note {n}',
  editorTabs_newDebitNote: 'New debit note {n}',
  editorTabs_newEstimate: 'New estimate {n}',
  editorTabs_newExpense: 'New expense {n}',
  editorTabs_newProforma: 'New proforma {n}',
  editorTabs_newPurchase: 'New purchase {n}',
  editorTabs_newPurchaseOrder: 'New purchase order {n}',
  editorTabs_newSale: 'New sale {n}',
  editorTabs_newSaleOrder: 'New sale order {n}',
} as const;
