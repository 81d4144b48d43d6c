export default {
  num_err_clockBehind:
    'The clock of this device is behind. To save this bill, correct the clock or connect to the internet.',
  num_err_deviceRemoved: 'This device was removed in Settings → Devices. Sign in again to bill from it.',
  num_err_duplicate: 'This number is already used. Type another one.',
  num_err_handOut: 'Could not get a number for this bill',
  num_err_noSeries: 'This device has no numbers for billing offline yet. Connect to the internet to save this bill.',
  num_err_offlineOff:
    'Billing without internet is off. Connect to the internet to save this bill, or allow up to 720 hours offline in Settings → Devices.',
  num_err_offlineOver:
    'Without internet, bills can be saved for {hours, plural, one {# hour} other {# hours}} after the last sync, and that time is over. Connect to the internet to save this bill, or allow up to 720 hours in Settings → Devices.',
  num_err_typedInvalid: 'The number cannot start with 0',
  num_gapBody: 'This leaves {from}–{to} unused. Continue?',
  num_gapBodyOne: 'This leaves {from} unused. Continue?',
  num_gapContinue: 'Continue',
  num_gapTitle: 'Skip numbers?',
  num_handover:
    'Another device may be making bills without internet. Until it is online again, bills from here carry the letter {letter}, like {number}, so that no number comes twice.',
  num_numberHelp: 'The next free number. You can type another one that is not used yet.',
  num_numberLabel: 'Number',
  num_numberOffline: 'You are offline, so the app chooses the number.',
  num_numberOwn: 'The app chooses the number until the other device is online again.',
  num_offlineLetter:
    'You are offline. The number will be {number}: its letter keeps it apart from those of your other devices. Bills can be saved for another {unit, select, days {{left, plural, one {# day} other {# days}}} hours {{left, plural, one {# hour} other {# hours}}} other {{left, plural, one {# minute} other {# minutes}}}}. Settings → Devices can allow up to 720 hours.',
  num_offlineSole:
    'You are offline. The number will be {number}. Bills can be saved for another {unit, select, days {{left, plural, one {# day} other {# days}}} hours {{left, plural, one {# hour} other {# hours}}} other {{left, plural, one {# minute} other {# minutes}}}}. Settings → Devices can allow up to 720 hours.',
  num_prefixHelp: 'What stands before the number, like INV-. You can add more in Settings → Transaction Prefixes.',
  num_prefixLabel: 'Prefix',
  num_renumbered: 'The year {fy} already has a number {own}. Once saved, this one is {number}.',
} as const;
