import type { Membership } from '../api/records';
import { usePrefs, useSession } from '../app/accessors';

export function useCompanyPicker() {
  const me = useSession((session) => session.me);
  const signOut = useSession((session) => session.signOut);
  const currentCompanyId = usePrefs((prefs) => prefs.currentCompanyId);
  const setCurrentCompany = usePrefs((prefs) => prefs.setCurrentCompany);
  return {
    user: me?.user ?? null,
    /** Whose page this user would else look for in vain. */
    removedFrom: useSession((session) => session.removedFrom?.companyName ?? null),
    memberships: me?.memberships ?? [],
    currentCompanyId,
    select: ({ companyId }: Membership) => setCurrentCompany(companyId),
    signOut,
  };
}
