export default {
  loyaltyKind_adjust: 'Adjusted by hand',
  loyaltyKind_earn: 'Earned on a bill',
  loyaltyKind_redeem: 'Used on a bill',
  loyaltyKind_return: 'Given back on a return',
  loyaltyKind_revert: 'Taken back on a return',
} as const;
