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
    /** Whose page this user would else look for in vain. */
    removedFrom: useSession((session) => session.removedFrom?.companyName ?? null),
    memberships: me?.memberships ?? [],
    currentCompanyId,
    /** False when the user stays with what they have not saved. */
    async select({ companyId }: Membership): Promise<boolean> {
      if (!(await mayDropUnsaved())) return false;
      setCurrentCompany(companyId);
      return true;
    },
    signOut,
  };
}
