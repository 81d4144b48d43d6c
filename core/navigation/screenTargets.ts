import type { PlainMessageId } from '../messages/useT';
import type { Destination } from './destinations';

export interface ScreenTarget {
  readonly id: string;
  readonly path: string;
  readonly label: PlainMessageId;
}

type NavTree = readonly Pick<Destination, 'id' | 'path' | 'label' | 'children'>[];

/** The screens that have an address of their own. A first tab is its area's screen, and is not named twice. */
export const screenTargets = (nav: NavTree): ScreenTarget[] =>
  nav.flatMap(({ id, path, label, children = [] }) => [
    { id, path, label },
    ...children
      .filter((tab) => tab.path !== path)
      .map((tab) => ({ id: `${id}.${tab.id}`, path: tab.path, label: tab.label })),
  ]);

/** Every area and every tab, the tabs as "sales.invoices". */
export const navIds = (nav: NavTree): ReadonlySet<string> =>
  new Set(nav.flatMap(({ id, children = [] }) => [id, ...children.map((tab) => `${id}.${tab.id}`)]));
