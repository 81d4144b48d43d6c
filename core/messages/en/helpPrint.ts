export default {
  helpPrint_afterSave: 'TODO',
  helpPrint_defaultPrinter: 'TODO',
  helpPrint_itemColumns: 'TODO',
  helpPrint_logo: 'TODO',
  helpPrint_signature: 'TODO',
  helpPrint_skipPreview: 'TODO',
} as const;
