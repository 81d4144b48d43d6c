export default {
  stockAdjust_add: 'Add stock',
  stockAdjust_after: 'In stock afterwards: {qty}',
  stockAdjust_atPrice: 'Price per unit',
  stockAdjust_countLess: 'If {counted} is all there is, reduce the stock by {change} instead.',
  stockAdjust_countMore: 'If {counted} is all there is, add only {change}.',
  stockAdjust_date: 'Date',
  stockAdjust_dateHelp: 'The day on which the stock changed.',
  stockAdjust_details: 'Reason',
  stockAdjust_old:
    'What you had before your first bill goes into the opening quantity. Added here, it would count as profit.',
  stockAdjust_qtyAdd: 'Quantity to add',
  stockAdjust_qtyHelp: 'How much came in or went out.',
  stockAdjust_qtyReduce: 'Quantity to remove',
  stockAdjust_reduce: 'Reduce stock',
  stockAdjust_toOpening: 'Change opening quantity',
} as const;
