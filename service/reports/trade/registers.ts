import { chosenDocuments, purchaseSide, salesSide } from '../books/chosen';
import { documentRows, withSign } from '../books/records';
import type { Asked, Report } from '../engine/report';
import { moneySum } from '../engine/sums';

async function register(asked: Asked, docTypes: readonly string[]) {
  const { status } = asked.params;
  const rows = (await documentRows(asked, chosenDocuments(asked, docTypes))).map(withSign);
  return status ? rows.filter((row) => row.status === status) : rows;
}

export const saleRegister: Report = async (asked) => ({ rows: await register(asked, salesSide) });

export const purchaseRegister: Report = async (asked) => ({
  rows: await register(asked, purchaseSide),
  figures(rows) {
    const overdue = moneySum(
      rows.filter((row) => row.status === 'overdue'),
      'balance',
    );
    return { paid: moneySum(rows, 'received'), overdue, unpaid: moneySum(rows, 'balance') - overdue };
  },
});
