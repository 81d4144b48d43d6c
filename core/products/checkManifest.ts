import type { ProductManifest } from './manifest';

/** Maximum number of areas in the phone's tab bar, besides the "More" tab. */
const PHONE_BAR_LENGTH = 4;

function listProblems(name: string, ids: readonly string[], known: ReadonlySet<string>): string[] {
  return ids.flatMap((id, index) => [
    ...(known.has(id) ? [] : [`${name}: unknown destination "${id}"`]),
    ...(ids.indexOf(id) < index ? [`${name}: duplicate destination "${id}"`] : []),
  ]);
}

/** Describes the errors in a manifest for its developer. Returns an empty list if there are none. */
export function checkManifest(
  manifest: ProductManifest,
  knownDestinations: readonly string[],
  knownShortcuts: readonly string[] = [],
): string[] {
  const { id: product, nav, phoneBar, primaryAction } = manifest;
  const { navEntries = [], routes = [], shortcuts = [], homeCards = [], printBlocks = [] } = manifest;

  const prefixed = (list: string, field: 'id' | 'path', value: string) => {
    const prefix = field === 'id' ? `${product}.` : `/${product}`;
    return value.startsWith(prefix) ? [] : [`${list}: ${field} "${value}" must start with "${prefix}"`];
  };
  const destinations = new Set([...knownDestinations, ...navEntries.map(({ id }) => id)]);
  const keys = new Set([...knownShortcuts, ...shortcuts.map(({ id }) => id)]);

  return [
    ...navEntries.flatMap(({ id, path }) => [
      ...prefixed('navEntries', 'id', id),
      ...prefixed('navEntries', 'path', path),
    ]),
    ...routes.flatMap(({ path }) => prefixed('routes', 'path', path)),
    ...shortcuts.flatMap(({ id }) => prefixed('shortcuts', 'id', id)),
    ...homeCards.flatMap(({ id }) => prefixed('homeCards', 'id', id)),
    ...printBlocks.flatMap(({ id }) => prefixed('printBlocks', 'id', id)),
    ...listProblems('nav', nav, destinations),
    ...listProblems('phoneBar', phoneBar, destinations),
    ...(phoneBar.length > PHONE_BAR_LENGTH
      ? [`phoneBar: ${phoneBar.length} entries, max ${PHONE_BAR_LENGTH} (+ More)`]
      : []),
    ...(primaryAction === undefined || destinations.has(primaryAction)
      ? []
      : [`primaryAction: unknown destination "${primaryAction}"`]),
    ...navEntries
      .filter(({ shortcut }) => !keys.has(shortcut))
      .map(({ id, shortcut }) => {
        return `navEntries: "${id}" shortcut "${shortcut}" is not a known or contributed shortcut id`;
      }),
  ];
}
