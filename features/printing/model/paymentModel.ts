import type { PlainMessageId, T } from '@/core/messages/useT';
import type { Party } from '@/data/parties/partyList';
import type { PaymentLinkRow } from '@/data/payments/allocations';
import type { Payment } from '@/data/payments/payment';
import type { PaymentLabelKey, PaymentPrintModel } from '@/printing/model/paymentPrintModel';
import { paymentTypesOf } from '../../shared/payments/paymentModes';
import { printLayoutOf } from '../settings/printSettings';
import { splitRowLabel } from './documentSums';
import { blankPrintParty, printCompany, printParty, printSignature } from './firmLook';
import { amountTexts, printDate, printState, rawAmount } from './printFormats';
import { type PrintShop, printingFirm } from './printShop';

/** The stored data that is needed to print one payment. */
export interface PaymentRecords {
  readonly shop: PrintShop;
  readonly payment: Payment;
  readonly links: readonly PaymentLinkRow[];
  readonly party: Party | null;
  readonly partyBalanceMinor: bigint;
  /** Whether the user may see costs, i.e. what the shop pays for goods. */
  readonly seesCosts: boolean;
  readonly showsBills: boolean;
}

const moneyIn: Readonly<Record<PaymentLabelKey | 'cancelReason', PlainMessageId>> = {
  receiptNo: 'payPrint_receiptNo',
  date: 'print_date',
  mode: 'payPrint_mode',
  reference: 'payPrint_reference',
  bankAccount: 'payPrint_bankAccount',
  receivedFrom: 'payPrint_receivedFrom',
  amountReceived: 'payPrint_amountReceived',
  billsSettled: 'payPrint_billsSettled',
  billNo: 'payPrint_billNo',
  billDate: 'payPrint_billDate',
  billTotal: 'payPrint_billTotal',
  settled: 'payPrint_settled',
  unusedAdvance: 'payPrint_unusedAdvance',
  amountInWords: 'print_amountInWords',
  partyBalance: 'print_partyBalance',
  notes: 'payPrint_notes',
  forCompany: 'print_forCompany',
  cancelled: 'print_cancelled',
  cancelReason: 'sales_cancelReason',
  revision: 'print_revision',
  thanks: 'print_thanks',
  phone: 'print_phone',
  email: 'print_email',
  gstin: 'print_gstin',
  state: 'print_state',
  discount: 'payPrint_discount',
  total: 'print_total',
};

const moneyOut: typeof moneyIn = {
  ...moneyIn,
  receiptNo: 'payPrint_voucherNo',
  receivedFrom: 'payPrint_paidTo',
  amountReceived: 'payPrint_amountPaid',
};

/** A stored payment, ready to print. */
export function paymentPrintModel(
  { shop, payment, links, party, partyBalanceMinor, seesCosts, showsBills }: PaymentRecords,
  t: T,
): PaymentPrintModel {
  const { amountMinor, discountMinor, rows } = payment;
  const layout = printLayoutOf(shop.values, t);
  const { money, words } = amountTexts(layout);
  const { firm, look } = printingFirm(shop, payment.firmId);
  const isMoneyOut = payment.kind === 'out';
  const isCancelled = payment.status === 'cancelled';
  const isSplit = rows.length > 1;
  const singlePart = isSplit ? null : (rows[0] ?? payment);
  const bankName = (id: string | null | undefined) => shop.banks.find((bank) => bank.id === id)?.name ?? '';
  const settled = links.filter(({ billState }) => billState === 'finalized');
  const unusedMinor = settled.reduce((remaining, link) => remaining - link.amountMinor, amountMinor + discountMinor);
  const state = printState(firm ? firm.stateCode : shop.company?.stateCode);

  return {
    title: t(isMoneyOut ? 'payPrint_titleOut' : 'payPrint_title'),
    company: printCompany(look, { gstin: firm?.gstin ?? '', state }, layout),
    doc: {
      number: payment.number,
      date: printDate(payment.payDate),
      mode: [...new Set(paymentTypesOf(payment).map(({ mode }) => t(mode.label)))].join(', '),
      reference: singlePart?.reference ?? '',
      bankAccount: bankName(singlePart?.bankAccountId),
      revision: payment.revision,
      cancelled: isCancelled ? (payment.cancelReason ?? '') : null,
    },
    receivedFrom: party ? printParty(party) : blankPrintParty,
    amount: money(amountMinor),
    rows: (isSplit ? rows : []).map((row) => ({
      label: [splitRowLabel(row, t), bankName(row.bankAccountId)].filter(Boolean).join(' · '),
      value: money(row.amountMinor),
    })),
    discount: discountMinor > 0n ? { amount: money(discountMinor), total: money(amountMinor + discountMinor) } : null,
    amountInWords: words(rawAmount(amountMinor)),
    settled: (showsBills ? settled : []).map((link) => ({
      number: link.number,
      date: printDate(link.docDate),
      total: seesCosts || !isMoneyOut ? money(link.grandTotalMinor) : null,
      amount: money(link.amountMinor),
    })),
    unused: !isCancelled && unusedMinor > 0n ? money(unusedMinor) : null,
    partyBalance: layout.show.partyBalance && party ? money(partyBalanceMinor) : null,
    notes: payment.notes || null,
    signature: printSignature(look, layout),
    labels: Object.fromEntries(
      Object.entries(isMoneyOut ? moneyOut : moneyIn).map(([key, id]) => [key, t(id)]),
    ) as PaymentPrintModel['labels'],
    page: layout.page,
  };
}
