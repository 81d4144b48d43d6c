import type { PlainMessageId } from '@/core/messages/useT';
import { withProductDestinations } from '@/core/navigation/destinationRules';
import type { ProductManifest } from '@/core/products/manifest';
import type { ShellModel } from '@/core/shell/shellModel';
import type { IconName } from '@/core/theme/icons';

export interface PhoneTab {
  /** The name of the tab's route file. */
  readonly name: string;
  readonly label: PlainMessageId;
  readonly icon: IconName;
  /**
   * Whether the bar has a button for the tab. The route exists even without a button, e.g. if the user lacks the
   * permission.
   */
  readonly shown: boolean;
}

/** The number that the tab "More" shows: the sum of the badges on its page. */
export const moreBadge = (nav: ShellModel['nav']): number =>
  nav.reduce((sum, { badge, primaryOnPhone }) => (primaryOnPhone ? sum : sum + (badge ?? 0)), 0);

/** The tabs of the phone's bottom bar, except "More". */
export function phoneTabs(
  { phoneBar, navEntries = [] }: Pick<ProductManifest, 'phoneBar' | 'navEntries'>,
  nav: ShellModel['nav'],
): readonly PhoneTab[] {
  const destinations = withProductDestinations(navEntries);
  return phoneBar.flatMap((tabId): PhoneTab[] => {
    const destination = destinations.find(({ id }) => id === tabId);
    if (!destination) return [];
    const { path, label, icon } = destination;
    return [{ name: path === '/' ? 'index' : path.slice(1), label, icon, shown: nav.some(({ id }) => id === tabId) }];
  });
}
