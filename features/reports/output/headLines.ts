/*
 * Lists the label and value pairs for the head of a printed party statement, translating each
 * label only after the blank values are gone.
 */
import type { PlainMessageId } from '@/core/messages/useT';
import type { PrintPair } from '@/printing/model/printPair';
import { addressLine } from '../../parties/partyContact';
import { dateText } from '../model/reportPeriods';
import type { OutputJob } from './outputJob';

/** The party's details at the top of a party statement. Other reports have none. */
export function headLines({ def, party, range, lazy, t }: OutputJob): PrintPair[] {
  if (def.id !== 'party_statement' || !party) return [];
  // The text is built in either case, but a lazy job puts an empty value in its place.
  const duration = t('report_head_durationValue', { from: dateText(range.from), to: dateText(range.to) });
  const lines: [PlainMessageId, string][] = [
    ['report_head_partyName', party.name],
    ['report_head_partyContact', party.phone],
    ['report_head_partyEmail', party.email],
    ['report_head_partyAddress', addressLine(party.billingAddress)],
    ['report_head_partyGstin', party.gstin ?? ''],
    ['report_head_duration', lazy ? '' : duration],
  ];
  // A blank value goes together with its label, so a missing GSTIN leaves no empty line.
  return lines.filter(([, value]) => value.trim()).map(([label, value]) => ({ label: t(label), value }));
}
