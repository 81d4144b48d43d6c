/*
 * Lists each account's opening balance, movements and closing balance, with the closing balance on
 * its debit or credit side. The journal is read for the period and, if the period starts within a
 * financial year, once more from the start of that year. The second reading shows how much of an
 * income or expense balance is from earlier years.
 */
import { readChart } from '../books/chart';
import { yearStartOf } from '../books/days';
import { accountMovements } from '../books/journal';
import { letterhead } from '../books/letterhead';
import type { Cells, Report } from '../engine/report';
import { byName, holdsAny, moneySum } from '../engine/sums';

function closingSides(closing: bigint): Cells {
  return { closing_debit: closing > 0n ? closing : 0n, closing_credit: closing < 0n ? -closing : 0n };
}

/**
 * Income and expense accounts start each financial year at 0. Their balances from earlier years are added up in a row
 * without a name, so that debits equal credits.
 */
export const trialBalance: Report = async (asked) => {
  const yearStart = yearStartOf(asked.from, (await letterhead(asked)).fyStartMonth);
  const [accountOf, movements] = [await readChart(asked), await accountMovements(asked)];
  const earlier = yearStart === asked.from ? movements : await accountMovements({ ...asked, from: yearStart });
  let broughtForward = 0n;
  const rows = Array.from(movements, ([code, moved]): Cells => {
    const { name, type } = accountOf(code);
    // If sales open at -900, of which -700 is from earlier years, the account's row opens at -200
    // and -700 moves to `broughtForward`. The sum of all openings stays the same.
    const before = type === 'income' || type === 'expense' ? (earlier.get(code)?.opening ?? 0n) : 0n;
    broughtForward += before;
    const opening = moved.opening - before;
    const closing = closingSides(opening + moved.debit - moved.credit);
    return { ...moved, ...closing, opening, id: code, account_name: name, account_type: type };
  });
  const years = {
    id: '',
    account_type: 'equity',
    opening: broughtForward,
    debit: 0n,
    credit: 0n,
    ...closingSides(broughtForward),
  };
  // The row for earlier years is added after sorting, which keeps it last.
  return {
    rows: [...byName(rows, 'account_name'), years].filter((row) => holdsAny(row, ['opening', 'debit', 'credit'])),
    figures: (shown) => ({ debit: moneySum(shown, 'closing_debit'), credit: moneySum(shown, 'closing_credit') }),
  };
};
