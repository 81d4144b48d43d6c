export default {
  party_toPay: 'to pay',
  party_toReceive: 'to receive',
} as const;
