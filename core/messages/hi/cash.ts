export default {
  cash_empty: 'TODO',
  cash_searchPlaceholder: 'TODO',
};
