import { sql } from '@/data/store/sql';
import { Accounts } from '@/domain/ledger/accounts';
import { type Decimal, quotient } from '@/domain/money/decimal';
import { paiseToRupees, rupeesToPaise } from '@/domain/money/paise';
import { gstOf } from '@/domain/reports/paiseLines';
import { readChart } from '../books/chart';
import { liveDocuments, salesSide } from '../books/chosen';
import { readItemLines } from '../books/itemLines';
import { documentRows } from '../books/records';
import type { Asked, Cells, Report } from '../engine/report';
import { byDate, byName, moneySum, summedBy } from '../engine/sums';

/** Expenses with their tax. The value of loyalty points that customers used on their bills is an expense as well. */
async function spent(asked: Asked): Promise<Cells[]> {
  const expenses = await documentRows(asked, liveDocuments(asked, ['expense']));
  const withPoints = await documentRows(asked, sql`${liveDocuments(asked, salesSide)} AND i.loyalty_value_minor > 0`);
  return [
    ...expenses.map((row) => ({ ...row, paid: row.received })),
    ...withPoints.map((row) => ({
      ...row,
      account: Accounts.loyaltyRedeemed,
      category_label: 'loyalty_redeemed',
      payment_types: [],
      total: row.loyalty_value,
      paid: row.loyalty_value,
      balance: 0n,
      due_date: null,
      status: 'paid',
      overdue_days: null,
    })),
  ];
}

export const expenses: Report = async (asked) => ({ rows: byDate(await spent(asked)) });

export const expenseCategories: Report = async (asked) => {
  const accountOf = await readChart(asked);
  const parts = (await spent(asked)).map(({ account, category_label, weight = 1, total }) => {
    const { name, direct } = accountOf(`${account}`);
    return {
      account,
      category: name,
      category_label,
      category_type: direct ? 'direct' : 'indirect',
      weight,
      amount: total,
    };
  });
  return {
    rows: byName(summedBy(parts, 'account', { money: ['amount'] }), 'category'),
    figures: (rows) => ({ total: moneySum(rows, 'amount') }),
  };
};

function unitPrice(row: Cells): bigint | null {
  const qty = row.qty as Decimal;
  const amount = paiseToRupees(row.amount as bigint);
  return qty.isZero() ? null : rupeesToPaise(quotient(amount, qty));
}

export const expenseItems: Report = async (asked) => {
  const parts = (await readItemLines(asked, ['expense'])).map(({ cells, line }) => ({
    ...cells,
    qty: line.qty,
    amount: line.net + gstOf(line) + line.other,
  }));
  const items = byName(summedBy(parts, 'item_key', { money: ['amount'], qty: ['qty'] }), 'item_name');
  return { rows: items.map((row) => ({ ...row, unit_price: unitPrice(row) })) };
};
