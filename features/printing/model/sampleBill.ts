/*
 * Builds the sample bill for the previews by laying the company's details, tracking settings and
 * print layout over a fixed sample. sampleBillOf does this as a plain function of the shop and a
 * translator. The first hook calls it in the app's language; the second renders that model as the
 * page, and calls the function again in English for the receipt. Lines and totals are formatted
 * first, because the rest is put together from the formatted copy.
 */
import { useMemo } from 'react';
import { type T, useT } from '@/core/messages/useT';
import { toDecimal } from '@/domain/money/decimal';
import type { PrintModel } from '@/printing/model/printModel';
import { renderHtml } from '@/printing/pages/renderHtml';
import { buildReceipt } from '@/printing/receipts/buildReceipt';
import { sampleItemDetails, sampleModel } from '@/printing/sample/sampleModel';
import { batchSerialSettings } from '../../stock/tracking/trackingSettings';
import { type PrintLayout, printLayoutOf, usePrintSettings } from '../settings/printSettings';
import { documentLabels } from './documentCaptions';
import { printBank, printCompany, printSignature, printUpi } from './firmLook';
import { withItemDetails } from './itemDetails';
import { inEnglish } from './printable';
import { printedHeading } from './printedTitle';
import { amountTexts } from './printFormats';
import { type PrintShop, printingFirm, usePrintShop } from './printShop';

/**
 * Must keep to the pattern in styledAmounts, an optional ₹, digits with commas and two decimals.
 * Any other text would pass through without the company's format.
 */
const SAMPLE_PARTY_BALANCE = '₹12,340.00';

/** Fields that look like formatted amounts, but must stay as they are. */
const notAmounts = new Set(['discount_pct', 'grandTotalRaw']);

/** Formats the sample's amounts by the company's settings, so that the preview shows a changed setting at once. */
function styledAmounts<Part>(part: Part, layout: PrintLayout): Part {
  const { money, figure } = amountTexts(layout);
  // The JSON round trip copies the part and shows the callback each value at any depth. A bare
  // string works too: it arrives once, with an empty key. Fields that are undefined would be lost
  // on the way.
  return JSON.parse(JSON.stringify(part), (key, value) => {
    // '₹12,340.00' gives the sign '₹' and the digits '12,340.00', so money gets 12340.00. '236.00'
    // has an empty sign and goes to figure. '18%' does not match and is returned as it is.
    const [, sign, digits] = (typeof value === 'string' && /^(₹?)([\d,]+\.\d\d)$/.exec(value)) || [];
    if (!digits || notAmounts.has(key)) return value;
    return (sign ? money : figure)(toDecimal(digits.replaceAll(',', '')));
  });
}

/**
 * The sample bill with the company's own details and settings. If the company lacks a detail, e.g. the phone or GSTIN,
 * the sample's is shown.
 */
function sampleBillOf(shop: PrintShop, t: T): PrintModel {
  const layout = printLayoutOf(shop.values, t);
  const unformatted = sampleModel();
  const sample = { ...unformatted, ...styledAmounts({ lines: unformatted.lines, totals: unformatted.totals }, layout) };
  const { totals, company } = sample;
  const { show } = layout;
  const { firm, look } = printingFirm(shop, null, company.name);
  // An empty phone or email also falls back to the sample's, hence || and not ??. The address goes
  // by the firm instead: once there is one, its own address is used, even an empty one.
  const filledLook = {
    ...look,
    address: firm ? look.address : company.address,
    phone: look.phone || company.phone,
    email: look.email || company.email,
  };
  const tracking = batchSerialSettings(shop.values);
  const lines = sample.lines.map((line, index) => {
    // Details belong to lines by position, and a line without an entry gets none. The serial is
    // split off so that batch and serial tracking can be switched separately.
    const { serial, ...batch } = sampleItemDetails[index] ?? {};
    return { ...line, ...(tracking.batch && batch), ...(tracking.serial && serial ? { serial } : {}) };
  });

  const heading = {
    docType: 'sale',
    registration: shop.company?.gstRegistration ?? 'regular',
    hasTax: true,
    autoBillOfSupply: layout.billOfSupplyAuto,
    titles: layout.docTitles,
  };

  // Later keys replace those of the sample. A total that is switched off becomes null, and the tax
  // rows an empty list.
  return {
    ...sample,
    ...printedHeading(heading, t),
    copyLabels: layout.copyLabels,
    company: printCompany(filledLook, { gstin: shop.company?.gstin || company.gstin, state: company.state }, layout),
    doc: { ...sample.doc, paymentMode: show.paymentMode ? t('print_modeCredit') : '' },
    ...withItemDetails(lines, layout.printColumns, layout.values),
    totals: {
      ...totals,
      taxRows: show.taxDetails ? totals.taxRows : [],
      received: show.received ? totals.received : null,
      balance: show.balance ? totals.balance : null,
      youSaved: show.youSaved ? totals.youSaved : null,
      totalQty: show.totalQty ? totals.totalQty : null,
      partyBalance: show.partyBalance ? styledAmounts(SAMPLE_PARTY_BALANCE, layout) : null,
      amountInWords: amountTexts(layout).words(totals.grandTotalRaw),
    },
    footer: {
      description: show.description ? t('print_description') : null,
      terms: show.terms ? sample.footer.terms : null,
      bank: printBank(look.bank),
      ...printUpi(look.qrBank, {
        payeeName: shop.company?.name || company.name,
        amount: totals.grandTotalRaw,
        note: sample.doc.number,
      }),
      signature: printSignature(look, layout),
      receivedBy: show.receivedBy,
      deliveredBy: show.deliveredBy,
      acknowledgement: show.acknowledgement,
    },
    labels: documentLabels('sale', t),
    page: layout.page,
  };
}

export function useSampleModel() {
  const t = useT();
  const { data: shop, ...read } = usePrintShop(true);
  const model = useMemo(() => sampleBillOf(shop, t), [shop, t]);
  return { ...read, model, shop, settings: usePrintSettings() };
}

/** The previews in the print settings. They show a sample bill, so that they work before there are any bills. */
export function useSamplePrintModel() {
  const { model, shop, settings, ...read } = useSampleModel();
  const html = useMemo(() => renderHtml(model, settings.theme), [model, settings.theme]);
  const receipt = useMemo(
    () => buildReceipt(sampleBillOf(shop, inEnglish), settings.receipt),
    [shop, settings.receipt],
  );
  return { ...read, model, html, receipt };
}
