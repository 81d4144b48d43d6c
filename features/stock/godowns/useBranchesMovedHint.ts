import { usePrefs } from '@/core/app/accessors';
import { useLayoutClass } from '@/core/theme/accessors';

export const BRANCHES_MOVED_HINT = 'branchesMoved';

/**
 * The notice on a phone's home screen about areas that have moved, e.g. godowns. Once dismissed, it stays hidden on
 * this device.
 */
export function useBranchesMovedHint() {
  const compact = useLayoutClass() === 'compact';
  const due = usePrefs((prefs) => prefs.hydrated && !prefs.dismissedHints.includes(BRANCHES_MOVED_HINT));
  const dismissHint = usePrefs((prefs) => prefs.dismissHint);
  return { show: compact && due, dismiss: () => dismissHint(BRANCHES_MOVED_HINT) };
}
