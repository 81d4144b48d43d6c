export default {
  txnf_newest: 'TODO',
  txnf_noMatches: 'TODO',
  txnf_oldest: 'TODO',
};
