import { esc } from '../html/esc';
import { htmlDocument, joined, markup, textLines } from '../html/markup';
import { documentFacts } from '../model/documentFacts';
import { namePx, type PageOptions } from '../model/pageOptions';
import type { PrintColumn, PrintModel } from '../model/printModel';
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
import { companyBlock, factsBlock, kv, pages, partiesBlock } from './headBlocks';
import { itemTable } from './itemTable';
import { taxSummary } from './taxSummary';

const { b, div, span } = markup;

const RULE = '1px solid #111';

/** The theme's CSS. `.bottom` wraps: on narrow paper the totals move below a tax summary that needs the whole width. */
const themeCss = ({
  companyNameSize,
}: PageOptions) => `.box{border:${RULE};-webkit-box-decoration-break:clone;box-decoration-break:clone}
.title{padding:4px;text-align:center;font-weight:700;font-size:1.25em;border-bottom:${RULE}}
.ack .title{margin-bottom:2mm}
.head,.parties,.bottom,.foot{display:flex}
.head,.parties{border-bottom:${RULE}}
.co,.meta,.parties>div,.notes,.words,.foot>div{padding:4px 6px}
.co{flex:1.3;border-right:${RULE}}
.meta{flex:1}
.name{font-size:${namePx[companyNameSize]}px;font-weight:700;line-height:1.25;padding-bottom:.1em}
.parties>div,.foot>div{flex:1}
.parties>div+div,.foot>div+div{border-left:${RULE}}
.h{font-weight:700}
th,td{border:${RULE}}
th{background:#eee;font-weight:700}
thead th{border-top:none}
tr>:first-child{border-left:none}
tr>:last-child{border-right:none}
.items>:last-child>tr:last-child>td{border-bottom:none}
.tfoot td{font-weight:700;background:#f7f7f7}
.bottom{flex-wrap:wrap;border-top:${RULE};break-inside:avoid;overflow:clip}
.left{position:relative;flex:1.5;margin-right:-1px;border-right:${RULE}}
.right{flex:1 1 0;min-width:44mm;margin:-1px 0;border-top:${RULE}}
.totals>div{padding:2px 6px;border-bottom:${RULE}}
.totals>.grand{font-weight:700;font-size:1.1em;background:#eee}
.words,.foot{border-top:${RULE}}
.bank{min-width:52mm}
.foot{break-inside:avoid}`;

/**
 * Adds columns for the taxable amount, the rate and the tax if the company did not choose them. This theme prints them
 * on every document that shows amounts.
 */
function withTaxColumns(model: PrintModel): PrintModel {
  const { columns, labels, totals } = model;
  if (totals.hidden) return model;
  const wanted: readonly PrintColumn[] = [
    { key: 'taxable_amount', label: labels.taxableAmount, numeric: true },
    { key: 'tax_pct', label: `${labels.rate} %`, numeric: true },
    { key: 'tax_amount', label: labels.totalTax, numeric: true },
  ];
  const missing = wanted.filter(({ key }) => !columns.some((column) => column.key === key));
  const amountAt = columns.findIndex(({ key }) => key === 'amount');
  const at = amountAt < 0 ? columns.length : amountAt;
  return { ...model, columns: [...columns.slice(0, at), ...missing, ...columns.slice(at)] };
}

function head(model: PrintModel): string {
  const { company, labels } = model;
  const boldFact = (key: 'phone' | 'gstin' | 'state') =>
    company[key] && div(`${esc(labels[key])}: ${b(esc(company[key]))}`);
  const contact = textLines([captioned(labels.email, company.email), company.website]);
  const facts = factsBlock(documentFacts(model, 'gst'), (label) => span(`${esc(label)}:`));
  return div(
    companyBlock(company, boldFact('phone') + contact + boldFact('gstin') + boldFact('state')) + facts,
    'head',
  );
}

function body(model: PrintModel, qr: string | null): string {
  const { doc, totals, footer, labels } = model;
  const captionedText = (caption: string, text: string | null) =>
    text && `${b(`${esc(caption)}:`)} ${span(esc(text), 'remark')}`;
  const revision = doc.revision > 1 && ` ${span(esc(`(${labels.revision} ${doc.revision})`), 'small muted')}`;
  const notes = present([
    kv(model.custom),
    productBlocks(model),
    captionedText(labels.description, footer.description),
  ]);
  const left = taxSummary(model) + notes.map((note) => div(note, 'notes')).join('');
  const words = captionedText(labels.amountInWords, totals.amountInWords);
  const foot = [
    termsBlock(model, 'terms') + receivedDelivered(model),
    bankBlock(model, qr),
    signatureBlock(footer.signature, model),
  ];
  const box = joined(
    div(joined(esc(model.title), revision, textLines([model.declaration], 'declaration')), 'title'),
    head(model),
    partiesBlock(model),
    itemTable(model, { borders: true }),
    (left || !totals.hidden) && div(div(left, 'left') + div(totalsBox(model), 'right'), 'bottom'),
    words && div(words, 'words'),
    div(foot.map((column) => div(column)).join(''), 'foot'),
  );
  return div(box, 'box') + acknowledgement(model);
}

/** The theme with ruled boxes, in black. */
export function gstTheme(model: PrintModel, qr: string | null): string {
  const copy = body(withTaxColumns(model), qr);
  return htmlDocument({
    title: model.doc.number,
    css: `${baseCss(model)}\n${themeCss(model.page)}`,
    body: pages(model, () => copy),
  });
}
