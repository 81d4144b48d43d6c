import type { PaymentPrintModel } from '../model/paymentPrintModel';
import { rs } from '../model/printedAmount';
import { captioned, present } from '../model/printPair';
import type { ReceiptOptions } from '../model/receiptOptions';
import { foldReceipt } from './latin';
import { type ReceiptModel, standingLines } from './receiptModel';

export type PaymentReceiptOptions = Partial<
  Pick<ReceiptOptions, 'showAddress' | 'showPhone' | 'showGstin' | 'extraLines'>
>;

/**
 * Composes the receipt of a payment. Its texts can have any letters, e.g. Hindi ones. For a printer with only Latin
 * letters, use `buildPaymentReceipt`.
 */
export function composePaymentReceipt(model: PaymentPrintModel, options: PaymentReceiptOptions = {}): ReceiptModel {
  const { showAddress = true, showPhone = true, showGstin = true, extraLines = 2 } = options;
  const { company, doc, receivedFrom, rows, discount, labels } = model;
  const { revision, cancelled } = standingLines(doc, labels);
  const total = (label: string, value: string) => ({ label, value: rs(value) });
  return {
    header: [
      company.name,
      ...present([
        ...(showAddress ? company.address : []),
        showPhone && captioned(labels.phone, company.phone),
        showGstin && captioned(labels.gstin, company.gstin),
      ]),
    ],
    title: model.title,
    meta: present([
      `${labels.receiptNo}: ${doc.number}`,
      `${labels.date}: ${doc.date}`,
      `${labels.mode}: ${doc.mode}`,
      captioned(labels.bankAccount, doc.bankAccount),
      captioned(labels.reference, doc.reference),
      revision,
      cancelled,
      labels.cancelReason && captioned(labels.cancelReason, doc.cancelled),
    ]),
    party: present([`${labels.receivedFrom}: ${receivedFrom.name}`, captioned(labels.phone, receivedFrom.phone)]),
    columns: { name: labels.billNo, qty: '', rate: '', amount: labels.settled },
    lines: model.settled.map(({ number, date, amount }) => ({
      name: `${number} ${date}`,
      qty: '',
      rate: '',
      amount: rs(amount),
    })),
    totals: present([
      { ...total(labels.amountReceived, model.amount), bold: true },
      ...(rows.length > 1 ? rows : []).map(({ label, value }) => total(`  ${label}`, value)),
      discount && total(labels.discount, discount.amount),
      discount && { ...total(labels.total, discount.total), bold: true },
      model.unused && total(labels.unusedAdvance, model.unused),
      model.partyBalance && total(labels.partyBalance, model.partyBalance),
    ]),
    notes: present([captioned(labels.amountInWords, model.amountInWords), captioned(labels.notes, model.notes)]),
    footer: [labels.thanks],
    extraLines: extraLines + 1,
  };
}

/** The receipt of a payment for a receipt printer, which has only Latin letters. */
export const buildPaymentReceipt = (model: PaymentPrintModel, options?: PaymentReceiptOptions): ReceiptModel =>
  foldReceipt(composePaymentReceipt(model, options));
