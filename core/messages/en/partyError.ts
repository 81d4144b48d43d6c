export default {
  partyError_credit_days_invalid: 'Credit days must be between 0 and 365',
  partyError_credit_limit_negative: 'Credit limit cannot be negative',
  partyError_email_invalid: 'Enter an email like ravi@example.in',
  partyError_gst_type_invalid: 'Choose a GST type',
  partyError_gstin_invalid: 'This GSTIN is not valid — check the 15 characters',
  partyError_gstin_not_allowed: 'Unregistered and overseas parties have no GSTIN — clear it or change the GST type',
  partyError_gstin_required: 'A registered party needs a GSTIN',
  partyError_gstin_state_mismatch: 'The state must match the first two digits of the GSTIN',
  partyError_kind_invalid: 'Choose customer, supplier or both',
  partyError_name_required: "Enter the party's name",
  partyError_name_too_long: 'Name is too long (100 characters at most)',
  partyError_notes_too_long: 'Notes are too long (1000 characters at most)',
  partyError_opening_negative:
    'Enter the amount without a minus sign. If the party is both customer and supplier, you can choose “To receive” or “To pay”.',
  partyError_opening_side_invalid: 'Choose To receive or To pay',
  partyError_opening_side_kind_mismatch:
    "A customer's opening balance is To receive, a supplier's is To pay — or make the party Both",
  partyError_phone_invalid: 'Enter a phone number with 7 to 15 digits',
  partyError_pincode_invalid: 'PIN code must be 6 digits',
  partyError_shipping_too_many: 'A party can have at most 5 shipping addresses',
  partyError_state_invalid: 'Choose a state from the list',
  partyError_state_not_allowed: 'An overseas party has no Indian state',
} as const;
