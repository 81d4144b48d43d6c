export default {
  paymentTerms_days: 'TODO',
  paymentTerms_daysLabel: 'TODO',
  paymentTerms_dueDatesOff: 'TODO',
  paymentTerms_edit: 'TODO',
  paymentTerms_empty: 'TODO',
  paymentTerms_err_days: 'Days must be a whole number up to 3650',
  paymentTerms_name: 'TODO',
  paymentTerms_new: 'TODO',
  paymentTerms_reset: 'TODO',
} as const;
