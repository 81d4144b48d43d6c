import { compareText } from '../shared/compareText';
import { Accounts } from './accounts';

export const ChartSection = {
  assets: 'assets',
  equityLiabilities: 'equity_liabilities',
  incomes: 'incomes',
  expenses: 'expenses',
} as const;
export type ChartSection = (typeof ChartSection)[keyof typeof ChartSection];

export const chartSections: readonly ChartSection[] = Object.values(ChartSection);

/** Codes of the account groups that parties are shown in. */
export const ChartGroups = { sundryDebtors: 'G_SUNDRY_DEBTORS', sundryCreditors: 'G_SUNDRY_CREDITORS' } as const;

export function sectionOf(accountType: string): ChartSection {
  switch (accountType) {
    case 'asset':
      return 'assets';
    case 'liability':
    case 'equity':
      return 'equity_liabilities';
    case 'income':
      return 'incomes';
    default:
      return 'expenses';
  }
}

export interface ChartAccount {
  readonly code: string;
  readonly name: string;
  readonly type: string;
  readonly kind: 'group' | 'ledger';
  readonly groupCode: string;
  readonly parentLedgerCode: string;
  readonly displayCode: string;
  readonly isSystem?: boolean;
}

/** All balances are debits less credits, in minor units. */
export interface ChartInput {
  readonly accounts: readonly ChartAccount[];
  readonly ledgerBalances: ReadonlyMap<string, bigint>;
  readonly parties: readonly { id: string; name: string; kind: string; balanceMinor: bigint }[];
  readonly banks: readonly { id: string; name: string; balanceMinor: bigint }[];
}

export interface ChartNode {
  /** Unique in the tree. */
  readonly key: string;
  readonly kind: 'section' | 'group' | 'ledger' | 'party' | 'bank';
  readonly ref: string;
  /** Empty for sections. */
  readonly name: string;
  readonly displayCode: string;
  readonly system: boolean;
  /** Includes the balances of all nodes below. */
  readonly balanceMinor: bigint;
  readonly children: readonly ChartNode[];
}

/** A node with only its own balance, before its children are added. */
type Entry = Omit<ChartNode, 'children'>;

/**
 * Returns the parts of the balances of "AR", "AP" and "BANK" that belong to no party or bank account. Each party has a
 * single balance for "AR" and "AP" together, so the parts of both accounts are returned under "AR".
 */
function residues({ ledgerBalances, parties, banks }: ChartInput): ReadonlyMap<string, bigint> {
  const balance = (code: string) => ledgerBalances.get(code) ?? 0n;
  const total = (holders: readonly { balanceMinor: bigint }[]) =>
    holders.reduce((sum, { balanceMinor }) => sum + balanceMinor, 0n);
  return new Map<string, bigint>([
    [Accounts.ar, balance(Accounts.ar) + balance(Accounts.ap) - total(parties)],
    [Accounts.ap, 0n],
    [Accounts.bank, balance(Accounts.bank) - total(banks)],
  ]);
}

function accountEntry({ kind, code, name, displayCode, isSystem = false }: ChartAccount, balanceMinor: bigint): Entry {
  return {
    key: `${kind === 'group' ? 'g' : 'l'}:${code}`,
    kind,
    ref: code,
    name,
    displayCode,
    system: isSystem,
    balanceMinor,
  };
}

function holderEntry(kind: 'party' | 'bank', { id, name, balanceMinor }: ChartInput['banks'][number]): Entry {
  return {
    key: `${kind === 'party' ? 'p' : 'b'}:${id}`,
    kind,
    ref: id,
    name,
    displayCode: '',
    system: false,
    balanceMinor,
  };
}

/** All entries, by the key of their parent node. */
function entriesByParent(input: ChartInput): Map<string, Entry[]> {
  const byParent = new Map<string, Entry[]>();
  const place = (parentKey: string, entry: Entry) => {
    const siblings = byParent.get(parentKey);
    if (siblings) siblings.push(entry);
    else byParent.set(parentKey, [entry]);
  };

  const groups = new Set(input.accounts.filter(({ kind }) => kind === 'group').map(({ code }) => code));
  const groupKey = (code: string, section: ChartSection) => (groups.has(code) ? `g:${code}` : `s:${section}`);
  const accountGroupKey = ({ groupCode, type }: ChartAccount) => groupKey(groupCode, sectionOf(type));

  const residue = residues(input);
  const ledgers = input.accounts.filter(({ kind, code }) => kind === 'ledger' && residue.get(code) !== 0n);
  const ledgerCodes = new Set(ledgers.map(({ code }) => code));

  for (const account of input.accounts) {
    if (account.kind === 'group') place(accountGroupKey(account), accountEntry(account, 0n));
  }
  for (const account of ledgers) {
    const { code, parentLedgerCode } = account;
    const isSub = parentLedgerCode !== code && ledgerCodes.has(parentLedgerCode);
    const balanceMinor = residue.get(code) ?? input.ledgerBalances.get(code) ?? 0n;
    place(isSub ? `l:${parentLedgerCode}` : accountGroupKey(account), accountEntry(account, balanceMinor));
  }

  const debtors = groupKey(ChartGroups.sundryDebtors, 'assets');
  const creditors = groupKey(ChartGroups.sundryCreditors, 'equity_liabilities');
  for (const party of input.parties) {
    const owed = party.balanceMinor < 0n || (party.balanceMinor === 0n && party.kind === 'supplier');
    place(owed ? creditors : debtors, holderEntry('party', party));
  }
  const bankAccount = input.accounts.find(({ code }) => code === Accounts.bank);
  const banks = groupKey(bankAccount?.groupCode ?? '', 'assets');
  for (const bank of input.banks) place(banks, holderEntry('bank', bank));
  return byParent;
}

/** Sorts groups before other entries, then by name without regard to case. */
function inOrder(siblings: readonly Entry[]): Entry[] {
  return siblings
    .map((entry) => ({ entry, rank: entry.kind === 'group' ? 0 : 1, name: entry.name.toLowerCase() }))
    .sort((a, b) => a.rank - b.rank || compareText(a.name, b.name) || compareText(a.entry.key, b.entry.key))
    .map(({ entry }) => entry);
}

/** The four sections with their accounts, parties and bank accounts. */
export function buildChart(input: ChartInput): ChartNode[] {
  const byParent = entriesByParent(input);
  // Built from the top down: accounts that name each other as parent are never reached. From the bottom up, they would
  // cause an endless loop.
  const withChildren = (entry: Entry): ChartNode => {
    const children = inOrder(byParent.get(entry.key) ?? []).map(withChildren);
    return {
      ...entry,
      balanceMinor: children.reduce((sum, child) => sum + child.balanceMinor, entry.balanceMinor),
      children,
    };
  };
  return chartSections.map((section) =>
    withChildren({
      key: `s:${section}`,
      kind: 'section',
      ref: section,
      name: '',
      displayCode: '',
      system: true,
      balanceMinor: 0n,
    }),
  );
}

export interface ChartRow {
  readonly node: ChartNode;
  /** 0 for the sections at the top. */
  readonly depth: number;
}

export function flattenChart(nodes: readonly ChartNode[], depth = 0): ChartRow[] {
  return nodes.flatMap((node) => [{ node, depth }, ...flattenChart(node.children, depth + 1)]);
}
