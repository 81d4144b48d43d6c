export default {
  stk_lowStockAsk: 'Do you still want to save this bill?',
  stk_lowStockBody: 'After this bill, these items will be below their minimum stock:',
  stk_lowStockDontShow: "Don't warn anyone about low stock",
  stk_lowStockDontShowMe: "Don't warn me again until the app is closed",
  stk_lowStockNo: 'No, go back',
  stk_lowStockTitle: 'Low stock',
  stk_lowStockYes: 'Yes, save',
} as const;
