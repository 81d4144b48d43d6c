/*
 * Brings one sale into Tally over HTTP. It asks for the existing names of each master type the
 * sale needs, imports the missing masters together, and then imports the voucher that relies on
 * them. Nothing is remembered between calls, so each push asks Tally again.
 */
import { Problem } from '../http/problem';
import { callTally } from './callTally';
import { type Master, mastersOf } from './masters';
import { type ImportOutcome, importOutcome } from './replies';
import { importRequest, listRequest, tallyKey } from './requests';
import type { TallySale } from './storedSale';
import type { TallySettings } from './tallySettings';
import { voucherOf } from './voucher';

export const mastersFile = (masters: readonly Master[], { company }: TallySettings): string =>
  importRequest(
    'All Masters',
    company,
    masters.map(({ record }) => record),
  );

export const voucherFile = (sale: TallySale, settings: TallySettings): string =>
  importRequest('Vouchers', settings.company, [voucherOf(sale, settings)]);

const unreachable = () => new Problem(502, 'TALLY_UNREACHABLE', 'Tally gave no answer.');

/**
 * An outcome that reports errors is returned, not thrown, so the voucher is still sent after
 * masters that failed.
 */
async function imported(url: URL, file: string): Promise<ImportOutcome> {
  const outcome = (await callTally(url, file))?.outcome;
  if (!outcome) throw unreachable();
  return outcome;
}

/**
 * Creates the masters that Tally lacks, then the voucher. Existing masters are not sent, since that could overwrite
 * them.
 */
export async function pushSale(url: URL, sale: TallySale, settings: TallySettings) {
  const masters = mastersOf(sale, settings.withItems);
  const missing: Master[] = [];
  // A sale without items needs only ledgers, so it takes one list request.
  for (const type of new Set(masters.map((master) => master.type))) {
    const reply = await callTally(url, listRequest(type, settings.company));
    // If Tally refuses to list its masters, nothing is sent: all of them would seem to be missing.
    if (reply?.lineErrors.length)
      return { masters: importOutcome({ errors: 1 }, reply.lineErrors), voucher: importOutcome() };
    // An empty list passes, but a reply without a list must not count as one, or existing masters
    // would be sent.
    if (!reply?.names) throw unreachable();
    const known = new Set(reply.names.map(tallyKey));
    missing.push(...masters.filter((master) => master.type === type && !known.has(tallyKey(master.name))));
  }
  // The order of these properties matters: the first `await` ends before the voucher is sent. If
  // the voucher then throws, the created masters stay in Tally.
  return {
    masters: missing.length > 0 ? await imported(url, mastersFile(missing, settings)) : importOutcome(),
    voucher: await imported(url, voucherFile(sale, settings)),
  };
}
