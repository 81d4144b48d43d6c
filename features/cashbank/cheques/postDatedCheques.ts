import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { Perm } from '@/domain/company/permissions';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { attempt, type CommandResult, notPermitted } from '../../shared/editing/saveResult';

export const POST_DATED_KEY = 'cheque.post_dated';

/** The setting for post-dated cheques. If it is on, a cheque can have a date of its own. */
export function usePostDatedCheques() {
  const { orgId, companyId, repos } = useCompanyData();
  const { data: settings } = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const canSet = useCan(Perm.settingsManage);
  return {
    on: SettingsRegistry.enabled(settings, POST_DATED_KEY),
    canSet,
    set: async (value: boolean): Promise<CommandResult> =>
      canSet ? attempt(() => repos.settings.set({ orgId, companyId, key: POST_DATED_KEY, value })) : notPermitted,
  };
}
