export default {
  paymentTerms_days: 'TODO',
  paymentTerms_daysLabel: 'TODO',
  paymentTerms_dueDatesOff: 'TODO',
  paymentTerms_edit: 'TODO',
  paymentTerms_empty: 'TODO',
  paymentTerms_err_days: 'TODO',
  paymentTerms_name: 'TODO',
  paymentTerms_new: 'TODO',
  paymentTerms_reset: 'TODO',
};
