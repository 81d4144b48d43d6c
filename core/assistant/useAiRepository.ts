import { useMemo } from 'react';
import { AiRepository } from '@/data/assistant/aiRepository';
import { useSession } from '../app/accessors';
import { useCompanyData } from '../company/companyContext';

/**
 * Returns the repository that stores what the assistant has learned and the user's preferences for it, or null if
 * nobody is signed in.
 */
export function useAiRepository(): AiRepository | null {
  const { db, hlc, orgId, companyId } = useCompanyData();
  const userId = useSession((session) => session.me?.user.id);
  return useMemo(
    () => (userId ? new AiRepository(db, hlc, { orgId, companyId, userId }) : null),
    [db, hlc, orgId, companyId, userId],
  );
}
