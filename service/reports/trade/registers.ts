import { chosenDocuments, purchaseSide, salesSide } from '../books/chosen';
import { documentRows, type RecordRow, withSign } from '../books/records';
import type { Asked, Cells, Report } from '../engine/report';
import { countOf, moneySum } from '../engine/sums';

/** As in the lists of bills, "unpaid" is whatever has something open: bills paid in part and late ones too. */
const hasStatus = (row: RecordRow, status: string) =>
  status === 'unpaid' ? (row.balance ?? 0n) > 0n : row.status === status;

async function register(asked: Asked, docTypes: readonly string[]) {
  const { status } = asked.params;
  const rows = (await documentRows(asked, chosenDocuments(asked, docTypes))).map(withSign);
  return status ? rows.filter((row) => hasStatus(row, status)) : rows;
}

const billsOf = (rows: readonly Cells[], docType: string, { params }: Asked) =>
  countOf(
    rows.filter(({ type }) => type === docType),
    params.status,
  );

export const saleRegister: Report = async (asked) => ({
  rows: await register(asked, salesSide),
  figures: (rows) => ({ bills: billsOf(rows, 'sale', asked) }),
});

export const purchaseRegister: Report = async (asked) => ({
  rows: await register(asked, purchaseSide),
  figures(rows) {
    const overdue = moneySum(
      rows.filter((row) => row.status === 'overdue'),
      'balance',
    );
    const paid = moneySum(rows, 'received');
    return { paid, overdue, unpaid: moneySum(rows, 'balance') - overdue, bills: billsOf(rows, 'purchase', asked) };
  },
});
