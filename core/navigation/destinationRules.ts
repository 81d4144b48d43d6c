import { Perm } from '@/domain/company/permissions';
import type { ProductManifest } from '../products/manifest';
import { type Destination, destinations } from './destinations';

type NavEntries = NonNullable<ProductManifest['navEntries']>;
export type PermissionTest = (permission: string) => boolean;

/**
 * Permissions that do not count as work. A user without any other permission does not see the areas marked as `work`.
 */
const notWork: ReadonlySet<string> = new Set([Perm.assistantUse, Perm.costView, Perm.print]);

export function withProductDestinations(entries: NavEntries): readonly Destination[] {
  if (entries.length === 0) return destinations;
  return [...destinations, ...entries.map(({ labelId, ...entry }): Destination => ({ ...entry, label: labelId }))];
}

export const doesWork = (can: PermissionTest): boolean =>
  Object.values(Perm).some((permission) => !notWork.has(permission) && can(permission));

/**
 * The areas that the user may open. If `order` is given, it sets their order, and areas that it does not name are left
 * out.
 */
export function visibleDestinations(
  can: PermissionTest,
  order?: readonly string[],
  entries: NavEntries = [],
): readonly Destination[] {
  const works = doesWork(can);
  const allowed = withProductDestinations(entries).filter(
    ({ perm, work }) => (perm === undefined || [perm].flat().some(can)) && (!work || works),
  );
  return order ? order.flatMap((id) => allowed.find((destination) => destination.id === id) ?? []) : allowed;
}

const isWithin = (path: string, pathname: string) =>
  pathname === path || (path !== '/' && pathname.startsWith(`${path}/`));

/** The area that a path belongs to. If several match, it is the one with the longest path. */
export function activeDestination(pathname: string, entries: NavEntries = []): string | null {
  let found: Destination | null = null;
  for (const destination of withProductDestinations(entries)) {
    if (!isWithin(destination.path, pathname)) continue;
    if (!found || destination.path.length > found.path.length) found = destination;
  }
  return found?.id ?? null;
}
