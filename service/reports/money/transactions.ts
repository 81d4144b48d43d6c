import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { chosenDocuments, chosenPayments, purchaseSide, salesSide } from '../books/chosen';
import { documentRows, paymentRows, type RecordRow } from '../books/records';
import type { Report } from '../engine/report';
import { byDate, sumOfTypes } from '../engine/sums';

/** How far a bill or a payment is settled, in the four words that the two have in common. */
function payStatusOf({ status, received }: RecordRow): string {
  if (status === 'overdue') return received ? 'partial' : 'unpaid';
  return status === 'used' ? 'paid' : status === 'unused' ? 'unpaid' : status;
}

export const allTransactions: Report = async (asked) => {
  const { doc_type: docType, pay_status: payStatus } = asked.params;
  const isChosen = (type: string) => !docType || type === docType;
  const kinds = ['in', 'out'].filter((kind) => isChosen(`payment_${kind}`));
  const records = [
    ...(await documentRows(asked, chosenDocuments(asked, [...DocTypeSets.posting].filter(isChosen)))),
    ...(await paymentRows(asked, chosenPayments(asked, kinds))),
  ];
  return {
    rows: byDate(payStatus ? records.filter((row) => payStatusOf(row) === payStatus) : records),
    figures: (rows) => ({
      sale: sumOfTypes(rows, salesSide),
      purchase: sumOfTypes(rows, purchaseSide),
      payment_in: sumOfTypes(rows, ['payment_in']),
      payment_out: sumOfTypes(rows, ['payment_out']),
    }),
  };
};

export const payments: Report = async (asked) => {
  const { direction, status } = asked.params;
  const records = await paymentRows(asked, chosenPayments(asked, direction ? [direction] : undefined));
  return {
    rows: records
      .filter((row) => !status || row.status === status)
      .map((row) => ({ ...row, amount: row.total, unused: row.balance })),
    figures: (rows) => ({
      money_in: sumOfTypes(rows, ['payment_in']),
      money_out: sumOfTypes(rows, ['payment_out']),
      discount_in: sumOfTypes(rows, ['payment_in'], 'discount'),
      discount_out: sumOfTypes(rows, ['payment_out'], 'discount'),
    }),
  };
};
