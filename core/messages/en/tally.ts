export default {
  tally_downloaded: 'Two files saved. In TallyPrime: Import → Masters (file 1), then Import → Transactions (file 2).',
  tally_exception:
    "Tally could not take the bill (an exception). Its reason is in the tally.imp file in TallyPrime's folder. Tally replied: {reply}",
  tally_failed: 'Could not send to Tally. {error}',
  tally_notSetUp: "Set Tally's address in Settings → Tally first.",
  tally_off: 'Turn on Use Tally in Settings → Tally first.',
  tally_rejected: 'Tally did not take it: {error}',
  tally_sent: "Sent to Tally — the voucher is in Tally's Day Book.",
  tally_test: 'Test connection',
  tally_testCompanyMissing:
    'Connected, but “{company}” is not open in Tally. Open there: {open}. Fix the name, or leave Tally company empty.',
  tally_testCompanyOk: 'Connected — “{company}” is open in Tally.',
  tally_testHelp: 'Checks the connection to TallyPrime.',
  tally_testOk: 'Connected — Tally says: {reply}',
  tally_testOkCompanies: 'Connected. Open in Tally: {open}',
  tally_testUnreachable:
    'Tally is not reachable at {url} — is TallyPrime open, its port on and the firewall open? ({error})',
  tally_unreachable: 'Tally is not reachable at {url}. Is TallyPrime open with the company loaded and its port on?',
  tally_updated: 'Updated in Tally.',
} as const;
