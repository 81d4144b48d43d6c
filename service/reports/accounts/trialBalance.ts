import { readChart } from '../books/chart';
import { accountMovements } from '../books/journal';
import type { Report } from '../engine/report';
import { byName, holdsAny, moneySum } from '../engine/sums';

export const trialBalance: Report = async (asked) => {
  const accountOf = await readChart(asked);
  const rows = Array.from(await accountMovements(asked), ([code, moved]) => {
    const { name, type } = accountOf(code);
    const closing = moved.opening + moved.debit - moved.credit;
    return {
      ...moved,
      id: code,
      account_name: name,
      account_type: type,
      closing_debit: closing > 0n ? closing : 0n,
      closing_credit: closing < 0n ? -closing : 0n,
    };
  });
  return {
    rows: byName(
      rows.filter((row) => holdsAny(row, ['opening', 'debit', 'credit'])),
      'account_name',
    ),
    figures: (shown) => ({ debit: moneySum(shown, 'closing_debit'), credit: moneySum(shown, 'closing_credit') }),
  };
};
