import type { PlainMessageId, T } from '@/core/messages/useT';
import { printBlocksOf } from '@/core/products/contributions';
import type { ProductManifest } from '@/core/products/manifest';
import type { Invoice } from '@/data/documents/invoice';
import { DocType } from '@/domain/documents/documentTypes';
import { Buyer } from '@/domain/gst/buyer';
import { firmStateFor, supplierIssued } from '@/domain/gst/gstSides';
import { registrationAsBilled, wasTaxed } from '@/domain/gst/taxedBefore';
import { zero } from '@/domain/money/decimal';
import { modeOfWhole } from '@/domain/payments/receiptModes';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { memberOf } from '@/domain/shared/memberOf';
import { amountColumnKeys } from '@/printing/model/columns';
import type { PrintBlock, PrintModel, PrintParty } from '@/printing/model/printModel';
import { holdsTaxes } from '../../shared/documents/documentTotals';
import { receiptModeOption } from '../../shared/payments/paymentModes';
import { printLayoutOf } from '../settings/printSettings';
import { documentLabels, extraFacts } from './documentCaptions';
import { printedItems } from './documentLines';
import type { DocumentRecords } from './documentRecords';
import { printTotals } from './documentSums';
import { documentTaxMinor, printTaxMode } from './documentTaxes';
import { blankPrintParty, printBank, printCompany, printParty, printSignature, printUpi } from './firmLook';
import { withItemDetails } from './itemDetails';
import { ownFields } from './ownFields';
import { printedHeading } from './printedTitle';
import { amountTexts, paymentModeLabelId, printDate, printedLines, printState, rawAmount } from './printFormats';
import { printingFirm } from './printShop';

interface Occasion {
  readonly t: T;
  readonly product: ProductManifest;
  /** Whether to print a sale as a challan (delivery note). Amounts and captions stay those of the sale. */
  readonly asChallan: boolean;
}

function billTo(records: DocumentRecords, t: T): PrintParty | null {
  const { invoice, party } = records;
  if (!party) return invoice.billingName ? { ...blankPrintParty, name: invoice.billingName } : null;
  const printed = printParty(party);
  return {
    ...printed,
    fields: ownFields(records, party.id, t),
    // The GSTIN that the document was made with, even if the party's GSTIN has changed since. A supplier's document
    // without a GSTIN prints the party's current one.
    gstin: Buyer.side(invoice.docType) ? invoice.buyerGstin : invoice.supplierGstin || printed.gstin,
  };
}

function blocksOf(product: ProductManifest, { id, number, source, ...invoice }: Invoice): PrintBlock[] {
  const docType = memberOf(DocType, invoice.docType);
  if (!docType) return [];
  return printBlocksOf(product, docType).flatMap((block) => {
    const built = block.build({ docType, id, number, source });
    return built ? { id: block.id, title: built.title, rows: built.rows } : [];
  });
}

/** The label of a bill's payment mode. A bill paid by bank shows the exact mode if it is known, e.g. UPI. */
function paidLabelId({ paymentMode, receivedMode }: Invoice): PlainMessageId {
  const mode = modeOfWhole(paymentMode, receivedMode);
  return mode === paymentMode ? paymentModeLabelId(mode) : receiptModeOption(mode).label;
}

/**
 * State code of the place of supply. On the purchase side this is the shop's own state: `placeOfSupply` holds the
 * supplier's state there.
 */
const placeOf = ({ docType, sellerStateCode, placeOfSupply }: Invoice): string =>
  Buyer.side(docType) ? placeOfSupply : firmStateFor(sellerStateCode, placeOfSupply);

/** Removes taxes other than GST from a supplier's bill under reverse charge, since the total leaves them out, too. */
function withoutUnowedTaxes(records: DocumentRecords): DocumentRecords {
  const { invoice, lines } = records;
  if (!invoice.reverseCharge || !supplierIssued(invoice.docType)) return records;
  return { ...records, lines: lines.map((line) => ({ ...line, other: zero })) };
}

