/*
 * Builds a balance sheet as it stands on `asked.to`, from account movements, party balances and
 * stock values. The movements start with the financial year, so that one reading gives the opening
 * balances, this year's result and the closing balances. Cash, bank, tax, parties and stock get
 * fixed lines, and the other accounts are listed by type.
 */
import { Accounts } from '@/domain/ledger/accounts';
import { readChart } from '../books/chart';
import { eveOf, yearStartOf } from '../books/days';
import { accountMovements, partyBalances } from '../books/journal';
import { letterhead } from '../books/letterhead';
import type { Report } from '../engine/report';
import {
  accountLines,
  type Balance,
  heading,
  isInputTax,
  isOutputTax,
  isStockAccount,
  line,
  netOf,
  profitOf,
  stockValue,
  sumOfLines,
  total,
} from './statementLines';

const { cash, bank, ar, ap } = Accounts;

/**
 * These accounts are left out of the lists by type, or their amounts would count twice.
 * Receivables, payables and stock are shown from party balances and stock values instead.
 */
const hasOwnLine = (code: string) =>
  [cash, bank, ar, ap].some((each) => each === code) || isStockAccount(code) || isInputTax(code) || isOutputTax(code);

export const balanceSheet: Report = async (asked) => {
  const from = yearStartOf(asked.to, (await letterhead(asked)).fyStartMonth);
  const eve = eveOf(from);
  const [accountOf, stock] = [await readChart(asked), await asked.stock.items(eve, asked.to)];
  const movements = [...(await accountMovements({ ...asked, from }))];
  const before = movements.map(([code, { opening }]) => ({ ...accountOf(code), net: opening }));
  const thisYear = movements.map(([code, { debit, credit }]) => ({ ...accountOf(code), net: debit - credit }));
  // Debits count as positive: an opening of 100n, debits of 50n and credits of 30n give 120n.
  // Liabilities and equity are therefore negated below.
  const closing = movements.map(([code, each]) => ({
    ...accountOf(code),
    net: each.opening + each.debit - each.credit,
  }));
  const others = (type: Balance['type']) => closing.filter((each) => each.type === type && !hasOwnLine(each.code));
  const parties = [...(await partyBalances(asked)).values()];
  const [stockBefore, stockNow] = [stockValue(stock, eve), stockValue(stock, asked.to)];
  const profit = profitOf(thisYear, stockBefore, stockNow);

  // Parties are not netted against each other: balances of 500n and -200n give debtors of 500n and
  // creditors of 200n.
  const assets = [
    line(
      'bs_cash',
      netOf(closing, (code) => code === cash),
    ),
    line(
      'bs_bank',
      netOf(closing, (code) => code === bank),
    ),
    line(
      'bs_debtors',
      parties.reduce((sum, balance) => (balance > 0n ? sum + balance : sum), 0n),
    ),
    line('bs_taxIn', netOf(closing, isInputTax)),
    line('bs_stock', stockNow),
    ...accountLines(others('asset'), 1n),
  ];
  const liabilities = [
    line(
      'bs_creditors',
      parties.reduce((sum, balance) => (balance < 0n ? sum - balance : sum), 0n),
    ),
    line('bs_taxOut', -netOf(closing, isOutputTax)),
    ...accountLines(others('liability'), -1n),
  ];
  // Retained profit comes from the opening balances and ends with `stockBefore`, the value with
  // which this year's profit begins.
  const capital = [
    ...accountLines(others('equity'), -1n),
    line('bs_retained', profitOf(before, 0n, stockBefore)),
    line('bs_netProfit', profit),
  ];
  return {
    rows: [
      heading('bs_assets'),
      ...assets,
      total('bs_totalAssets', sumOfLines(assets)),
      heading('bs_liabilities'),
      ...liabilities,
      total('bs_liabilitiesTotal', sumOfLines(liabilities)),
      heading('bs_equity'),
      ...capital,
      total('bs_equityTotal', sumOfLines(capital)),
      total('bs_totalLiabilities', sumOfLines([...liabilities, ...capital])),
    ],
    figures: () => ({ assets: sumOfLines(assets), liabilities: sumOfLines(liabilities), net_profit: profit }),
  };
};
