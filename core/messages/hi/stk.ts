export default {
  stk_lowStockAsk: 'TODO',
  stk_lowStockBody: 'TODO',
  stk_lowStockDontShow: 'TODO',
  stk_lowStockNo: 'TODO',
  stk_lowStockTitle: 'TODO',
  stk_lowStockYes: 'TODO',
};
