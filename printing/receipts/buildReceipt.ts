import { thermalDetailOrder } from '../model/columns';
import { documentFacts } from '../model/documentFacts';
import { hasAmount, percentText, rs } from '../model/printedAmount';
import type { PrintLine, PrintModel, PrintTaxRow } from '../model/printModel';
import { captioned, pairText, present } from '../model/printPair';
import { defaultReceiptOptions, type ReceiptOptions } from '../model/receiptOptions';
import { amountRows, hasTaxSummary, type TotalsRow } from '../model/totalsRows';
import { foldReceipt } from './latin';
import { type ReceiptLine, type ReceiptModel, standingLines } from './receiptModel';

type MoneyText = (amount: string) => string;

/** A line's batch details and serial numbers, as far as the settings for receipts show them. */
export function lineDetails({ itemDetailLabels }: PrintModel, { itemDetails = [] }: ReceiptOptions, line: PrintLine) {
  const detail = (key: (typeof itemDetails)[number]) =>
    itemDetailLabels && itemDetails.includes(key) ? captioned(itemDetailLabels[key], line[key]) : '';
  return { batch: present(thermalDetailOrder.map(detail)), serial: detail('serial') };
}

function itemLines(model: PrintModel, options: ReceiptOptions, money: MoneyText): ReceiptLine[] {
  const { labels } = model;
  const shows = new Set(options.itemColumns);
  return model.lines.map((line, index) => {
    const { name = '', qty = '', unit, free_qty: free, discount, discount_pct: percent, tax_pct: rate } = line;
    const { batch, serial } = lineDetails(model, options, line);
    return {
      name: shows.has('sl') ? `${index + 1}. ${name}` : name,
      qty: (shows.has('unit') && unit ? `${qty} ${unit}`.trim() : qty) + (free ? `+${free}` : ''),
      rate: money(line.price ?? ''),
      amount: money(line.amount ?? ''),
      extra: present([
        line.sub,
        ...(line.fields ?? []).map(pairText),
        batch.join(', '),
        serial,
        shows.has('hsn') && line.hsn && `${labels.hsn} ${line.hsn}`,
        shows.has('description') && line.description,
        shows.has('mrp') && line.mrp && `MRP ${money(line.mrp)}`,
        hasAmount(discount) && `${labels.discount} ${percent ? `${percent}% ` : ''}-${money(discount)}`,
        rate &&
          rate !== '0' &&
          `${labels.rate} ${percentText(rate)}${line.tax_amount ? ` ${money(line.tax_amount)}` : ''}`,
      ]),
    };
  });
}

function totalLines({ totals, labels }: PrintModel, options: ReceiptOptions, money: MoneyText): TotalsRow[] {
  const shownTotals = {
    ...totals,
    ...(!options.received && { received: null }),
    ...(!options.balance && { balance: null }),
    ...(!options.partyBalance && { previousBalance: null, partyBalance: null }),
    ...(!options.youSaved && { youSaved: null }),
  };
  const taxes = !options.taxDetails ? 'none' : totals.taxIncluded && hasTaxSummary(totals) ? 'levies' : 'all';
  // Under reverse charge there are two totals. On a receipt, only the second one is bold: the amount to pay.
  const rows = amountRows({ totals: shownTotals, labels }, { taxes, minus: '-', money }).map(({ cls, ...row }) =>
    row.part === 'withTax' ? { ...row, bold: false } : row,
  );
  return options.totalQty && totals.totalQty !== null
    ? [{ label: labels.totalQty, value: totals.totalQty, part: 'qty' }, ...rows]
    : rows;
}

function breakupLine(row: PrintTaxRow, { labels }: PrintModel, money: MoneyText): string {
  const part = (tax: 'igst' | 'cgst' | 'sgst' | 'cess') => `${labels[tax]} ${money(row[tax])}`;
  const gst = { igst: [part('igst')], exempt: [labels.exemptedTax], gst: [part('cgst'), part('sgst')], levy: [] };
  const parts = present([
    ...gst[row.kind],
    hasAmount(row.cess) && part('cess'),
    ...(row.levies ?? []).map(({ label, value }) => `${label} ${money(value)}`),
  ]);
  const taxable = (labels.onAmount ?? 'on #').replace('#', money(row.taxable));
  const rate = row.kind === 'levy' ? '' : `@${row.rate}% `;
  return `${row.hsn && `${row.hsn} `}${rate}${taxable}: ${parts.join(', ')}`;
}

function noteLines(model: PrintModel, options: ReceiptOptions, money: MoneyText): string[] {
  const { totals, labels, footer } = model;
  const { bank } = footer;
  return present([
    ...(options.taxDetails && hasTaxSummary(totals) ? totals.taxRows : []).map((row) => breakupLine(row, model, money)),
    options.amountInWords && captioned(labels.amountInWords, totals.amountInWords),
    options.description && captioned(labels.description, footer.description),
    ...model.custom.map(pairText),
    ...model.productBlocks.flatMap(({ title, rows }) => [title, ...rows.map(pairText)]),
    bank && labels.bankDetails,
    captioned(labels.accountHolder, bank?.holderName),
    captioned(labels.bankName, bank?.bankName),
    bank && `${labels.accountNo}: ${bank.accountNo}`,
    captioned(labels.ifsc, bank?.ifsc),
  ]);
}

/**
 * Composes the receipt of a document. Its texts can have any letters, e.g. Hindi ones. For a printer with only Latin
 * letters, use `buildReceipt`.
 */
export function composeReceipt(model: PrintModel, options: ReceiptOptions, money: MoneyText = rs) {
  const { company, doc, billTo, totals, footer, labels } = model;
  const { revision, cancelled } = standingLines(doc, labels);
  const { upiId, upiPayload: payload } = footer;
  const party = billTo
    ? [
        `${labels.billTo}: ${billTo.name}`,
        ...(billTo.fields ?? []).map(pairText),
        ...billTo.address,
        captioned(labels.phone, billTo.phone),
        captioned(labels.gstin, billTo.gstin),
      ]
    : [labels.cashSale];
  return {
    header: [
      company.name,
      ...present([
        ...(options.showAddress ? company.address : []),
        options.showPhone && captioned(labels.phone, company.phone),
        options.showEmail && captioned(labels.email, company.email),
        options.showGstin && captioned(labels.gstin, company.gstin),
        options.showGstin && captioned(labels.state, company.state),
      ]),
    ],
    title: present([model.title, model.declaration]).join('\n'),
    meta: present([
      ...documentFacts(model, 'text', options).map(({ label, value }) => captioned(label, value)),
      revision,
      cancelled,
    ]),
    party: present([...party, captioned(labels.placeOfSupply, doc.placeOfSupply)]),
    lines: itemLines(model, options, money),
    totals: totalLines(model, options, money),
    notes: noteLines(model, options, money),
    ...(options.upiQr && payload && upiId
      ? { qr: { payload, caption: labels.scanToPay, fallback: `${labels.upiId}: ${upiId}` } }
      : {}),
    footer: present([
      ...(options.terms && footer.terms ? footer.terms.split(/\r?\n/) : []),
      hasAmount(totals.balance) && `${labels.balanceDue}: ${money(totals.balance)}`,
      labels.thanks,
    ]),
    extraLines: options.extraLines + 1,
  } satisfies ReceiptModel;
}

/** The receipt of a document for a receipt printer, which has only Latin letters. */
export const buildReceipt = (model: PrintModel, options = defaultReceiptOptions, money: MoneyText = rs): ReceiptModel =>
  foldReceipt(composeReceipt(model, options, money));
