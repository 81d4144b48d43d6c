export default {
  loyaltyKind_adjust: 'हाथ से बदले गए',
  loyaltyKind_earn: 'बिल पर मिले',
  loyaltyKind_redeem: 'बिल पर इस्तेमाल हुए',
  loyaltyKind_return: 'माल वापसी पर ग्राहक को लौटाए गए',
  loyaltyKind_revert: 'माल वापसी पर ग्राहक से वापस लिए गए',
};
