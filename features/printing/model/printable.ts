import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import type { T } from '@/core/messages/useT';
import { amountColumnKeys } from '@/printing/model/columns';
import type { PaymentPrintModel } from '@/printing/model/paymentPrintModel';
import type { PrintModel } from '@/printing/model/printModel';
import type { ReceiptOptions } from '@/printing/model/receiptOptions';
import { renderPaymentHtml } from '@/printing/pages/paymentPage';
import { renderHtml } from '@/printing/pages/renderHtml';
import { composeReceipt } from '@/printing/receipts/buildReceipt';
import { composePaymentReceipt } from '@/printing/receipts/paymentReceipt';
import type { ReceiptModel } from '@/printing/receipts/receiptModel';
import { renderReceiptPageHtml } from '@/printing/thermal/receiptPage';
import type { ThermalPageOptions } from '@/printing/thermal/rollPage';
import { renderThermalHtml } from '@/printing/thermal/thermalPage';

/** The facts for the file name, and for the message when the record is shared. */
export interface ShareFacts {
  readonly title: string;
  readonly number: string;
  readonly company: string;
  /** Null for a challan without amounts. */
  readonly total: string | null;
  readonly phone: string;
  readonly email: string;
}

/**
 * A document or a payment that can be printed. Pages and receipts are rendered only when their functions are called.
 */
export interface Printable<Model = unknown> {
  readonly model: Model;
  readonly facts: ShareFacts;
  page(theme: string): string;
  /** The thermal receipt as an HTML page, which can print every script. */
  rollPage(options: ReceiptOptions, page: ThermalPageOptions): string;
  /**
   * The receipt for a printer that has only Latin letters. Captions are in English, and names are as they were typed.
   */
  receipt(options: ReceiptOptions): ReceiptModel;
}

/**
 * Gives texts in English, whatever the app's language: a receipt printer would print Hindi captions as question marks.
 */
export const inEnglish: T = createFormatter('en', english).t;

const noAmounts = { ...Object.fromEntries(amountColumnKeys.map((key) => [key, ''])), gross: '' };

/**
 * Removes the amounts from a challan that hides them. Pages leave out the columns with amounts, but receipts have fixed
 * columns and would print them.
 */
const withoutAmounts = (model: PrintModel): PrintModel => ({
  ...model,
  lines: model.lines.map((line) => ({ ...line, ...noAmounts })),
  labels: { ...model.labels, price: '', rate: '', amount: '' },
});

/** Adds the free goods to the quantity, as in "120 + 12". A receipt prints the unit after both. */
const withFreeGoods = (model: PrintModel, plus: string): PrintModel => ({
  ...model,
  lines: model.lines.map((line) =>
    line.free_qty ? { ...line, qty: `${line.qty ?? ''}${plus}${line.free_qty}`, free_qty: '' } : line,
  ),
});

function documentReceipt(model: PrintModel, options: ReceiptOptions): ReceiptModel {
  if (!model.totals.hidden) return composeReceipt(model, options);
  const receipt = composeReceipt(withoutAmounts(model), options);
  return {
    ...receipt,
    columns: { name: model.labels.item, qty: model.labels.qtyShort, rate: '', amount: '' },
    totals: receipt.totals.filter(({ part }) => part === 'qty'),
  };
}

export function printableDocument(build: (t: T) => PrintModel, t: T): Printable<PrintModel> {
  const model = build(t);
  const { title, doc, company, totals, billTo } = model;
  const contact = { phone: billTo?.phone ?? '', email: billTo?.email ?? '' };
  const hasFreeColumn = model.columns.some(({ key }) => key === 'free_qty');
  return {
    model,
    facts: {
      title,
      number: doc.number,
      company: company.name,
      total: totals.hidden ? null : totals.grandTotal,
      ...contact,
    },
    page: (theme) => renderHtml(hasFreeColumn ? model : withFreeGoods(model, ' + '), theme),
    rollPage(options, page) {
      if (!totals.hidden) return renderThermalHtml(model, options, page);
      const itemColumns = options.itemColumns.filter((key) => !amountColumnKeys.includes(key));
      return renderThermalHtml(withoutAmounts(model), { ...options, itemColumns }, page);
    },
    receipt: (options) => documentReceipt(withFreeGoods(build(inEnglish), '+'), options),
  };
}

export function printablePayment(build: (t: T) => PaymentPrintModel, t: T): Printable<PaymentPrintModel> {
  const model = build(t);
  const { title, doc, company, amount, receivedFrom } = model;
  return {
    model,
    facts: {
      title,
      number: doc.number,
      company: company.name,
      total: amount,
      phone: receivedFrom.phone,
      email: receivedFrom.email,
    },
    page: (theme) => renderPaymentHtml(model, theme),
    rollPage: (options, page) => renderReceiptPageHtml(composePaymentReceipt(model, options), page),
    receipt: (options) => composePaymentReceipt(build(inEnglish), options),
  };
}
