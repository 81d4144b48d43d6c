export default {
  sac_col_invoiceType: 'TODO',
  sac_col_sac: 'TODO',
} as const;
