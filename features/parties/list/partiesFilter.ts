/*
 * Defines what the Parties tab can be filtered and sorted by, and the choices offered for it. The
 * option lists pair each id with a message id for its label, and their types tie the ids to the
 * fields of `PartiesFilter`. Two functions cut the choices down to what the company's settings
 * allow.
 */
import type { PlainMessageId } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';

export type PartiesTab = 'parties' | 'groups' | 'loyalty';

export interface PartiesFilter {
  readonly search: string;
  /** A party that is both a customer and a supplier matches either. */
  readonly kind: 'all' | 'customer' | 'supplier';
  /**
   * Null sets no limit by group.
   */
  readonly groupId: string | null;
  readonly status: 'active' | 'inactive' | 'all';
  /**
   * Balances are signed: `balanceAsc` puts −20,000, which the shop owes, before 0 and 50,000.
   * Hence its label "to pay".
   */
  readonly sort: 'name' | 'balanceDesc' | 'balanceAsc' | 'recent';
}

/**
 * `Id` is a union at each use, so a misspelt id does not compile.
 */
type Options<Id> = readonly { readonly id: Id; readonly label: PlainMessageId; readonly icon?: IconName }[];

export const defaultPartiesFilter: PartiesFilter = {
  search: '',
  kind: 'all',
  groupId: null,
  status: 'active',
  sort: 'name',
};

/** Whether the filter differs from the default, which shows the active parties. The sort order does not count. */
export const isPartiesFilterActive = ({ search, kind, groupId, status }: PartiesFilter): boolean =>
  search.trim() !== '' || kind !== 'all' || groupId !== null || status !== 'active';

const tabs: Options<PartiesTab> = [
  { id: 'parties', label: 'parties_tabParties', icon: 'users' },
  { id: 'groups', label: 'parties_tabGroups', icon: 'layers' },
  { id: 'loyalty', label: 'parties_tabLoyalty', icon: 'gift' },
];

/**
 * Without grouping only the groups tab goes. "parties" always remains, so it can serve as the
 * fallback.
 */
export const partiesTabs = ({ grouping }: { readonly grouping: boolean }): Options<PartiesTab> =>
  tabs.filter(({ id }) => grouping || id !== 'groups');

export const kindFilterOptions: Options<PartiesFilter['kind']> = [
  { id: 'all', label: 'parties_filterAll' },
  { id: 'customer', label: 'parties_customers', icon: 'user' },
  { id: 'supplier', label: 'parties_suppliers', icon: 'package' },
];

const statuses: Options<PartiesFilter['status']> = [
  { id: 'active', label: 'parties_statusActive', icon: 'check' },
  { id: 'inactive', label: 'parties_statusInactive', icon: 'archive' },
  { id: 'all', label: 'parties_statusAll' },
];

/**
 * An empty list leaves nothing to choose. The caller must then also ignore a stored status, or it
 * would go on hiding parties.
 */
export const statusFilterOptions = (statusOn: boolean): Options<PartiesFilter['status']> => (statusOn ? statuses : []);

export const partySortOptions: Options<PartiesFilter['sort']> = [
  { id: 'name', label: 'parties_sortName' },
  { id: 'balanceDesc', label: 'parties_sortToReceive' },
  { id: 'balanceAsc', label: 'parties_sortToPay' },
  { id: 'recent', label: 'parties_sortRecent' },
];
