export default {
  ret_addCreditNote: 'Add Credit Note',
  ret_addDebitNote: 'Add Debit Note',
  ret_billDate: 'Supplier bill date',
  ret_billNumber: 'Supplier bill number',
  ret_billIsStored:
    'This bill is saved in Kelvara. To return goods at the billed price, open the bill and choose “{action}”.',
  ret_chargesLater: 'The charges on the bill are refunded when all its items have been returned.',
  ret_chargesNow: 'Charges refunded with this return',
  ret_convertToReturn: 'Convert to Return',
  ret_deleteFirst: 'Goods on this bill were returned. To cancel or delete the bill, delete its returns first.',
  ret_emptyCreditNoteBody:
    "When a customer returns goods, add a credit note. Stock and the customer's balance update automatically.",
  ret_emptyCreditNoteTitle: 'No credit notes yet',
  ret_emptyDebitNoteBody:
    "When you return goods to a supplier, add a debit note. Stock and the supplier's balance update automatically.",
  ret_emptyDebitNoteTitle: 'No debit notes yet',
  ret_discountLeftOut: '“{label}” leaves out {amount} of discount.',
  ret_err_aboveBilled: 'This quantity is more than what can still be returned from the bill',
  ret_err_abovePrice:
    "This quantity can't all be returned at this price. Enter the quantity of each price on a separate line.",
  ret_err_aboveTotal: "The returns for a bill can't be more than the bill total. Reduce the amount of this return.",
  ret_err_billedBelow: "The bill can't be less than what was already returned. Change the return first.",
  ret_err_noCancel: 'A credit note or debit note cannot be cancelled. Delete it instead.',
  ret_err_notBilled:
    'This item, batch or serial number is not on the bill, or was already returned. Remove it from this return. If it is from another bill, return it from that bill.',
  ret_err_otherSerial:
    'A serial number is not on this bill or was already returned. Check the serial numbers. If it is from another bill, return it from that bill.',
  ret_err_pointsAboveTotal: 'These points are worth more than the credit note. Enter fewer points.',
  ret_err_pointsNotConverted:
    "This return can't give back loyalty points. To give them back, open the sale bill and choose “Convert to Return”.",
  ret_err_refGone: 'The bill for this return was cancelled or deleted',
  ret_err_refNumberTooLong: 'Original bill number can have at most 40 characters.',
  ret_err_refParty: 'The party must be the same as on the original bill',
  ret_err_returnedParty: 'Goods on this bill were returned. To change the party, delete the return first.',
  ret_err_termsStay:
    "Some goods on this bill were returned. You can't change the returned goods and charges, or the bill's discount and points.",
  ret_invoiceDate: 'Sale bill date',
  ret_invoiceNumber: 'Sale bill number',
  ret_leftOut:
    'Goods that were sold again since, or already came back, are not filled in here. If some of them are coming back now, add them.',
  ret_leftOutBought:
    'Goods that are no longer in stock are not filled in here. If you are returning some of them, add them.',
  ret_lineStays: 'Some of this item was returned, so you cannot change its price, discount or tax.',
  ret_loyaltyReturned: 'Loyalty points',
  ret_loyaltyReturnedHelp: 'Turn on if the customer used points on the sale bill',
  ret_loyaltyReturnedLine: '{points} points returned to the customer ({amount})',
  ret_loyaltyReturnedRow: 'Points worth {amount} returned to the customer',
  ret_notOnBill: 'Not on the bill, or already returned',
  ret_nothingLeft: 'Everything on this bill has already been returned.',
  ret_paidAmount: 'Refund paid',
  ret_placeOfBill: 'The state is taken from the original bill',
  ret_pointReverted: 'Points taken back from the customer',
  ret_refDateHelp: 'The date of the original bill.',
  ret_refNumberHelp: 'The number of the original bill.',
  ret_searchReturns: 'Search by number, party or amount',
  ret_showingCreditNotes: '{count, plural, =0 {No credit notes} one {# credit note} other {# credit notes}}',
  ret_showingDebitNotes: '{count, plural, =0 {No debit notes} one {# debit note} other {# debit notes}}',
  ret_title: 'Returns',
  ret_totalReceived: 'Refund received',
} as const;
