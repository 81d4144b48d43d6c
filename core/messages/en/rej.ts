export default {
  rej_allClear: 'All clear',
  rej_allClearBody: "You don't need to correct any bill or stock change.",
  rej_arrived: 'Not saved: {title}',
  rej_arrivedMany: '{count} of your entries or changes were not saved',
  rej_away:
    '{count, plural, one {# entry} other {# entries}} saved by {name} on this device {count, plural, one {has} other {have}} not synced. Only {name} can sync {count, plural, one {it} other {them}}, by signing in here again.',
  rej_count: '{count, plural, one {# needs attention} other {# need attention}}',
  rej_discardBody: 'It leaves this inbox for good. Nothing was posted to your books, so no totals change.',
  rej_discardMoved:
    "This entry is not in your books. If goods or money changed hands, don't discard it: tap “Recreate as draft” and save it again.",
  rej_discardMovedAsk:
    'This entry is not in your books. If goods or money changed hands, first ask the owner to enter it again.',
  rej_discardTitle: 'Discard {doc}?',
  rej_dismiss: 'Dismiss',
  rej_draftsNote: 'Drafts will open from Sales once billing screens arrive.',
  rej_editOf: 'Edit of {type}',
  rej_fix_already_returned:
    'This change was not saved, because another device changed the bill or entered a return of its goods. Check the bill and the return. If you still need the change, make it again.',
  rej_fix_bill_marked_paid:
    'The payment is saved, but its bill was marked as paid on another device. If the money was paid only once, it counts twice now. Open the payment and reduce its amount by the money for this bill, which is now under “Not linked to a bill”. If nothing would be left, delete the payment instead. You can also ask the owner to do this. If the money was paid twice, keep the payment as an advance.',
  rej_fix_bill_not_linked:
    "Your new bill or return is saved, so don't enter it again. It is not linked to the advance or other bill, because that was already used, changed or cancelled. Open your bill or return and check how much is still due.",
  rej_fix_billedTwice:
    'Two devices made a bill from the same document, like an order or challan, so this bill was cancelled. If you need both bills, duplicate this one.',
  rej_fix_changed_elsewhere:
    'This entry was not saved, because of something saved on another device, like a changed order or bill, or the same serial number. Check that first. If you still need this entry, add it again.',
  rej_fix_cheque_closed: 'The change was undone on this device. Re-open the cheque first, then try again.',
  rej_fix_code_taken:
    'Both items are saved. Give one of them a new code. Until then, you must choose the item each time you scan the code.',
  rej_fix_convertedEdit:
    'Another device already made a bill or order from this document, so your change was not saved. Make the change on the new bill or order.',
  rej_fix_device_removed:
    'This device was removed in Settings → Devices, so its bills since the last sync are not accepted. Sign in again to bill from it with a new series.',
  rej_fix_duplicate_number: 'Recreate it as a draft — it gets the next free number when you finalise.',
  rej_fix_edit: 'This change to the bill was not saved. Open the bill and make the change again.',
  rej_fix_editElsewhere:
    'This change was not saved, because of something saved on another device, like another change to the same entry. Check the entry first. If you still need your change, make it again.',
  rej_fix_firm_mismatch:
    'Can not change firm when transaction is linked. The change was undone on this device — unlink it first, or keep its firm.',
  rej_fix_needs_refused:
    'This entry was not saved, because a party, item or other record it needs was not saved. Add that record again first. Then tap “Recreate as draft” here.',
  rej_fix_notAllowed: 'This entry or change was not saved. Ask the owner to make it, or to give you access.',
  rej_fix_number_not_issued:
    "The server did not give this number to this device, or it is not the next of this device's series. The bill was undone on this device — make it again; it gets the right number.",
  rej_fix_other: 'This change was undone on this device. Check the reason above before you make it again.',
  rej_fix_over_allocated: 'The links were undone on this device. Open the payment-in and link the bills again.',
  rej_fix_over_linked:
    'The bills were not linked, because the advance was used or a bill was paid on another device. Open the bill and check how much is still due.',
  rej_fix_party_opening:
    'The opening balance was not saved. Check the reason above, then open the party and enter the balance again.',
  rej_fix_payment:
    'The payment-in was undone on this device and its bills read unpaid again. Enter it again if the money was received.',
  rej_fix_paymentEdit: 'This change to the payment-in was not saved. Open the payment and make the change again.',
  rej_fix_paymentOut:
    'The payment-out was undone on this device and its bills read unpaid again. Enter it again if the money was paid.',
  rej_fix_paymentOutEdit: 'This change to the payment-out was not saved. Open the payment and make the change again.',
  rej_fix_payment_not_linked:
    "The payment is saved, so don't enter it again. Only its link is missing, because the bill was cancelled, changed or not saved. To use the payment for another bill, open that bill and tap “Use Advance”. If the payment includes a discount that no longer applies, edit the payment and set the discount to 0, or ask the owner to edit it.",
  rej_fix_period_locked: 'Recreate it as a draft and pick a date in an open period.',
  rej_fix_permission_denied: 'Ask the owner for access, or discard it.',
  rej_fix_posting_mismatch: 'Update the app first, then recreate it as a draft.',
  rej_fix_returned_apart:
    'Two devices changed this bill or returned goods from it. Both changes are saved. Compare each return with the bill: prices, discount, points, free goods and charges. Correct any mistake.',
  rej_fix_serial_sold:
    'Both entries are saved. Check which piece really went out, and correct the serial number on the wrong entry.',
  rej_fix_series_mismatch: 'Recreate it as a draft — it gets a fresh number when you finalise.',
  rej_fix_settledElsewhere:
    'The payment was not linked to the bill, because less is due on that bill now. Open the payment and check its amount and bills.',
  rej_fix_source_converted:
    "Another device already made a bill or order from the same document, like an estimate or challan. If you don't need a second one, discard this entry.",
  rej_fix_stock:
    'The stock change was undone on this device, so your stock matches the books. Check the item and enter it again if it is still needed.',
  rej_fix_stock_short: "The transfer was undone on this device. Check the godown's stock and transfer again.",
  rej_fix_transfer: 'The transfer was undone on this device. Enter it again if the money moved.',
  rej_fix_transferEdit:
    'This change to the transfer was not saved. Open the transfer from the bank account and make the change again.',
  rej_fix_validation_failed: 'Recreate it as a draft and check the details.',
  rej_gone: 'Sent back by the server',
  rej_goneBody: 'This entry was not added to your books. Tap “See why” to find out more.',
  rej_noNumber: 'No number',
  rej_reasonToCome: 'You will see the reason after the next sync',
  rej_recreated: 'Saved as a draft. It gets a new number when you finalise.',
  rej_seeWhy: 'See why',
  rej_sentBack: 'Sent back {when}',
  rej_serverNote: 'Server note',
  rej_subtitle: 'Bills and stock changes the server sent back. Nothing was posted to your books.',
} as const;
