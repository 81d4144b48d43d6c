import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { chosenDocuments, chosenPayments, purchaseSide, salesSide } from '../books/chosen';
import { documentRows, hasStatus, paymentRows, type RecordRow, withSign } from '../books/records';
import type { Cells, Report } from '../engine/report';
import { byDate, moneySum, sumOfTypes } from '../engine/sums';

/**
 * Like `hasStatus`, for the four statuses that bills and payments share. An overdue bill that is partly paid counts as
 * "partial", and a fully used payment as "paid".
 */
function hasPayStatus(row: RecordRow, asked: string): boolean {
  if (asked === 'partial' && row.status === 'overdue') return Boolean(row.received);
  return hasStatus(row, asked) || (asked === 'paid' && row.status === 'used');
}

const sideOf = ({ type }: Cells) =>
  salesSide.some((sold) => sold === type) ? 'sale' : purchaseSide.some((bought) => bought === type) ? 'purchase' : type;

/** Removes the totals of columns that mix e.g. sales and purchases, since their sum means nothing. */
function totalsOfOneSide(rows: readonly Cells[], ...columns: readonly string[]) {
  const sides = new Set(rows.map(sideOf));
  return sides.size > 1 ? Object.fromEntries(columns.map((column) => [column, null])) : {};
}

export const allTransactions: Report = async (asked) => {
  const { doc_type: docType, pay_status: payStatus } = asked.params;
  const isChosen = (type: string) => !docType || type === docType;
  const kinds = ['in', 'out'].filter((kind) => isChosen(`payment_${kind}`));
  const records = [
    ...(await documentRows(asked, chosenDocuments(asked, [...DocTypeSets.posting].filter(isChosen)))).map(withSign),
    ...(await paymentRows(asked, chosenPayments(asked, kinds))),
  ];
  return {
    rows: byDate(payStatus ? records.filter((row) => hasPayStatus(row, payStatus)) : records),
    totals: (rows) => totalsOfOneSide(rows, 'total', 'received', 'balance'),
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
      .filter((row) => !status || hasStatus(row, status))
      .map((row) => ({ ...row, amount: row.total, unused: row.balance })),
    totals: (rows) => totalsOfOneSide(rows, 'amount', 'discount', 'linked', 'unused'),
    figures: (rows) => ({
      unused: moneySum(rows, 'unused'),
      money_in: sumOfTypes(rows, ['payment_in']),
      money_out: sumOfTypes(rows, ['payment_out']),
      discount_in: sumOfTypes(rows, ['payment_in'], 'discount'),
      discount_out: sumOfTypes(rows, ['payment_out'], 'discount'),
    }),
  };
};
