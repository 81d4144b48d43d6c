export default {
  loyaltyKind_adjust: 'TODO',
  loyaltyKind_earn: 'TODO',
  loyaltyKind_redeem: 'TODO',
  loyaltyKind_return: 'TODO',
  loyaltyKind_revert: 'TODO',
};
