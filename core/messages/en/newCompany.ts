export default {
  newCompany_gstinHelp: '15-character GST number. Typing it fills the state for you.',
  newCompany_nameHelp: 'Your legal or trade name, as printed on bills.',
  newCompany_regHelp: "Composition dealers can't charge GST on bills.",
  newCompany_stateCheck: 'Is your shop there? If not, choose its state.',
  newCompany_stateHelp: 'Where your business is registered. Decides CGST+SGST vs IGST.',
  newCompany_subtitle: 'Needs internet now. Later you can go on for a while without it.',
} as const;
