import type { Destination } from '@/core/navigation/destinations';
import { navIds, type ScreenTarget, screenTargets } from '@/core/navigation/screenTargets';
import { docTypeNav, type RecordDocType, recordDocTypes } from './recordDocTypes';
import type { RecordTarget } from './recordPlan';

/** The screens and lists that this member can open. The assistant must not show anything beyond them. */
export interface RecordReach {
  readonly ids: ReadonlySet<string>;
  readonly screens: readonly ScreenTarget[];
  readonly docTypes: readonly RecordDocType[];
  readonly loyaltyOn: boolean;
}

export function recordReach(nav: readonly Destination[], loyaltyOn: boolean): RecordReach {
  const ids = navIds(nav);
  const docTypes = recordDocTypes.filter((docType) => ids.has(docTypeNav[docType]));
  return { ids, screens: screenTargets(nav), docTypes, loyaltyOn };
}

const areas = { item: 'items', party: 'parties', dues: 'parties', loyalty: 'parties', cash_bank: 'cashbank' } as const;

/**
 * Returns whether the member may see what they asked to open. Returns null if they still have to choose the screen or
 * the type of document.
 */
export function isInReach({ kind, screen, docType }: RecordTarget, reach: RecordReach): boolean | null {
  if (kind === 'screen') return screen === null ? null : reach.screens.some(({ id }) => id === screen);
  if (kind === 'document') return docType && reach.docTypes.includes(docType);
  return reach.ids.has(areas[kind]) && (kind !== 'loyalty' || reach.loyaltyOn);
}
