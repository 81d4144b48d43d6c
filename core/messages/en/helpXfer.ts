export default {
  helpXfer_accountName: 'The bank whose balance you correct.',
  helpXfer_adjustCash:
    'Add Cash when the drawer holds more than the app shows, Reduce Cash when it holds less. Posts to Capital → Adjustments, never to profit.',
  helpXfer_amount: 'How much moved, in rupees.',
  helpXfer_date: 'The day the money moved. Entries before the lock date cannot be added.',
  helpXfer_description: 'A note for yourself, e.g. "Shop takings". Shown as the Name in the bank\'s list.',
  helpXfer_from: 'The account the money leaves. Cash means the cash in your shop.',
  helpXfer_to: 'The account the money reaches.',
  helpXfer_type:
    'Increase when the bank holds more than the app shows, Reduce when it holds less. Posts to Capital → Adjustments, never to profit.',
} as const;
