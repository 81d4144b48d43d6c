export default {
  sac_col_invoiceType: 'Invoice Type',
  sac_col_sac: 'SAC',
} as const;
