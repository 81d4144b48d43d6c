export default {
  sac_col_invoiceType: 'बिल का टाइप',
  sac_col_sac: 'SAC',
};
