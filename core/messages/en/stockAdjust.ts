export default {
  stockAdjust_add: 'Add stock',
  stockAdjust_atPrice: 'Price per unit',
  stockAdjust_date: 'Date',
  stockAdjust_dateHelp: 'The day on which the stock changed.',
  stockAdjust_details: 'Reason',
  stockAdjust_qtyHelp: 'How much came in or went out.',
  stockAdjust_reduce: 'Reduce stock',
  stockAdjust_totalQty: 'Total quantity',
} as const;
