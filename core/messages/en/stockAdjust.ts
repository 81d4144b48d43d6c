export default {
  stockAdjust_add: 'Add stock',
  stockAdjust_after: 'In stock afterwards: {qty}',
  stockAdjust_atPrice: 'Price per unit',
  stockAdjust_date: 'Date',
  stockAdjust_dateHelp: 'The day on which the stock changed.',
  stockAdjust_details: 'Reason',
  stockAdjust_old: 'Enter old stock as opening quantity',
  stockAdjust_qtyAdd: 'Quantity to add',
  stockAdjust_qtyHelp: 'How much came in or went out.',
  stockAdjust_qtyReduce: 'Quantity to remove',
  stockAdjust_reduce: 'Reduce stock',
} as const;
