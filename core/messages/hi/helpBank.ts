export default {
  helpBank_accountNo: 'TODO',
  helpBank_asOfDate: 'TODO',
  helpBank_bankName: 'TODO',
  helpBank_holderName: 'TODO',
  helpBank_ifsc: 'TODO',
  helpBank_name: 'TODO',
  helpBank_openingBalance: 'TODO',
  helpBank_printDetails: 'TODO',
  helpBank_printUpiQr: 'TODO',
  helpBank_upiId: 'TODO',
};
