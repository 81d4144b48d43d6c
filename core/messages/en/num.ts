export default {
  num_err_clockBehind: 'The date or time on this device is wrong. To save, correct it or connect to the internet.',
  num_err_deviceRemoved: 'This device was removed in Settings → Devices. Sign in again to make bills on it.',
  num_err_duplicate: 'This number is already used. Enter a different number.',
  num_err_handOut: 'Could not get a number for this entry. Save again.',
  num_err_noSeries: 'This device cannot make bills offline yet. Connect to the internet to save.',
  num_err_offlineOff:
    'Cannot get a number for this entry, and offline billing is turned off. Check your internet, then save.',
  num_err_offlineOffAllow:
    'Cannot get a number for this entry, and offline billing is turned off. Check your internet. If you have none, allow some hours without internet in Settings → Devices.',
  num_err_offlineOver:
    'This device last synced more than {hours, plural, one {# hour} other {# hours}} ago. Connect to the internet to save.',
  num_err_offlineOverAllow:
    'This device last synced more than {hours, plural, one {# hour} other {# hours}} ago. Connect to the internet to save. If you have none, allow more hours without internet in Settings → Devices.',
  num_err_typedInvalid: 'Enter only digits, at most 9, and no 0 at the start',
  num_gapBody: 'This leaves {from}–{to} unused. Continue?',
  num_gapBodyOne: 'This leaves {from} unused. Continue?',
  num_gapContinue: 'Continue',
  num_gapTitle: 'Skip numbers?',
  num_handover:
    'Another device may be billing offline. To avoid duplicate numbers, new numbers here have the letter {letter}, like {number}, until that device syncs. If that device is lost or no longer used, {maySet, select, true {remove it in Settings → Devices} other {ask the owner to remove it in Settings → Devices}}.',
  num_numberHelp: 'The next free number in the series. You can type any other number that is not used yet.',
  num_numberLabel: 'Number',
  num_numberOffline: "While you are offline, the app fills in the entry number. You can't type it.",
  num_numberOwn:
    "You can't type your own number now, because another device may be billing offline. Until that device syncs, the app fills in the number. If that device is lost or no longer used, remove it in Settings → Devices.",
  num_numberOwnAsk:
    "You can't type your own number now, because another device may be billing offline. Until that device syncs, the app fills in the number. If that device is lost or no longer used, ask the owner to remove it in Settings → Devices.",
  num_offlineLetter:
    'You are offline. This entry will be saved as {number}. The extra letter keeps two devices from using the same number. You can bill offline for {unit, select, days {{left, plural, one {# more day} other {# more days}}} hours {{left, plural, one {# more hour} other {# more hours}}} other {{left, plural, one {# more minute} other {# more minutes}}}}. The limit is set in Settings → Devices.',
  num_offlineSole:
    'You are offline. This entry will be saved as {number}. You can bill offline for {unit, select, days {{left, plural, one {# more day} other {# more days}}} hours {{left, plural, one {# more hour} other {# more hours}}} other {{left, plural, one {# more minute} other {# more minutes}}}}. The limit is set in Settings → Devices.',
  num_prefixHelp:
    'The part before the number, like INV- in INV-25. Prefixes are set in Settings → Transaction Prefixes.',
  num_prefixLabel: 'Prefix',
  num_renumbered: 'The new date is in the year {fy}. When you save, the number changes from {own} to {number}.',
} as const;
