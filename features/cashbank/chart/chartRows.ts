import type { PlainMessageId } from '@/core/messages/useT';
import { Accounts } from '@/domain/ledger/accounts';
import { ChartGroups, type ChartNode, type ChartSection, flattenChart } from '@/domain/ledger/chart';
import { absAmount } from '../../shared/values/amounts';

export type ChartFilter = 'all' | ChartSection;

export const chartFilters: readonly { readonly id: ChartFilter; readonly label: PlainMessageId }[] = [
  { id: 'all', label: 'acc_all' },
  { id: 'assets', label: 'acc_section_assets' },
  { id: 'equity_liabilities', label: 'acc_section_equity_liabilities' },
  { id: 'incomes', label: 'acc_section_incomes' },
  { id: 'expenses', label: 'acc_section_expenses' },
];

export const sectionLabel = (section: string): PlainMessageId =>
  chartFilters.find(({ id }) => id === section)?.label ?? 'acc_all';

export interface ChartBalance {
  /** In rupees, never signed. */
  readonly value: string;
  readonly side: 'dr' | 'cr' | 'zero';
  readonly label: PlainMessageId | null;
}

export function chartBalance(minor: bigint): ChartBalance {
  const side = minor > 0n ? 'dr' : minor < 0n ? 'cr' : 'zero';
  return { value: absAmount(minor), side, label: side === 'zero' ? null : `acc_${side}` };
}

/** Writing out thousands of amounts takes longer than all else that a key or a toggle asks for. */
const balances = new WeakMap<ChartNode, ChartBalance>();

/** One line of the list. */
export interface ChartRow extends Pick<ChartNode, 'key' | 'kind' | 'ref' | 'name' | 'displayCode' | 'system'> {
  /** 0 for a section. */
  readonly depth: number;
  /** Null for whoever may not see what goods cost. */
  readonly balance: ChartBalance | null;
  /** What the balance holds, where its name alone would promise more. */
  readonly note: PlainMessageId | null;
  readonly hasChildren: boolean;
  readonly expanded: boolean;
  /** Also those that a search hides. */
  readonly childCount: number;
}

function keysOf(sections: readonly ChartNode[], taken: (node: ChartNode) => boolean): Set<string> {
  const nodes = flattenChart(sections).map(({ node }) => node);
  return new Set(nodes.filter(taken).map(({ key }) => key));
}

/** Their thousands of parties would bury the rest of the chart. */
const partyGroups: ReadonlySet<string> = new Set(Object.values(ChartGroups));

export const defaultExpanded = (sections: readonly ChartNode[]): Set<string> =>
  keysOf(sections, ({ kind, ref, children }) =>
    kind === 'group' ? !partyGroups.has(ref) : kind === 'section' || children.length > 0,
  );

export const expandableKeys = (sections: readonly ChartNode[]): Set<string> =>
  keysOf(sections, ({ children }) => children.length > 0);

const costAccounts: ReadonlySet<string> = new Set([
  Accounts.inventory,
  Accounts.purchases,
  Accounts.chargesPurchase,
  Accounts.stockAdjustment,
]);

/** Goods are booked as costs when they are bought, so what this group holds is not what the balance sheet says of the stock. */
const stockGroup = 'G_STOCK';

/** The accounts that tell what goods cost, and the sums from which that could be worked out. */
export function tellingCosts(sections: readonly ChartNode[]): Set<string> {
  const found = new Set<string>();
  const visit = ({ key, kind, ref, children }: ChartNode): boolean => {
    const below = children.filter(visit).length > 0;
    const tells = below || (kind === 'ledger' && costAccounts.has(ref));
    if (tells) found.add(key);
    return tells;
  };
  sections.forEach(visit);
  return found;
}

/** The nodes that match, and all that lie on the way to one. */
function matching(sections: readonly ChartNode[], query: string): Set<ChartNode> {
  const found = new Set<ChartNode>();
  const visit = (node: ChartNode): boolean => {
    const below = node.children.filter(visit).length > 0;
    const matches = below || [node.name, node.displayCode].some((text) => text.toLowerCase().includes(query));
    if (matches) found.add(node);
    return matches;
  };
  sections.forEach(visit);
  return found;
}

interface ChartView {
  readonly filter: ChartFilter;
  readonly search: string;
  readonly expanded: ReadonlySet<string>;
  /** The keys of nodes without a balance. */
  readonly hidden?: ReadonlySet<string>;
}

/** A search opens the way to what it finds, whatever is expanded. */
export function chartRows(sections: readonly ChartNode[], { filter, search, expanded, hidden }: ChartView): ChartRow[] {
  const top = sections.filter(({ ref }) => filter === 'all' || ref === filter);
  const query = search.trim().toLowerCase();
  const found = query === '' ? null : matching(top, query);
  const rows: ChartRow[] = [];
  const visit = (node: ChartNode, depth: number) => {
    if (found && !found.has(node)) return;
    const { key, kind, ref, name, displayCode, system, children } = node;
    const hasChildren = children.length > 0;
    const open = found ? children.some((child) => found.has(child)) : hasChildren && expanded.has(key);
    const written = balances.get(node) ?? chartBalance(node.balanceMinor);
    balances.set(node, written);
    const balance = hidden?.has(key) ? null : written;
    const state = { balance, hasChildren, expanded: open, childCount: children.length };
    const note = ref === stockGroup ? 'acc_stockNote' : null;
    rows.push({ key, kind, ref, name, displayCode, system, depth, note, ...state });
    if (open) for (const child of children) visit(child, depth + 1);
  };
  for (const section of top) visit(section, 0);
  return rows;
}
