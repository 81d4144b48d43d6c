export default {
  txnf_newest: 'Newest first',
  txnf_noMatches: 'No transactions match these filters',
  txnf_oldest: 'Oldest first',
} as const;
