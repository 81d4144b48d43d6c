export default {
  helpPrint_afterSave: 'What this device does after you save a bill.',
  helpPrint_defaultPrinter: 'The printer that the Print button uses.',
  helpPrint_itemColumns: 'Choose which columns to print, change their headings and set their order.',
  helpPrint_logo: 'Your logo prints at the top of your bills.',
  helpPrint_signature: 'Your signature prints at the bottom of your bills.',
  helpPrint_skipPreview: 'Prints bills without showing a preview.',
} as const;