/** A stored document of any type, ready to print. */
export function documentPrintModel(stored: DocumentRecords, { t, product, asChallan }: Occasion): PrintModel {
  const records = withoutUnowedTaxes(stored);
  const { shop, invoice, settlement } = records;
  const { docType, number } = invoice;
  const layout = printLayoutOf(shop.values, t);
  const { show } = layout;
  const { firm, look } = printingFirm(shop, invoice.firmId);
  const currentScheme = (firm ?? shop.company)?.gstRegistration ?? 'regular';
  const registration =
    invoice.agreed?.scheme ??
    registrationAsBilled(currentScheme, { ...invoice, taxed: wasTaxed({ ...invoice, lines: records.lines }) });
  const taxMode = printTaxMode(invoice, registration);
  const totals = printTotals(records, taxMode, layout, t);
  const hasTax = documentTaxMinor(invoice) > 0n;

  const isCancelled = invoice.status === 'cancelled';
  const isChallan = asChallan || docType === 'challan';
  const asksForMoney = docType !== 'expense' && docType !== 'credit_note';
  const { balanceMinor } = settlement;
  // A document that was already billed prints no UPI QR code, since the customer could pay twice. Neither does a
  // challan without amounts, since the code contains the amount.
  const isBilled = records.madeInto.some((bill) => !bill.cancelled && !bill.deleted);
  const mayPay =
    !isBilled && asksForMoney && Buyer.side(docType) && !isCancelled && !totals.hidden && balanceMinor > 0n;
  const shipping = SettingsRegistry.enabled(shop.values, 'party.print_shipping_address')
    ? printedLines(invoice.shippingAddress)
    : [];
  // If prices include tax, the heading of the price column says so. Otherwise the tax of a line would seem to be added
  // on top.
  const priceIncludesTax = taxMode !== 'none' && records.lines.some(holdsTaxes);
  const columns = layout.printColumns
    .filter(({ key }) => !(totals.hidden && amountColumnKeys.includes(key)))
    .map((column) =>
      priceIncludesTax && column.key === 'price'
        ? { ...column, label: t('print_priceWithTax', { price: column.label }) }
        : column,
    );
  const customFacts = (transport: boolean) =>
    ownFields(records, invoice.id, t, ({ section }) => (section === 'transport') === transport);

  const heading = {
    docType: asChallan ? 'challan' : docType,
    registration,
    hasTax,
    autoBillOfSupply: layout.billOfSupplyAuto,
    titles: layout.docTitles,
  };

  return {
    ...printedHeading(heading, t),
    copyLabels: layout.copyLabels,
    company: printCompany(look, { gstin: invoice.sellerGstin, state: printState(invoice.sellerStateCode) }, layout),
    doc: {
      number,
      date: printDate(invoice.docDate),
      time: invoice.docTime ?? '',
      dueDate: printDate(invoice.dueDate),
      paymentTerm: invoice.paymentTerm,
      poNumber: invoice.poNumber,
      poDate: printDate(invoice.poDate),
      ewayBillNo: invoice.ewayBillNo,
      placeOfSupply: printState(placeOf(invoice)),
      paymentMode: show.paymentMode ? t(paidLabelId(invoice)) : '',
      revision: invoice.revision,
      cancelled: isCancelled ? (invoice.cancelReason ?? '') : null,
      extra: extraFacts(records, t),
    },
    billTo: billTo(records, t),
    shipTo: shipping.length > 0 ? { ...blankPrintParty, address: shipping } : null,
    ...withItemDetails(printedItems(records, taxMode, amountTexts(layout), t), columns, layout.values),
    totals,
    footer: {
      description: (show.description && invoice.notes) || null,
      terms: (show.terms && invoice.termsText) || null,
      bank: printBank(asksForMoney ? look.bank : null),
      ...printUpi(mayPay ? look.qrBank : null, { payeeName: look.name, amount: rawAmount(balanceMinor), note: number }),
      signature: printSignature(look, layout),
      receivedBy: show.receivedBy || isChallan,
      deliveredBy: show.deliveredBy || isChallan,
      acknowledgement: show.acknowledgement || asChallan || docType === 'sale_order',
    },
    custom: customFacts(false),
    transport: customFacts(true),
    productBlocks: blocksOf(product, invoice),
    labels: documentLabels(docType, t),
    page: layout.page,
  };
}
