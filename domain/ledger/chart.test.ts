import { expect, test } from 'vitest';
import { buildChart, type ChartAccount, type ChartInput, flattenChart } from './chart';

const group = (code: string, type: string, groupCode = ''): ChartAccount => ({
  code,
  name: code,
  type,
  kind: 'group',
  groupCode,
  parentLedgerCode: '',
  displayCode: '',
});
const ledger = (code: string, type: string, groupCode = '', more: Partial<ChartAccount> = {}): ChartAccount => ({
  ...group(code, type, groupCode),
  kind: 'ledger',
  ...more,
});

/** The tree as an indented list of keys and balances. */
const chart = (input: Partial<ChartInput>) =>
  flattenChart(buildChart({ accounts: [], ledgerBalances: new Map(), parties: [], banks: [], ...input })).map(
    ({ node, depth }) => `${'  '.repeat(depth)}${node.key} ${node.balanceMinor}`,
  );

const balances = (record: Record<string, bigint>) => new Map(Object.entries(record));

test('an empty company has its four sections', () => {
  expect(chart({})).toEqual(['s:assets 0', 's:equity_liabilities 0', 's:incomes 0', 's:expenses 0']);
});

test('parties and banks are in their groups, and a ledger only shows the remainder', () => {
  const input = {
    accounts: [
      group('G_SUNDRY_CREDITORS', 'liability'),
      group('G_SUNDRY_DEBTORS', 'asset', 'G_CURRENT'),
      group('G_BANK', 'asset'),
      group('G_CURRENT', 'asset'),
      ledger('AR', 'asset', 'G_SUNDRY_DEBTORS'),
      ledger('AP', 'liability', 'G_SUNDRY_CREDITORS'),
      ledger('BANK', 'asset', 'G_BANK'),
      ledger('TILL', 'asset', 'G_CURRENT', { parentLedgerCode: 'BANK' }),
    ],
    ledgerBalances: balances({ AR: 1000n, AP: -300n, BANK: 5000n, TILL: 7n }),
    parties: [
      { id: 'walk-in', name: 'C', kind: 'customer', balanceMinor: 0n },
      { id: 'mill', name: 'B', kind: 'supplier', balanceMinor: 0n },
      { id: 'prepaid', name: 'A', kind: 'customer', balanceMinor: -500n },
      { id: 'hotel', name: 'D', kind: 'supplier', balanceMinor: 1100n },
    ],
    banks: [{ id: 'b1', name: 'Main', balanceMinor: 5000n }],
  };
  expect(chart(input)).toEqual([
    's:assets 6207',
    '  g:G_BANK 5000',
    '    b:b1 5000',
    '  g:G_CURRENT 1207',
    '    g:G_SUNDRY_DEBTORS 1200',
    '      l:AR 100',
    '      p:walk-in 0',
    '      p:hotel 1100',
    '    l:TILL 7',
    's:equity_liabilities -500',
    '  g:G_SUNDRY_CREDITORS -500',
    '    p:prepaid -500',
    '    p:mill 0',
    's:incomes 0',
    's:expenses 0',
  ]);
});

test('without their groups, parties and banks are directly in the sections', () => {
  const parties = [
    { id: 'c', name: '', kind: 'customer', balanceMinor: 5n },
    { id: 's', name: '', kind: 'supplier', balanceMinor: -5n },
  ];
  const ledgerBalances = balances({ BANK: 8n });
  const banks = [{ id: 'b', name: '', balanceMinor: 8n }];
  expect(chart({ parties, banks, ledgerBalances }).slice(0, 5)).toEqual([
    's:assets 13',
    '  b:b 8',
    '  p:c 5',
    's:equity_liabilities -5',
    '  p:s -5',
  ]);
});

test('groups come first, then names without case; sub-ledgers add to their ledger', () => {
  const accounts = [
    ledger('1', 'expense', '', { name: 'cash' }),
    ledger('2', 'expense', '', { name: 'Cash' }),
    ledger('3', 'expense', '', { name: 'Alpha' }),
    { ...group('9', 'expense'), name: 'zeta' },
    ledger('4', 'expense', '9', { parentLedgerCode: '3' }),
  ];
  expect(chart({ accounts, ledgerBalances: balances({ 3: 10n, 4: 5n }) }).slice(3)).toEqual([
    's:expenses 15',
    '  g:9 0',
    '  l:3 15',
    '    l:4 5',
    '  l:1 0',
    '  l:2 0',
  ]);
});

test('accounts that name each other as parents cause no endless loop', () => {
  const accounts = [
    group('A', 'asset', 'B'),
    group('B', 'asset', 'A'),
    ledger('X', 'asset', '', { parentLedgerCode: 'Y' }),
    ledger('Y', 'asset', '', { parentLedgerCode: 'X' }),
    ledger('Z', 'asset', '', { parentLedgerCode: 'Z' }),
  ];
  expect(chart({ accounts })).toContain('  l:Z 0');
  expect(chart({ accounts })).toHaveLength(5);
});
