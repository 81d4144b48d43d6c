export default {
  party_toPay: 'देना है',
  party_toReceive: 'लेना है',
};
