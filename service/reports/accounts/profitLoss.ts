/*
 * Builds the profit and loss statement from three sources: the period's journal movements, the
 * value of the stock at both ends of the period and, for the simple view, the bills themselves.
 * Gross profit is worked out once, by `accountingLines`, whichever view is asked for.
 * `simpleLines` receives that figure and fits its own lines to it, so both views end in the same
 * gross and net profit. Account balances are debits less credits throughout, so income is negative
 * until a line turns its sign.
 */
import { minor, text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { Accounts } from '@/domain/ledger/accounts';
import { readChart } from '../books/chart';
import { liveDocuments, tradeTypes } from '../books/chosen';
import { eveOf } from '../books/days';
import { accountMovements } from '../books/journal';
import { type Asked, type Cells, type Report, rowsOf } from '../engine/report';
import {
  accountLines,
  type Balance,
  heading,
  isEarnedOrSpent,
  isInputTax,
  isOutputTax,
  isStockAccount,
  line,
  netOf,
  stockValue,
  sumOfLines,
  total,
} from './statementLines';

const { sales, chargesSale, discReceived, purchases, chargesPurchase, discAllowed } = Accounts;

/** Accounts that the accounting view shows under a label of its own, and not under the account's name. */
const named: readonly string[] = [sales, chargesSale, discReceived, purchases, chargesPurchase, discAllowed];

interface Trading {
  /** Debits less credits of an account in the period. */
  net(code: string): bigint;
  /** Accounts of the gross profit that are not in `named`. */
  readonly direct: readonly Balance[];
  readonly openingStock: bigint;
  readonly closingStock: bigint;
}

const ofType = (accounts: readonly Balance[], type: Balance['type']) => accounts.filter((each) => each.type === type);

/**
 * Income and costs both come out as positive amounts here, with closing stock as a negative cost.
 * With sales of 1000, opening stock of 200, purchases of 500 and closing stock of 300, the costs
 * are 400 and the gross profit is 600. Accounts in `direct` must not repeat those in `named`, or
 * they would count twice.
 */
function accountingLines({ net, direct, openingStock, closingStock }: Trading) {
  const ifAny = (id: string, amount: bigint) => (amount === 0n ? [] : [line(id, amount)]);
  const income = [
    line('pl_sales', -net(sales)),
    line('pl_chargesSale', -net(chargesSale)),
    ...ifAny('pl_discountReceived', -net(discReceived)),
    ...accountLines(ofType(direct, 'income'), -1n),
  ];
  const costs = [
    line('pl_openingStock', openingStock),
    line('pl_purchases', net(purchases)),
    line('pl_chargesPurchase', net(chargesPurchase)),
    ...ifAny('pl_discountAllowed', net(discAllowed)),
    ...accountLines(ofType(direct, 'expense'), 1n),
    line('pl_closingStock', -closingStock),
  ];
  return {
    gross: sumOfLines(income) - sumOfLines(costs),
    lines: [heading('pl_income'), ...income, heading('pl_cogs'), ...costs, total('pl_cogsTotal', sumOfLines(costs))],
  };
}

/**
 * The lines of the simple view. Sales and purchases include tax, as shopkeepers know them, and separate lines take the
 * tax out again.
 */
async function simpleLines(
  asked: Asked,
  { net, openingStock, closingStock }: Trading,
  gross: bigint,
): Promise<Cells[]> {
  const bills = liveDocuments(asked, tradeTypes);
  const totals = await rowsOf(
    asked,
    sql`SELECT i.doc_type, SUM(i.grand_total_minor) AS total FROM invoices i WHERE ${bills} GROUP BY i.doc_type`,
  );
  // Reads the tax from the journal entries of the same bills that `totals` adds up, so tax posted
  // from other sources does not enter the tax lines.
  const posted = await rowsOf(
    asked,
    sql`SELECT l.account_code, SUM(l.debit_minor - l.credit_minor) AS net
      FROM invoices i CROSS JOIN journal_entries e ON e.source_id = i.id CROSS JOIN journal_lines l ON l.entry_id = e.id
      WHERE ${bills} GROUP BY l.account_code`,
  );
  const totalOf = (docType: string) => minor(totals.find((row) => row.doc_type === docType) ?? {}, 'total');
  const taxOf = (picked: (code: string) => boolean) =>
    posted.reduce((sum, row) => (picked(text(row, 'account_code')) ? sum + minor(row, 'net') : sum), 0n);
  // Each amount carries the sign of its effect on profit, so the lines can simply be added up.
  // Output tax is a credit and thus negative: a sale of 11800 that includes 1800 of tax leaves
  // 10000. Input tax is a debit and adds back what the purchases include.
  const trade = [
    line('pl_sale', totalOf('sale')),
    line('pl_saleReturn', -totalOf('credit_note')),
    line('pl_purchase', -totalOf('purchase')),
    line('pl_purchaseReturn', totalOf('debit_note')),
    line('pl_discountReceived', -net(discReceived)),
    line('pl_discountAllowed', -net(discAllowed)),
    line('pl_taxPayable', taxOf(isOutputTax)),
    line('pl_taxReceivable', taxOf(isInputTax)),
  ];
  // The signs are opposite to those in `accountingLines`, where stock is part of the costs.
  // `pl_otherTrading` then takes whatever is still missing from `gross`, such as charges and other
  // direct accounts.
  const stocks = [line('pl_openingStock', -openingStock), line('pl_closingStock', closingStock)];
  return [
    heading('pl_trading'),
    ...trade,
    line('pl_otherTrading', gross - sumOfLines([...trade, ...stocks])),
    ...stocks,
  ];
}

export const profitLoss: Report = async (asked) => {
  // Opening stock is the value at the end of the day before the period. `from` must be a real
  // date, since `eveOf` throws on an empty one.
  const eve = eveOf(asked.from);
  const [accountOf, stock] = [await readChart(asked), await asked.stock.items(eve, asked.to)];
  const moved = Array.from(await accountMovements(asked), ([code, { debit, credit }]) => ({
    ...accountOf(code),
    net: debit - credit,
  }));
  // Accounts in `named` have fixed lines, and stock accounts are replaced by computed values. The
  // rest is split by `direct`: one part goes into gross profit, the other below it, so no account
  // counts twice.
  const others = moved.filter((account) => isEarnedOrSpent(account) && !named.includes(account.code));
  const trading: Trading = {
    net: (code) => netOf(moved, (each) => each === code),
    direct: others.filter(({ direct }) => direct),
    // Opening stock that was entered within the period counts as opening stock here, not as profit.
    openingStock: stockValue(stock, eve) + netOf(moved, isStockAccount),
    closingStock: stockValue(stock, asked.to),
  };
  const { gross, lines } = accountingLines(trading);
  const indirect = others.filter(({ direct }) => !direct);
  const [income, expenses] = [
    accountLines(ofType(indirect, 'income'), -1n),
    accountLines(ofType(indirect, 'expense'), 1n),
  ];
  const profit = gross + sumOfLines(income) - sumOfLines(expenses);
  return {
    rows: [
      ...(asked.params.view === 'accounting' ? lines : await simpleLines(asked, trading, gross)),
      total('pl_grossProfit', gross),
      heading('pl_otherIncome'),
      ...income,
      total('pl_otherIncomeTotal', sumOfLines(income)),
      heading('pl_expenses'),
      ...expenses,
      total('pl_expensesTotal', sumOfLines(expenses)),
      total('pl_netProfit', profit),
    ],
    figures: () => ({ sales: -trading.net(sales), gross_profit: gross, net_profit: profit }),
  };
};
