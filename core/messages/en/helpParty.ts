export default {
  helpParty_active: 'Inactive parties disappear from pickers but keep their history and balance.',
  helpParty_adjustNote: 'Why the points changed — everyone sees this in Activity.',
  helpParty_billingAddress: 'Printed on bills. Show the detailed address to enter street, city and PIN separately.',
  helpParty_creditDays: 'Days after the bill date by which the party should pay.',
  helpParty_creditLimit: 'The most this party may owe you. Billing warns before a bill goes past it.',
  helpParty_email: 'For sending bills and statements by email.',
  helpParty_group: 'Put parties into groups such as Wholesale or Retail to filter the list and see totals.',
  helpParty_gstType: 'Regular and composition parties need a GSTIN; unregistered and overseas parties have none.',
  helpParty_gstin: 'The 15-character GST number. The state is filled from its first two digits.',
  helpParty_kind: 'Customer — you sell to them. Supplier — you buy from them. Both — you do both.',
  helpParty_name: 'The name printed on bills and shown in lists.',
  helpParty_notes: 'Anything worth remembering about this party. Only your team sees it.',
  helpParty_openingBalance:
    'What this party owed you, or you owed them, on the day you started with the app. If you owe a customer, or a supplier owes you, first set “Customer or supplier” to “Both”.',
  helpParty_phone: 'Used to find the party quickly and, later, for payment reminders.',
  helpParty_state: 'Decides CGST + SGST (your state) or IGST (another state) on bills.',
} as const;
