import { esc } from '../html/esc';
import { htmlDocument, joined, markup, textLines } from '../html/markup';
import { documentFacts } from '../model/documentFacts';
import { accentHex, namePx, type PageOptions } from '../model/pageOptions';
import type { PrintModel } from '../model/printModel';
import { captioned, present } from '../model/printPair';
import { baseCss } from './baseCss';
import {
  acknowledgement,
  bankBlock,
  productBlocks,
  receivedDelivered,
  signatureBlock,
  termsBlock,
  totalsBox,
} from './footBlocks';
import { companyBlock, factsBlock, kv, mutedCaption, pages, partiesBlock } from './headBlocks';
import { itemTable } from './itemTable';
import { taxSummary } from './taxSummary';

const { b, div, span } = markup;

/** The CSS of the head and foot in the company's accent colour. Bills and payments share it. */
export const accentHeadCss = ({ accent, companyNameSize }: PageOptions): string =>
  `.head{display:flex;gap:6mm;padding:3mm 0;border-bottom:2px solid ${accentHex[accent]}}
.co{flex:1}
.name{font-size:${namePx[companyNameSize]}px;font-weight:700;line-height:1.25;padding-bottom:.1em;color:${accentHex[accent]}}
.h{margin-bottom:1mm;color:${accentHex[accent]};font-weight:600;border-bottom:1px solid #ccc}
.foot{display:flex;gap:6mm;break-inside:avoid}
.foot>div{flex:1}`;

/**
 * The CSS of a table head in the accent colour. Its cells need borders of the same colour: otherwise white lines show
 * between them.
 */
export const colouredHeadCss = (table: string, { accent }: PageOptions): string =>
  `${table} th{background:${accentHex[accent]};color:#fff}
${table} th+th{border-left:1px solid ${accentHex[accent]}}`;

/** The theme's CSS. `.bottom` wraps: on narrow paper the totals move below a tax summary that needs the whole width. */
function themeCss(page: PageOptions): string {
  const accent = accentHex[page.accent];
  return `${accentHeadCss(page)}
.bar{display:flex;justify-content:space-between;align-items:baseline;gap:4mm;padding:5px 8px;background:${accent};color:#fff;font-weight:600;font-size:1.2em}
.meta{min-width:min(52mm,36%);max-width:45%}
.parties{display:flex;gap:6mm;padding:3mm 0}
.parties>div{flex:1}
${colouredHeadCss('.items', page)}
.items th{font-weight:600}
.items th,.items td{border-bottom:1px solid #ddd}
.items .tfoot td{border-top:1.5px solid ${accent};border-bottom:none}
.bottom{display:flex;flex-wrap:wrap;gap:3mm 6mm;margin-top:3mm;break-inside:avoid}
.left{flex:1.4}
.right{flex:1;min-width:44mm}
.tax th{background:#f1f1f1;font-weight:600}
.tax th,.tax td{border:1px solid #ccc}
.words,.below{margin-top:2mm}
.totals{border:1px solid #ccc}
.totals:empty{border:none}
.totals>div{padding:2px 6px;border-bottom:1px solid #eee}
.totals>.grand{background:${accent};color:#fff;font-weight:700;font-size:1.15em}
.totals>.saved{color:#1f7a34}
.foot{margin-top:4mm}
.foot>:first-child{min-width:86mm}
.terms+.bank{margin-top:2mm}
.boxes{display:flex;flex-wrap:wrap;gap:0 8mm}
.rd{flex:1 1 38mm}`;
}

const dotted = (...texts: readonly string[]) => present(texts).join(' · ');

function head(model: PrintModel): string {
  const { company, labels } = model;
  const contact = dotted(captioned(labels.phone, company.phone), captioned(labels.email, company.email));
  const tax = dotted(
    company.gstin && b(esc(captioned(labels.gstin, company.gstin))),
    esc(captioned(labels.state, company.state)),
  );
  const facts = factsBlock(documentFacts(model, 'modern'), mutedCaption);
  return div(companyBlock(company, joined(textLines([contact, company.website]), tax && div(tax))) + facts, 'head');
}

/** The line with the amount in words. Like `remarkLine`, it is used on the pages of bills and of payments. */
export const wordsLine = (caption: string, words: string | null): string =>
  words ? div(`${mutedCaption(`${caption}:`)} ${b(esc(words))}`, 'words') : '';

export const remarkLine = (caption: string, text: string | null): string =>
  text ? div(`${mutedCaption(`${caption}:`)} ${span(esc(text), 'remark')}`, '', 'margin-top:2mm') : '';

function body(model: PrintModel, qr: string | null): string {
  const { doc, totals, footer, labels } = model;
  const revision = doc.revision > 1 && span(esc(`${labels.revision} ${doc.revision}`), 'small');
  const left = joined(
    taxSummary(model),
    wordsLine(labels.amountInWords, totals.amountInWords),
    model.custom.length > 0 && div(kv(model.custom), 'below'),
    productBlocks(model),
    remarkLine(labels.description, footer.description),
  );
  const conditions = termsBlock(model, 'terms small') + bankBlock(model, qr) + div(receivedDelivered(model), 'boxes');
  return joined(
    div(joined(span(esc(model.title)), revision), 'bar'),
    textLines([model.declaration], 'declaration'),
    head(model),
    partiesBlock(model),
    itemTable(model, { borders: false }),
    div(div(left, 'left') + div(totalsBox(model), 'right'), 'bottom'),
    div(div(conditions) + div(signatureBlock(footer.signature, model)), 'foot'),
    acknowledgement(model),
  );
}

/** The theme "modern", in the company's accent colour. */
export function modernTheme(model: PrintModel, qr: string | null): string {
  const copy = body(model, qr);
  return htmlDocument({
    title: model.doc.number,
    css: `${baseCss(model)}\n${themeCss(model.page)}`,
    body: pages(model, () => copy),
  });
}
