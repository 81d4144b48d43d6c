import { buildChart, type ChartAccount } from '@/domain/ledger/chart';
import { measure } from './measure';

// The chart is built again whenever a balance changes. This should take at most 50 ms, so that scrolling stays smooth.
const group = (code: string, type: string): ChartAccount => ({
  code,
  name: code,
  type,
  kind: 'group',
  groupCode: '',
  parentLedgerCode: '',
  displayCode: '',
});

const parties = Array.from({ length: 10_000 }, (_, n) => ({
  id: `party-${n}`,
  name: `${n % 3 ? 'Shree' : 'shri'} ${(n * 7919) % 10_000} Traders`,
  kind: n % 4 ? 'customer' : 'supplier',
  balanceMinor: BigInt(((n * 104_729) % 2_000_001) - 1_000_000),
}));

const input = {
  accounts: [group('G_SUNDRY_DEBTORS', 'asset'), group('G_SUNDRY_CREDITORS', 'liability')],
  ledgerBalances: new Map<string, bigint>(),
  parties,
  banks: [],
};

/** The least work possible: sorts the names and adds up the balances, without building a tree. */
function sortAndSum() {
  const names = parties.map(({ name }) => name.toLowerCase()).sort();
  return [names, parties.reduce((sum, { balanceMinor }) => sum + balanceMinor, 0n)];
}

await measure('chart of 10,000 parties', () => buildChart(input), sortAndSum);
