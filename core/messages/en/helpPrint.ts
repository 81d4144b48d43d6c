export default {
  helpPrint_afterSave: 'What this device does after you save a bill.',
  helpPrint_defaultPrinter: 'The printer that the Print button uses.',
  helpPrint_itemColumns: 'Choose which columns to print, change their headings and set their order.',
  helpPrint_logo: 'Prints at the top of your bills.',
  helpPrint_signature: 'Prints at the bottom of your bills.',
  helpPrint_skipPreview: 'The bill prints as soon as you tap Print.',
} as const;
