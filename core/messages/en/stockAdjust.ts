export default {
  stockAdjust_add: 'TODO',
  stockAdjust_atPrice: 'TODO',
  stockAdjust_date: 'TODO',
  stockAdjust_dateHelp: 'TODO',
  stockAdjust_details: 'TODO',
  stockAdjust_qtyHelp: 'TODO',
  stockAdjust_reduce: 'TODO',
  stockAdjust_totalQty: 'TODO',
} as const;
