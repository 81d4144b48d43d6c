import type { PlainMessageId } from '../messages/useT';
import type { Destination } from './destinations';

export interface ScreenTarget {
  readonly id: string;
  readonly path: string;
  readonly label: PlainMessageId;
}

type NavTree = readonly Pick<Destination, 'id' | 'path' | 'label' | 'children'>[];

/**
 * All areas and tabs with a path of their own. A tab with the same path as its area is left out, since it is the same
 * screen.
 */
export const screenTargets = (nav: NavTree): ScreenTarget[] =>
  nav.flatMap(({ id, path, label, children = [] }) => [
    { id, path, label },
    ...children
      .filter((tab) => tab.path !== path)
      .map((tab) => ({ id: `${id}.${tab.id}`, path: tab.path, label: tab.label })),
  ]);

/** The ids of all areas and tabs. A tab's id contains its area, as in "sales.invoices". */
export const navIds = (nav: NavTree): ReadonlySet<string> =>
  new Set(nav.flatMap(({ id, children = [] }) => [id, ...children.map((tab) => `${id}.${tab.id}`)]));
