import { esc } from '../html/esc';
import { joined, markup, textLines } from '../html/markup';
import type { PrintModel, PrintSignature } from '../model/printModel';
import { captioned, present } from '../model/printPair';
import { totalsRows } from '../model/totalsRows';
import { kv } from './headBlocks';

const { b, div, img, span } = markup;

export function totalsBox(model: PrintModel): string {
  const rows = totalsRows(model).map(({ label, value, bold, cls }) =>
    div(span(esc(label)) + span(esc(value), bold ? 'num bold' : 'num'), cls),
  );
  return div(rows.join(''), 'totals');
}

export const productBlocks = (model: PrintModel): string =>
  model.productBlocks
    .map(({ title, rows }) => div(textLines([title], 'bold') + kv(rows), '', 'margin-top:2mm'))
    .join('');

export const termsBlock = ({ footer, labels }: PrintModel, className: string): string =>
  footer.terms ? div(esc(labels.terms), 'bold') + div(esc(footer.terms), className) : '';

export function bankBlock({ footer: { bank }, labels }: PrintModel, qr: string | null): string {
  if (!bank && !qr) return '';
  const lines = textLines([
    captioned(labels.bankName, bank?.bankName),
    captioned(labels.accountNo, bank?.accountNo),
    captioned(labels.ifsc, bank?.ifsc),
    captioned(labels.accountHolder, bank?.holderName),
  ]);
  const code = qr && div(qr + div(esc(labels.scanToPay), 'small muted'), 'qr');
  return div(div(esc(labels.bankDetails), 'bold') + div(joined(code, div(lines)), 'row'), 'bank');
}

export function receivedDelivered({ footer, labels }: PrintModel): string {
  const blank = (caption: string, length: number) => captioned(caption, '_'.repeat(length));
  const lines = textLines([blank(labels.nameLabel, 20), blank(labels.date, 12), blank(labels.signature, 20)]);
  return present([footer.receivedBy && labels.receivedBy, footer.deliveredBy && labels.deliveredBy])
    .map((heading) => div(div(esc(heading), 'bold') + lines, 'rd'))
    .join('');
}

export function signatureBlock(
  signature: PrintSignature | null,
  {
    company,
    labels,
  }: { readonly company: { readonly name: string }; readonly labels: { readonly forCompany: string } },
): string {
  if (!signature) return '';
  const signatureArea = signature.image ? img(signature.image, 'signature-img') : div('', '', 'height:14mm');
  return div(
    div(esc(`${labels.forCompany} ${company.name}`), 'small') + signatureArea + div(esc(signature.text)),
    'sig',
  );
}

/** The slip at the foot that the receiver signs and sends back. */
export function acknowledgement({ footer, company, doc, totals, billTo, labels }: PrintModel): string {
  if (!footer.acknowledgement) return '';
  const seller = joined(
    textLines([company.name], 'bold'),
    doc.number && div(`${esc(labels.invoiceNo)}: ${b(esc(doc.number))}`),
    textLines([captioned(labels.date, doc.date)]),
    !totals.hidden && div(`${esc(labels.total)}: ${b(esc(totals.grandTotal))}`),
  );
  const party = billTo ? textLines([billTo.name], 'bold') + textLines(billTo.address) : esc(labels.cashSale);
  const columns = div(seller) + div(party) + div(div(esc(labels.receiverSeal), 'muted'));
  return div(div(`✂ ${esc(labels.acknowledgement)}`, 'title') + div(columns, 'cols'), 'ack');
}
