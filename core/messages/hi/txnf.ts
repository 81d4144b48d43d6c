export default {
  txnf_newest: 'नए पहले',
  txnf_noMatches: 'इन फ़िल्टर से कोई लेन-देन नहीं मिला',
  txnf_oldest: 'पुराने पहले',
};
