import type { PlainMessageId, T } from '@/core/messages/useT';
import { englishLabels, type PrintLabels } from '@/printing/model/printLabels';
import { type PrintPair, present } from '@/printing/model/printPair';
import type { DocumentRecords } from './documentRecords';
import { printDate } from './printFormats';

type LabelKey = keyof PrintLabels;
type Captions = Readonly<Partial<Record<LabelKey, PlainMessageId>>>;

const keys = Object.keys(englishLabels) as LabelKey[];
const usualId = (key: LabelKey): PlainMessageId => (key === 'nameLabel' ? 'print_name' : `print_${key}`);

const order = { invoiceNo: 'print_orderNo', received: 'print_advance' } as const;
const byType: Readonly<Record<string, Captions | undefined>> = {
  purchase: { billTo: 'print_supplier', received: 'print_paid', invoiceNo: 'print_purchaseNo' },
  debit_note: { billTo: 'print_returnTo', invoiceNo: 'print_returnNo' },
  expense: { billTo: 'print_party', received: 'print_paid', invoiceNo: 'print_expenseNo', cashSale: 'print_noParty' },
  estimate: { billTo: 'print_estimateFor', invoiceNo: 'print_estimateNo' },
  proforma: { billTo: 'print_proformaFor', invoiceNo: 'print_proformaNo' },
  sale_order: { ...order, billTo: 'print_orderFrom' },
  purchase_order: { ...order, billTo: 'print_orderTo' },
  challan: { billTo: 'print_challanFor', invoiceNo: 'print_challanNo' },
  credit_note: {
    billTo: 'print_returnFrom',
    invoiceNo: 'print_returnNo',
    received: 'print_paid',
    loyaltyRedeemed: 'print_loyaltyReturned',
    earnedPoints: 'print_revertedPoints',
  },
};

export const documentLabels = (docType: string, t: T) =>
  Object.fromEntries(keys.map((key) => [key, t(byType[docType]?.[key] ?? usualId(key))])) as PrintLabels;

/** Facts that only some types of document have, e.g. the supplier's bill number on a purchase. */
export function extraFacts({ invoice, accounts }: DocumentRecords, t: T): PrintPair[] {
  const { refInvoiceNumber, refInvoiceDate, reverseCharge, expenseAccountCode } = invoice;
  const fact = (label: PlainMessageId, value: string) => value && { label: t(label), value };
  const charge = fact('print_reverseCharge', t(reverseCharge ? 'print_yes' : 'print_no'));
  switch (invoice.docType) {
    case 'credit_note':
      return present([
        fact('print_refInvoiceNo', refInvoiceNumber),
        fact('print_refInvoiceDate', printDate(refInvoiceDate)),
      ]);
    case 'debit_note':
      return present([
        charge,
        fact('print_refBillNo', refInvoiceNumber),
        fact('print_refBillDate', printDate(refInvoiceDate)),
      ]);
    case 'purchase':
      return present([
        fact('print_supplierBillNo', invoice.supplierBillNo),
        fact('print_supplierBillDate', printDate(invoice.supplierBillDate)),
        reverseCharge && charge,
      ]);
    case 'expense':
      return present([
        fact(
          'print_expenseCategory',
          accounts.find(({ code }) => code === expenseAccountCode)?.name ?? expenseAccountCode,
        ),
      ]);
    default:
      return [];
  }
}
