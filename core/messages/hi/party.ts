export default {
  party_toPay: 'TODO',
  party_toReceive: 'TODO',
};
