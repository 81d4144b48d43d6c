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
  /** In rupees, without a sign. */
  readonly value: string;
  readonly side: 'dr' | 'cr' | 'zero';
  readonly label: PlainMessageId | null;
}

export function chartBalance(minor: bigint): ChartBalance {
  const side = minor > 0n ? 'dr' : minor < 0n ? 'cr' : 'zero';
  return { value: absAmount(minor), side, label: side === 'zero' ? null : `acc_${side}` };
}

/** Caches the formatted balances, so that a search or a toggle does not format thousands of them again. */
const balances = new WeakMap<ChartNode, ChartBalance>();

/** A row in the chart of accounts. */
export interface ChartRow extends Pick<ChartNode, 'key' | 'kind' | 'ref' | 'name' | 'displayCode' | 'system'> {
  /** 0 for a section, and 1 more for each level below. */
  readonly depth: number;
  /** Null if it would reveal costs that the user may not see. */
  readonly balance: ChartBalance | null;
  /** Explains what the balance of "Stock in Hand" contains. Null for all other rows. */
  readonly note: PlainMessageId | null;
  readonly hasChildren: boolean;
  readonly expanded: boolean;
  /** Includes children that a search hides. */
  readonly childCount: number;
}

function keysOf(sections: readonly ChartNode[], isIncluded: (node: ChartNode) => boolean): Set<string> {
  const nodes = flattenChart(sections).map(({ node }) => node);
  return new Set(nodes.filter(isIncluded).map(({ key }) => key));
}

/**
 * The groups of customers and suppliers. They start folded, since thousands of parties would hide the rest of the
 * chart.
 */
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

/**
 * The group "Stock in Hand". Purchases are booked as costs, so they do not change its balance. A note in the chart says
 * so.
 */
const stockGroup = 'G_STOCK';

/** Keys of the accounts that show what goods cost, and of all totals that include them. */
export function costRevealingKeys(sections: readonly ChartNode[]): Set<string> {
  const found = new Set<string>();
  const visit = ({ key, kind, ref, children }: ChartNode): boolean => {
    const childShowsCosts = children.filter(visit).length > 0;
    const showsCosts = childShowsCosts || (kind === 'ledger' && costAccounts.has(ref));
    if (showsCosts) found.add(key);
    return showsCosts;
  };
  sections.forEach(visit);
  return found;
}

/** The nodes that match the search, and all nodes above them. */
function matching(sections: readonly ChartNode[], query: string): Set<ChartNode> {
  const found = new Set<ChartNode>();
  const visit = (node: ChartNode): boolean => {
    const childMatches = node.children.filter(visit).length > 0;
    const matches = childMatches || [node.name, node.displayCode].some((text) => text.toLowerCase().includes(query));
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
  /** Keys of the nodes whose balance is hidden. */
  readonly hidden?: ReadonlySet<string>;
}

/** The visible rows. During a search, the nodes above each match are open, even if the user has closed them. */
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
    const formatted = balances.get(node) ?? chartBalance(node.balanceMinor);
    balances.set(node, formatted);
    const balance = hidden?.has(key) ? null : formatted;
    const state = { balance, hasChildren, expanded: open, childCount: children.length };
    const note = ref === stockGroup ? 'acc_stockNote' : null;
    rows.push({ key, kind, ref, name, displayCode, system, depth, note, ...state });
    if (open) for (const child of children) visit(child, depth + 1);
  };
  for (const section of top) visit(section, 0);
  return rows;
}
