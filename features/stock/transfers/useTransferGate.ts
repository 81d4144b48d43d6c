import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { Perm } from '@/domain/company/permissions';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { useBranches } from '../godowns/useBranches';

/**
 * Whether stock can be transferred: godowns are switched on, there are at least two, and the user has the permission.
 */
export function useTransferGate() {
  const { companyId } = useCompanyData();
  // Read here to know whether the query failed. Otherwise an error would look like godowns being switched off.
  const settings = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const branches = useBranches();
  const allowed = useCan(Perm.stockAdjust);
  const enabled = SettingsRegistry.enabled(settings.data, 'godown.enabled');
  const godowns = branches.all;
  return {
    ...allReads(settings, branches),
    enabled,
    allowed,
    godowns,
    canTransfer: enabled && allowed && godowns.length >= 2,
  };
}
