import { esc } from '../html/esc';
import { htmlDocument, joined, markup, textLines } from '../html/markup';
import { accentHex, type PageOptions } from '../model/pageOptions';
import type { PaymentPrintModel } from '../model/paymentPrintModel';
import { captioned, present } from '../model/printPair';
import { baseCss } from './baseCss';
import { signatureBlock } from './footBlocks';
import { cancelledStamp, companyBlock, factsBlock, mutedCaption, partyLines } from './headBlocks';
import { accentHeadCss, colouredHeadCss, remarkLine, wordsLine } from './modernTheme';

const { div, span, table, td, th, tr } = markup;

function paymentCss(page: PageOptions, theme: string): string {
  const accent = accentHex[page.accent];
  const ruled = `.bar{border:1.5px solid ${accent};color:${accent}}
.bills th{background:#f1f1f1;color:#111}
.bills th,.bills td{border:1px solid #ccc}`;
  const filled = `.bar{background:${accent};color:#fff}
${colouredHeadCss('.bills', page)}
.bills td{border-bottom:1px solid #ddd}`;
  return `${accentHeadCss(page)}
.bar{padding:5px 8px;font-weight:700;font-size:1.25em;text-align:center;letter-spacing:.04em}
.meta{min-width:min(60mm,36%);max-width:50%}
.from{padding:3mm 0}
.amount{display:flex;justify-content:space-between;align-items:center;margin:2mm 0;padding:3mm 4mm;border:1.5px solid ${accent}}
.amount .v{font-size:1.6em;font-weight:700;color:${accent}}
.bills th{font-weight:600}
.sum>div{padding:2px 0}
.foot{margin-top:8mm}
${theme === 'gst' ? ruled : filled}`;
}

const sumLine = (label: string, value: string | null, className = '') =>
  value ? div(span(esc(label), className ? '' : 'muted') + span(esc(value), 'num'), className) : '';

function head({ company, doc, labels }: PaymentPrintModel): string {
  const contact = textLines([captioned(labels.phone, company.phone), captioned(labels.email, company.email)]);
  const facts = factsBlock(
    [
      { label: labels.receiptNo, value: doc.number, bold: true },
      { label: labels.date, value: doc.date },
      { label: labels.mode, value: doc.mode },
      { label: labels.bankAccount, value: doc.bankAccount },
      { label: labels.reference, value: doc.reference },
      { label: labels.cancelReason ?? '', value: (labels.cancelReason && doc.cancelled) || '' },
    ],
    mutedCaption,
  );
  return div(
    companyBlock(company, contact + textLines([captioned(labels.gstin, company.gstin)], 'bold')) + facts,
    'head',
  );
}

function settledBills({ settled, labels }: PaymentPrintModel): string {
  if (settled.length === 0) return '';
  const row = (cell: typeof td, texts: readonly string[]) =>
    tr(texts.map((text, at) => cell(esc(text), at > 1 ? 'num' : '')).join(''));
  const showsTotals = settled.some(({ total }) => total !== null);
  const captions = row(th, [
    labels.billNo,
    labels.billDate,
    ...(showsTotals ? [labels.billTotal] : []),
    labels.settled,
  ]);
  const bills = settled.map(({ number, date, total, amount }) =>
    row(td, [number, date, ...(showsTotals ? [total ?? ''] : []), amount]),
  );
  return (
    div(esc(labels.billsSettled), 'bold', 'margin-top:3mm') +
    table(`<thead>${captions}</thead><tbody>${bills.join('')}</tbody>`, 'bills')
  );
}

/** The page of a payment: a receipt for money in, or a voucher for money out. */
export function renderPaymentHtml(model: PaymentPrintModel, theme: string): string {
  const { doc, rows, discount, labels } = model;
  const revision = doc.revision > 1 && ` ${span(esc(`(${labels.revision} ${doc.revision})`), 'small')}`;
  const openAmounts = sumLine(labels.unusedAdvance, model.unused) + sumLine(labels.partyBalance, model.partyBalance);
  const blocks = present([
    cancelledStamp(doc, labels),
    div(joined(esc(model.title), revision), 'bar'),
    head(model),
    div(div(esc(labels.receivedFrom), 'h') + partyLines(model.receivedFrom, labels), 'from'),
    div(span(esc(labels.amountReceived), 'bold') + span(esc(model.amount), 'v num'), 'amount'),
    rows.length > 1 && div(rows.map(({ label, value }) => sumLine(label, value)).join(''), 'sum'),
    discount && div(sumLine(labels.discount, discount.amount) + sumLine(labels.total, discount.total, 'bold'), 'sum'),
    wordsLine(labels.amountInWords, model.amountInWords),
    settledBills(model),
    div(openAmounts, 'sum', 'margin-top:2mm'),
    remarkLine(labels.notes, model.notes),
    div(div(esc(labels.thanks), 'muted') + div(signatureBlock(model.signature, model)), 'foot'),
  ]);
  return htmlDocument({
    title: doc.number,
    css: `${baseCss(model)}\n${paymentCss(model.page, theme)}`,
    body: div(blocks.join('\n'), 'page'),
  });
}
