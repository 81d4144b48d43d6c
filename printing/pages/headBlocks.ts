import { esc } from '../html/esc';
import { joined, markup, textLines } from '../html/markup';
import type { PrintFact } from '../model/documentFacts';
import type { PrintLabels } from '../model/printLabels';
import type { PrintCompany, PrintModel, PrintParty } from '../model/printModel';
import { captioned, type PrintPair, pairText, present } from '../model/printPair';

const { b, div, img, span } = markup;

/** Starts a new page for each copy, with the copy's label at the top, e.g. "ORIGINAL FOR RECIPIENT". */
export function pages({ copyLabels, doc, labels }: PrintModel, body: (label: string | null) => string): string {
  const stamp = cancelledStamp(doc, labels);
  return (copyLabels.length > 0 ? copyLabels : [null])
    .map((label) => div(textLines([label], 'copy') + stamp + body(label), 'page'))
    .join('');
}

export const cancelledStamp = (
  doc: { readonly cancelled: string | null },
  labels: { readonly cancelled: string },
): string => (doc.cancelled === null ? '' : div(esc(labels.cancelled), 'cancelled'));

/** The logo, and beside it the name, the address and the lines that the theme adds (`more`). */
export const companyBlock = ({ logo, name, address }: PrintCompany, more: string): string =>
  div(joined(logo && img(logo, 'logo'), div(div(esc(name), 'name') + textLines(address) + more)), 'co');

export function factsBlock(facts: readonly PrintFact[], caption: (label: string) => string): string {
  const rows = facts.map(
    ({ label, value, bold }) => value && div(caption(label) + span(bold ? b(esc(value)) : esc(value))),
  );
  return div(rows.join(''), 'meta');
}

export const mutedCaption = (label: string): string => span(esc(label), 'muted');

export function partyLines(
  party: PrintParty,
  labels: Pick<PrintLabels, 'phone' | 'email' | 'gstin' | 'state'>,
): string {
  const facts = (['phone', 'email', 'gstin', 'state'] as const).map((key) => captioned(labels[key], party[key]));
  const fields = (party.fields ?? []).map(pairText);
  return textLines([party.name], 'bold') + textLines([...fields, ...party.address, ...facts]);
}

export const kv = (pairs: readonly PrintPair[]): string =>
  pairs.map(({ label, value }) => div(`${mutedCaption(`${label}:`)} ${esc(value)}`)).join('');

export function partiesBlock({ billTo, shipTo, transport, labels }: PrintModel): string {
  const columns = present([
    div(esc(labels.billTo), 'h') + (billTo ? partyLines(billTo, labels) : div(esc(labels.cashSale))),
    shipTo && div(esc(labels.shipTo), 'h') + partyLines(shipTo, labels),
    kv(transport),
  ]);
  return div(columns.map((column) => div(column)).join(''), 'parties');
}
