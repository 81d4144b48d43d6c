import type { PlainMessageId } from '@/core/messages/useT';
import type { Invoice, InvoiceRevision } from '@/data/documents/invoice';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import type { BillLinkRow } from '@/data/documents/linkedDocuments';
import { supplierIssued } from '@/domain/gst/gstSides';
import { registrationOf } from '@/domain/gst/gstTerms';
import { itcClaimable } from '@/domain/gst/inputTaxCredit';
import { fixedString, sum, zero } from '@/domain/money/decimal';
import { formatIndian } from '@/domain/money/indianFormat';
import { paiseToRupees } from '@/domain/money/paise';
import { unitPricePlaces } from '@/domain/money/unitPrice';
import { pointsText } from '@/domain/parties/loyalty';
import { modeOfWhole } from '@/domain/payments/receiptModes';
import { balanceView } from '../../parties/balanceView';
import { billTotalsRows, lineAmountWithTax, taxComponentRows } from '../../shared/documents/documentTotals';
import { leviesOf, levyRateOf } from '../../shared/documents/levies';
import { paidMode, paymentTypesOf, receiptModeOption } from '../../shared/payments/paymentModes';
import { amountIfAny, amountView, decimalView } from '../../shared/values/amounts';
import { nonZero } from '../../shared/values/parseAmount';
import { linkTypeLabel } from '../links/linkAmounts';
import type { WatchedDocument } from './useStoredDocument';

const itcLabels: Readonly<Record<string, PlainMessageId | undefined>> = {
  input: 'purchase_itc_input',
  capital_goods: 'purchase_itc_capital_goods',
  ineligible_17_5: 'purchase_itc_ineligible_17_5',
  ineligible_other: 'purchase_itc_ineligible_other',
};

export type SaleViewLine = ReturnType<typeof lineView>;

function lineView(line: InvoiceLine, { exchangeRate, agreed, sellerGstin }: Invoice) {
  const discountPct = nonZero(line.discountPct);
  const taxed = !sum([line.cgst, line.sgst, line.igst, line.cess]).isZero();
  // The lines of a composition dealer have tax rates too, but no tax is charged on them.
  const charged = taxed || !line.other.isZero();
  // Only a firm with regular GST registration can claim input tax credit. Older bills do not store the scheme.
  const claims = itcClaimable(agreed?.scheme ?? registrationOf(sellerGstin, ''));
  const rate = charged ? sum([line.gstRate, line.cessRate, levyRateOf(line)]) : zero;
  return {
    id: line.id,
    itemId: line.itemId,
    name: line.description,
    description: line.itemDescription,
    qty: line.qty.toFixed(),
    freeQty: nonZero(line.freeQty)?.toFixed() ?? null,
    unitCode: line.unitCode,
    unitPrice: {
      ...decimalView(line.unitPrice),
      text: formatIndian(line.unitPrice, { fractionDigits: unitPricePlaces(line.unitPrice, line.qty) }),
    },
    discount: line.discount.isZero() ? null : decimalView(line.discount),
    discountPct: discountPct && fixedString(discountPct, 2),
    taxRate: fixedString(rate, rate.isInteger() ? 0 : 2),
    amount: decimalView(lineAmountWithTax(line, exchangeRate)),
    batch: line.batch,
    serialNos: line.serialNos,
    itc: taxed && claims ? (itcLabels[line.itc] ?? null) : null,
  };
}

function wholePaise(stored: unknown): bigint | null {
  if (typeof stored === 'number') return BigInt(Math.trunc(stored));
  return typeof stored === 'string' && /^-?\d+$/.test(stored) ? BigInt(stored) : null;
}

export type RevisionLine = ReturnType<typeof revisionView>;

export function revisionView({ id, revision, changedAt, snapshot }: InvoiceRevision) {
  const total = wholePaise(snapshot?.invoice.grand_total_minor);
  return { id, revision, changedAt, grandTotal: total === null ? null : amountView(total) };
}

const linkedBill = ({ invoiceId, docType, number, supplierBillNo, docDate, amountMinor }: BillLinkRow) => ({
  invoiceId,
  docType,
  typeLabel: linkTypeLabel(docType),
  ref: supplierBillNo || number,
  date: docDate,
  amount: amountView(amountMinor),
});

function totalsOf(invoice: Invoice, lines: readonly InvoiceLine[]) {
  const { docDiscount, grandTotalMinor } = invoice;
  const reverse = invoice.reverseCharge && supplierIssued(invoice.docType);
  const { subTotal, rest, discountPct, charges } = billTotalsRows(lines, docDiscount, reverse, invoice.exchangeRate);
  const taxMinor = invoice.cgstMinor + invoice.sgstMinor + invoice.igstMinor + invoice.cessMinor;
  const grandTotal = amountView(grandTotalMinor);
  return {
    subtotal: decimalView(subTotal),
    docDiscount: docDiscount.isZero() ? null : { ...decimalView(docDiscount), pct: discountPct },
    charges: charges.map((charge) => ({ ...charge, amount: decimalView(charge.amount) })),
    taxIncluded: !reverse,
    taxRows: taxComponentRows(invoice),
    levies: (reverse ? [] : leviesOf(lines)).map((levy) => ({ ...levy, amount: decimalView(levy.amount) })),
    roundOff: decimalView(paiseToRupees(invoice.roundOffMinor).plus(rest)),
    grandTotal,
    reverseCharge: reverse
      ? { total: amountView(grandTotalMinor + taxMinor), tax: amountView(taxMinor), payable: grandTotal }
      : null,
  };
}

