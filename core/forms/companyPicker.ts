import type { Membership } from '../api/records';
import { usePrefs, useSession } from '../app/accessors';
import { mayDropUnsaved } from '../navigation/leaveQuestions';

export function useCompanyPicker() {
  const me = useSession((session) => session.me);
  const signOut = useSession((session) => session.signOut);
  const currentCompanyId = usePrefs((prefs) => prefs.currentCompanyId);
  const setCurrentCompany = usePrefs((prefs) => prefs.setCurrentCompany);
  return {
    user: me?.user ?? null,
    /**
     * The company that the user was removed from, or null. The page shows it, because the user may be looking for this
     * company.
     */
    removedFrom: useSession((session) => session.removedFrom),
    memberships: me?.memberships ?? [],
    currentCompanyId,
    /** Opens a company. Resolves to false if the user decides to stay because of unsaved input. */
    async select({ companyId }: Membership): Promise<boolean> {
      if (!(await mayDropUnsaved())) return false;
      setCurrentCompany(companyId);
      return true;
    },
    signOut,
  };
}
