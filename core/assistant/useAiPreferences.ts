import { AiRepository } from '@/data/assistant/aiRepository';
import { useSession } from '../app/accessors';
import { useCompanyData } from '../company/companyContext';
import { useRepoQuery } from '../company/useRepoQuery';

/** The signed-in user's preferences for the assistant, or the defaults if none are stored or loaded. */
export function useAiPreferences() {
  const { companyId } = useCompanyData();
  const userId = useSession((session) => session.me?.user.id ?? '');
  return useRepoQuery(AiRepository.preferencesQuery(companyId, userId), AiRepository.mapPreferences);
}
