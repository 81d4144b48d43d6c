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
  ret_err_aboveBilled: 'This quantity is more than what can still be returned from the bill',
  ret_err_abovePrice:
    'Only part of this quantity was billed at this price. Reduce the quantity, and add the item again for the rest.',
  ret_err_aboveTotal:
    "The returns for a bill can't be more than the bill total. Check the prices, charges and discount.",
  ret_err_billedBelow: "The quantity can't be less than what was already returned. Change the return first.",
  ret_err_noCancel: 'A credit note or debit note cannot be cancelled. Delete it instead.',
  ret_err_notBilled:
    'This item or its serial number is not on the bill. Make a separate return for it, without a bill.',
  ret_err_otherSerial:
    "The piece with this serial number can't be returned from this bill. Return it from the bill it is on, or make a return without a bill.",
  ret_err_pointsAboveTotal: 'These points are worth more than the credit note. Enter fewer points.',
  ret_err_pointsNotConverted:
    'To return loyalty points to the customer, make the return from the sale bill. Open the bill and choose “Convert to Return”.',
  ret_err_refGone: 'The bill for this return was cancelled or deleted',
  ret_err_refNumberTooLong: 'Bill number can have at most 40 characters.',
  ret_err_refParty: "You can't change the party on a return made from a bill",
  ret_err_returnedParty: 'Goods on this bill were returned. To change the party, delete the return first.',
  ret_err_termsStay:
    "Some goods on this bill were returned. You can't change their price, tax or serial numbers, or the bill's discount, charges and points.",
  ret_invoiceDate: 'Sale bill date',
  ret_invoiceNumber: 'Sale bill number',
  ret_leftOut: "Items that can't be returned any more were left out. Add the items being returned now.",
  ret_lineStays: 'Some of this item was returned, so you cannot change its price, discount or tax.',
  ret_loyaltyReturned: 'Loyalty points',
  ret_loyaltyReturnedHelp: 'Return the points that the customer used on the sale bill',
  ret_loyaltyReturnedLine: '{points} points returned to the customer ({amount})',
  ret_loyaltyReturnedRow: 'Points worth {amount} returned to the customer',
  ret_notOnBill: 'This item is not on the bill',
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
