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

/** What a file is named after, and a message says. */
export interface ShareFacts {
  readonly title: string;
  readonly number: string;
  readonly company: string;
  /** Null for a challan that tells no amounts. */
  readonly total: string | null;
  readonly phone: string;
  readonly email: string;
}

/** A document or a payment, as far as printing them is the same. Nothing is drawn until it is asked for. */
export interface Printable<Model = unknown> {
  readonly model: Model;
  readonly facts: ShareFacts;
  page(theme: string): string;
  /** The receipt as a page, which keeps every script. */
  rollPage(options: ReceiptOptions, page: ThermalPageOptions): string;
  /** The receipt for a printer that has only Latin letters: its captions are English, its names as they were typed. */
  receipt(options: ReceiptOptions): ReceiptModel;
}

/** A receipt printer would make question marks of Hindi captions. */
export const inEnglish: T = createFormatter('en', english).t;

const noAmounts = { ...Object.fromEntries(amountColumnKeys.map((key) => [key, ''])), gross: '' };

/** A challan that hides its amounts: a page leaves out their columns, but a receipt has its own, and would print them. */
const withoutAmounts = (model: PrintModel): PrintModel => ({
  ...model,
  lines: model.lines.map((line) => ({ ...line, ...noAmounts })),
  labels: { ...model.labels, price: '', rate: '', amount: '' },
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
  return {
    model,
    facts: {
      title,
      number: doc.number,
      company: company.name,
      total: totals.hidden ? null : totals.grandTotal,
      ...contact,
    },
    page: (theme) => renderHtml(model, theme),
    rollPage(options, page) {
      if (!totals.hidden) return renderThermalHtml(model, options, page);
      const itemColumns = options.itemColumns.filter((key) => !amountColumnKeys.includes(key));
      return renderThermalHtml(withoutAmounts(model), { ...options, itemColumns }, page);
    },
    receipt: (options) => documentReceipt(build(inEnglish), options),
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
