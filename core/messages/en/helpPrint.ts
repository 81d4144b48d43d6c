export default {
  helpPrint_afterSave: 'What this device does once a bill is saved.',
  helpPrint_defaultPrinter: 'The Print button uses this printer.',
  helpPrint_itemColumns: 'Switch columns on or off, give them your own headings and set their order.',
  helpPrint_logo: 'Prints at the top of your bills.',
  helpPrint_signature: 'Prints at the bottom of your bills.',
  helpPrint_skipPreview: "Print goes straight to the printer. You can still open the preview from the bill's menu.",
} as const;
