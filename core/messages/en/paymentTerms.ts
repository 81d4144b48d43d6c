export default {
  paymentTerms_days: '{days, plural, =0 {Due on receipt} one {# day} other {# days}}',
  paymentTerms_daysLabel: 'Credit days',
  paymentTerms_dueDatesOff: 'Due dates are turned off in Settings → Sale invoice.',
  paymentTerms_edit: 'Edit payment terms',
  paymentTerms_empty: 'No payment terms yet',
  paymentTerms_err_days: 'Days must be a whole number up to 3650',
  paymentTerms_name: 'Name',
  paymentTerms_namePlaceholder: 'Net 30',
  paymentTerms_new: 'New payment terms',
  paymentTerms_reset: 'Replace all with standard terms',
} as const;
