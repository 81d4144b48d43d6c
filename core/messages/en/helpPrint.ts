export default {
  helpPrint_afterSave: 'What the app should do after you save a bill.',
  helpPrint_defaultPrinter: 'The printer you normally use for bills.',
  helpPrint_itemColumns: 'Choose which columns to print, change their headings and set their order.',
  helpPrint_logo: 'Your logo, to print at the top of bills.',
  helpPrint_signature: 'Your signature, to print on A4, A5 and Letter bills.',
  helpPrint_skipPreview: '“Print” prints at once. “Preview” and “Share” still show the page first.',
} as const;
