export default {
  cash_empty: 'No cash transactions yet.',
  cash_searchPlaceholder: 'Search transactions',
} as const;
