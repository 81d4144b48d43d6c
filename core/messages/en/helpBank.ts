export default {
  helpBank_accountNo: '9 to 18 letters or digits. Needed to print bank details or the UPI QR on bills.',
  helpBank_asOfDate: 'The date the opening balance is counted from.',
  helpBank_bankName: 'Printed in the bank details box on bills when filled.',
  helpBank_holderName: "Printed on bills as Account holder's name.",
  helpBank_ifsc: '11 characters: 4 letters, 0, then 6 letters or digits.',
  helpBank_name: 'The name you see in lists and when you enter a payment, e.g. “Shop current account”.',
  helpBank_openingBalance: 'Money in this account on the As of Date. Type a minus amount for an overdraft.',
  helpBank_printDetails:
    "Bills print this account's number, IFSC and holder name, on the firms picked in Select Firms. One account per firm.",
  helpBank_printDetailsOneFirm:
    "Bills print this account's number, IFSC and holder name. Only one account can be printed.",
  helpBank_printUpiQr:
    "Bills of the firms picked in Select Firms print a QR code with this account's UPI ID and the balance due. One account per firm.",
  helpBank_printUpiQrOneFirm:
    "Bills print a QR code with this account's UPI ID and the balance due. Only one account can be printed.",
  helpBank_upiId: 'Your UPI ID (VPA). The QR code on a bill asks for its balance due, to be paid to this ID.',
} as const;
