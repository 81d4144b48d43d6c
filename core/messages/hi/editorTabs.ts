export default {
  editorTabs_newChallan: 'TODO',
  editorTabs_newCreditNote: 'TODO',
  editorTabs_newDebitNote: 'TODO',
  editorTabs_newEstimate: 'TODO',
  editorTabs_newExpense: 'TODO',
  editorTabs_newProforma: 'TODO',
  editorTabs_newPurchase: 'TODO',
  editorTabs_newPurchaseOrder: 'TODO',
  editorTabs_newSale: 'TODO',
  editorTabs_newSaleOrder: 'TODO',
};
