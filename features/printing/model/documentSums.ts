import type { T } from '@/core/messages/useT';
import type { StoredSplitRow } from '@/data/finalizer/records';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { totalQuantity } from '@/domain/documents/totalQuantity';
import { youSaved } from '@/domain/documents/youSaved';
import { Buyer } from '@/domain/gst/buyer';
import { supplierIssued } from '@/domain/gst/gstSides';
import { zero } from '@/domain/money/decimal';
import { paiseToRupees } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';
import { pointsText } from '@/domain/parties/loyalty';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import type { PrintTaxMode, PrintTotals } from '@/printing/model/printModel';
import { showsCgst, showsIgst } from '@/printing/model/totalsRows';
import { billTotalsRows } from '../../shared/documents/documentTotals';
import { leviesOf, levyRateOf, levyText } from '../../shared/documents/levies';
import { paidMode, paymentTypesText } from '../../shared/payments/paymentModes';
import type { PrintLayout } from '../settings/printSettings';
import { type DocumentRecords, printsPoints } from './documentRecords';
import { documentTaxMinor, printTaxRows } from './documentTaxes';
import { amountTexts, rawAmount } from './printFormats';

/** The label for one part of a split payment: "UPI (4471)". */
export const splitRowLabel = ({ mode, reference }: StoredSplitRow, t: T): string =>
  paymentTypesText([{ mode: paidMode(mode), reference }], t);

export function printTotals(records: DocumentRecords, taxMode: PrintTaxMode, layout: PrintLayout, t: T): PrintTotals {
  const { invoice, lines, taxes, settlement, partyBalanceMinor } = records;
  const { docType, grandTotalMinor, roundOffMinor, cessMinor, docDiscount, receivedRows, otherMinor, exchangeRate } =
    invoice;
  const { show, values } = layout;
  const { money, figure, words } = amountTexts(layout);
  const moneyIf = (shown: boolean, amount: Parameters<typeof money>[0]) => (shown ? money(amount) : null);

  // Open challans print their amounts as before after challans were switched off.
  const hidden = docType === 'challan' && SettingsRegistry.value(values, 'txn.challan_print_amount') !== true;
  const reverseCharge = supplierIssued(docType) && invoice.reverseCharge;
  const isActive = invoice.status !== 'cancelled';
  const takesPayments = DocTypeSets.takeMoney.has(docType);
  // An order that was billed prints no balance: "0.00" below a larger total would look like a wrong sum.
  const isBilledOrder =
    DocTypeSets.orders.has(docType) && settlement.balanceMinor === 0n && settlement.receivedMinor < grandTotalMinor;
  const showsPartyBalance = show.partyBalance && Boolean(invoice.partyId);
  const showsPoints = isActive && printsPoints(invoice, values);
  const taxMinor = documentTaxMinor(invoice);
  const {
    subTotal,
    rest: roundingRest,
    discountPct,
    charges,
  } = billTotalsRows(lines, docDiscount, reverseCharge, exchangeRate);
  const roundOff = paiseToRupees(invoice.roundOffEnabled ? roundOffMinor : 0n).plus(roundingRest);
  // Adds the rates of other taxes to the GST rate, because `youSaved` compares prices with the MRP, which includes all
  // taxes.
  const taxedLines = lines.map((line) =>
    taxMode === 'none'
      ? { ...line, gstRate: zero, cessRate: zero }
      : { ...line, gstRate: line.gstRate.plus(levyRateOf(line)) },
  );
  const saved = youSaved(taxedLines, docDiscount).plus(paiseToRupees(invoice.loyaltyValueMinor));
  // Only documents for buyers print "You saved". On a purchase the shop itself is the buyer, and a return saves
  // nothing.
  const isForBuyer = Buyer.side(docType) && docType !== 'credit_note';
  // If the document has no GST but another tax, e.g. mandi tax, the GST rows are left out: they would all be zero.
  const bearsGst = taxMinor > 0n || otherMinor === 0n;
  const grandTotalRaw = rawAmount(grandTotalMinor);

  return {
    subtotal: money(subTotal),
    ...(reverseCharge && { itemsTotal: money(billTotalsRows(lines, docDiscount, false, exchangeRate).subTotal) }),
    docDiscount: moneyIf(!docDiscount.isZero(), docDiscount),
    docDiscountPct: discountPct,
    charges: charges.map(({ name, rate, amount }) => ({
      label: rate === null ? name : t('sales_chargeInclTax', { name, rate }),
      value: money(amount),
    })),
    taxIncluded: !reverseCharge,
    taxable: money(invoice.taxableTotal),
    taxRows: show.taxDetails && !hidden ? printTaxRows(taxes, lines, taxMode, figure, t) : [],
    taxMode,
    cgst: moneyIf(bearsGst && showsCgst({ taxMode }), invoice.cgstMinor),
    sgst: moneyIf(bearsGst && showsCgst({ taxMode }), invoice.sgstMinor),
    igst: moneyIf(bearsGst && showsIgst({ taxMode }), invoice.igstMinor),
    cess: moneyIf(cessMinor > 0n, cessMinor),
    levies: leviesOf(lines).map((levy) => ({ label: levyText(levy, t('print_otherTax')), value: money(levy.amount) })),
    roundOff: moneyIf(!roundOff.isZero(), roundOff),
    grandTotal: money(grandTotalMinor),
    grandTotalRaw,
    received: moneyIf(show.received && isActive && takesPayments, settlement.receivedMinor),
    receivedRows:
      receivedRows.length > 1 && settlement.receivedMinor > 0n
        ? receivedRows.map((row) => ({ label: splitRowLabel(row, t), value: money(row.amountMinor) }))
        : [],
    reverseCharge: reverseCharge ? { total: money(grandTotalMinor + taxMinor), tax: money(taxMinor) } : null,
    balance: moneyIf(show.balance && isActive && takesPayments && !isBilledOrder, settlement.balanceMinor),
    partyBalance: moneyIf(showsPartyBalance && DocTypeSets.posting.has(docType), partyBalanceMinor),
    previousBalance: moneyIf(
      showsPartyBalance && showsPoints && docType === 'sale',
      partyBalanceMinor - settlement.balanceMinor,
    ),
    youSaved: moneyIf(show.youSaved && isForBuyer && !Rounding.round(saved, Rounding.minor).isZero(), saved),
    loyalty:
      isActive && invoice.loyaltyPointsC > 0n
        ? { value: money(invoice.loyaltyValueMinor), points: pointsText(invoice.loyaltyPointsC) }
        : null,
    pointsEarned: showsPoints ? pointsText(records.earnedPointsC) : null,
    pointsAvailable: showsPoints ? pointsText(records.availablePointsC) : null,
    totalQty: show.totalQty
      ? totalQuantity(lines.flatMap(({ kind, qty, unitCode }) => (kind === 'item' ? [{ qty, unit: unitCode }] : [])))
      : null,
    amountInWords: hidden ? null : words(grandTotalRaw),
    hidden,
  };
}
