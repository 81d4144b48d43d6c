export default {
  newCompany_gstinHelp: '15-character GST number. Typing it fills the state for you.',
  newCompany_nameHelp: 'Your legal or trade name, as printed on bills.',
  newCompany_regHelp: "Composition dealers can't charge GST on bills.",
  newCompany_stateCheck: 'Check that your shop is in this state.',
  newCompany_stateHelp: 'Where your business is registered. Decides CGST+SGST vs IGST.',
  newCompany_subtitle: 'You need internet for this step. After that, you can bill without internet for some time.',
} as const;
