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
 * What was earned and spent opens anew with each financial year, as in profit and loss. One row without a name holds what the
 * years before came to, or debits would not equal credits. The value of the stock stands on no account, and so not in it.
 */
export const trialBalance: Report = async (asked) => {
  const yearStart = yearStartOf(asked.from, (await letterhead(asked)).fyStartMonth);
  const [accountOf, movements] = [await readChart(asked), await accountMovements(asked)];
  const earlier = yearStart === asked.from ? movements : await accountMovements({ ...asked, from: yearStart });
  let brought = 0n;
  const rows = Array.from(movements, ([code, moved]): Cells => {
    const { name, type } = accountOf(code);
    const before = type === 'income' || type === 'expense' ? (earlier.get(code)?.opening ?? 0n) : 0n;
    brought += before;
    const opening = moved.opening - before;
    const closing = closingSides(opening + moved.debit - moved.credit);
    return { ...moved, ...closing, opening, id: code, account_name: name, account_type: type };
  });
  const years = { id: '', account_type: 'equity', opening: brought, debit: 0n, credit: 0n, ...closingSides(brought) };
  return {
    rows: [...byName(rows, 'account_name'), years].filter((row) => holdsAny(row, ['opening', 'debit', 'credit'])),
    figures: (shown) => ({ debit: moneySum(shown, 'closing_debit'), credit: moneySum(shown, 'closing_credit') }),
  };
};
