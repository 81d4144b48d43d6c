import { AiRepository } from '@/data/assistant/aiRepository';
import { useSession } from '../app/accessors';
import { useCompanyData } from '../company/companyContext';
import { useRepoQuery } from '../company/useRepoQuery';

/** How the signed-in user wants the assistant to behave; the defaults while that is being read. */
export function useAiPreferences() {
  const { companyId } = useCompanyData();
  const userId = useSession((session) => session.me?.user.id ?? '');
  return useRepoQuery(AiRepository.preferencesQuery(companyId, userId), AiRepository.mapPreferences);
}