function moneyOf({ invoice, row, receipts, billLinks, overMinor, usableMinor, waitingAdvances }: WatchedDocument) {
  const { receivedMinor = 0n, balanceMinor = 0n } = row ?? {};
  const onBill = amountIfAny(invoice.receivedOnBillMinor);
  const { loyaltyPointsC: pointsC, loyaltyValueMinor } = invoice;
  return {
    received: amountView(receivedMinor),
    balance: amountView(balanceMinor),
    receivedOnBill: onBill && { amount: onBill, mode: paidMode(invoice.receivedMode) },
    receivedRows: invoice.receivedRows.map(({ mode, amountMinor, reference }) => ({
      mode: paidMode(mode),
      amount: amountView(amountMinor),
      reference,
    })),
    receipts: receipts.map((payment) => ({
      paymentId: payment.paymentId,
      number: payment.number,
      date: payment.payDate,
      /** The first mode of a split payment. */
      mode: receiptModeOption(payment.mode),
      types: paymentTypesOf(payment),
      /** Null if the payment gave no discount. */
      discount: amountIfAny(payment.discountMinor),
      paid: amountView(payment.paidMinor),
      amount: amountView(payment.amountMinor),
    })),
    linkedBills: billLinks.map(linkedBill),
    /** Whether the bill has any payment: money or points with the bill itself, linked payments or set-off bills. */
    hasPayments: onBill !== null || pointsC > 0n || receipts.length + billLinks.length > 0,
    overReceived: invoice.status === 'cancelled' ? null : amountIfAny(overMinor),
    advanceAvailable: balanceMinor > 0n ? amountIfAny(usableMinor) : null,
    /** Advances on the party's orders that are not billed yet. This bill cannot use them. */
    waitingAdvances: (balanceMinor > 0n ? waitingAdvances : []).map(({ number, amountMinor, banked }) => ({
      number,
      amount: amountView(amountMinor).text,
      message: banked ? ('sales_advanceBanked' as const) : ('sales_advanceOnOrder' as const),
    })),
    loyalty: pointsC > 0n ? { points: pointsText(pointsC), value: amountView(loyaltyValueMinor) } : null,
  };
}

export type SaleViewRecord = ReturnType<typeof saleViewRecord>;

/** The texts and amounts of a document's page. */
export function saleViewRecord(doc: WatchedDocument, sourceLabel: string | null) {
  const { invoice, lines, party } = doc;
  const { paymentMode, receivedMode } = invoice;
  const onCredit = paymentMode === 'credit';
  return {
    returns: doc.returns.map(({ totalMinor, id, ...note }) => ({
      ...note,
      invoiceId: id,
      amount: amountView(totalMinor),
    })),
    id: invoice.id,
    docType: invoice.docType,
    number: invoice.number,
    date: invoice.docDate,
    time: invoice.docTime,
    dueDate: invoice.dueDate,
    paymentTerm: invoice.paymentTerm,
    /** "cash" means paid at once, in any way, e.g. by UPI. */
    paymentMode: onCredit ? ('credit' as const) : ('cash' as const),
    paidBy: onCredit
      ? ({ label: 'sales_credit', icon: 'clock' } as const)
      : paidMode(modeOfWhole(paymentMode, receivedMode)),
    partyBalance: balanceView(doc.partyBalanceMinor),
    partyLabel: invoice.partyId ? (party?.name ?? '') : invoice.billingName || null,
    phone: party?.phone ?? '',
    /** As stored on the document. The party's own GSTIN may have changed since. */
    gstin: invoice.buyerGstin || invoice.supplierGstin,
    category: doc.category,
    placeOfSupply: invoice.placeOfSupply,
    poNumber: invoice.poNumber,
    poDate: invoice.poDate,
    ewayBillNo: invoice.ewayBillNo,
    notes: invoice.notes,
    termsText: invoice.termsText,
    sourceLabel,
    revision: invoice.revision,
    cancelReason: invoice.cancelReason,
    cancelledAt: invoice.cancelledAt,
    supplierBillNo: invoice.supplierBillNo,
    supplierBillDate: invoice.supplierBillDate,
    lines: lines.filter(({ kind }) => kind !== 'charge').map((line) => lineView(line, invoice)),
    ...totalsOf(invoice, lines),
    ...moneyOf(doc),
    revisions: doc.revisions.map(revisionView),
  };
}
