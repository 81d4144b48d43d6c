import { chosenDocuments, purchaseSide, salesSide } from '../books/chosen';
import { documentRows, hasStatus, type RecordRow, withSign } from '../books/records';
import type { Asked, Cells, Report } from '../engine/report';
import { countOf, moneySum } from '../engine/sums';

async function register(asked: Asked, docTypes: readonly string[]) {
  const { status } = asked.params;
  const rows = await documentRows(asked, chosenDocuments(asked, docTypes));
  // The filter "unpaid" leaves out returns that are not refunded yet: their negative amounts would lower the total of
  // the unpaid bills.
  const isAsked = (row: RecordRow) => !status || (hasStatus(row, status) && (status !== 'unpaid' || row.weight !== -1));
  return rows.filter(isAsked).map(withSign);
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
