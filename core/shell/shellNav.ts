import type { DocType } from '@/domain/documents/documentTypes';
import { type PermissionTest, visibleDestinations } from '../navigation/destinationRules';
import type { Destination, DestinationTab } from '../navigation/destinations';
import { paths } from '../navigation/paths';
import type { ProductManifest } from '../products/manifest';
import type { ShellModuleRuntime, ShellNavEntry } from './shellModel';

/**
 * Combines what the modules report about the company: the types of documents that it uses, and whether it uses godowns
 * and items.
 */
export function moduleFacts(modules: readonly ShellModuleRuntime[]) {
  return {
    documents: Object.assign({}, ...modules.map((module) => module.documents)) as Partial<Record<DocType, boolean>>,
    godowns: modules.some((module) => module.godowns),
    items: modules.every((module) => module.itemsEnabled !== false),
  };
}

type ModuleFacts = ReturnType<typeof moduleFacts>;

/** The areas that the user may open, in the order of this edition of the app (`product.nav`). */
export function shellDestinations(
  product: ProductManifest,
  can: PermissionTest,
  { items }: ModuleFacts,
): readonly Destination[] {
  const allowed = visibleDestinations(can, product.nav, product.navEntries);
  return items ? allowed : allowed.filter(({ id }) => id !== 'items');
}

function tabsOf(tabs: readonly DestinationTab[], can: PermissionTest, { documents, godowns }: ModuleFacts) {
  return tabs
    .filter((tab) => (!tab.docType || documents[tab.docType] === true) && (!tab.godowns || godowns))
    .map((tab) => (tab.add && !can(tab.add.perm) ? { id: tab.id, path: tab.path, label: tab.label } : tab));
}

export function shellNav(
  areas: readonly Destination[],
  { phoneBar }: Pick<ProductManifest, 'phoneBar'>,
  can: PermissionTest,
  facts: ModuleFacts,
): readonly ShellNavEntry[] {
  return areas.map((area) => ({
    ...area,
    primaryOnPhone: phoneBar.includes(area.id),
    badge: null,
    ...(area.children && { children: tabsOf(area.children, can, facts) }),
  }));
}

/** Shows the number of entries in the inbox of refused changes. */
export const withRejections = (nav: readonly ShellNavEntry[], count: number): readonly ShellNavEntry[] =>
  count === 0 ? nav : nav.map((entry) => (entry.id === 'rejections' ? { ...entry, badge: count } : entry));

/** Path of the start page. Users who may not open the dashboard start with the items. */
export const homeOf = (nav: readonly ShellNavEntry[]): string =>
  nav.some(({ id }) => id === 'dashboard') ? paths.dashboard : paths.items;
