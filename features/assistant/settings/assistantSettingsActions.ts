import type { AiSettings } from '@/core/api/assistant';
import type { GarvelApi } from '@/core/api/garvelApi';
import type { AiPreferences } from '@/data/assistant/aiPreferences';
import type { AiRepository } from '@/data/assistant/aiRepository';
import { Perm } from '@/domain/company/permissions';
import { RETENTION_MAX_DAYS, RETENTION_MIN_DAYS, retentionValid } from './presets';

const refusals = {
  permission: `${Perm.settingsManage} required`,
  retention: `retention must be ${RETENTION_MIN_DAYS}–${RETENTION_MAX_DAYS} days`,
};

export class AssistantSettingsError extends Error {
  override name = 'AssistantSettingsError';
  readonly code: keyof typeof refusals;

  constructor(code: keyof typeof refusals) {
    super(refusals[code]);
    this.code = code;
  }
}

export function assistantSettingsAccess(can: (permission: string) => boolean) {
  const visible = can(Perm.assistantUse);
  return { visible, canManageOrg: visible && can(Perm.settingsManage) };
}

export function assistantSettingsActions(
  repository: AiRepository | null,
  api: Pick<GarvelApi, 'putAiSettings'>,
  companyId: string,
  canManageOrg: boolean,
) {
  function ownRepository(): AiRepository {
    if (!repository) throw new Error('not signed in');
    return repository;
  }
  const savePreferences = async (changes: Partial<AiPreferences>) => ownRepository().savePreferences(changes);
  const setLanguages = (languages: readonly string[]) => savePreferences({ languages: [...languages] });
  let lastChange: Promise<unknown> = Promise.resolve();

  return {
    savePreferences,
    setLanguages,
    /**
     * Runs the changes one after the other, each on the stored list. If two languages are ticked quickly, the second
     * change would otherwise start from an outdated list and undo the first.
     */
    changeLanguages(change: (stored: readonly string[]) => readonly string[]): Promise<void> {
      const changed = lastChange.then(async () =>
        setLanguages(change((await ownRepository().getPreferences()).languages)),
      );
      lastChange = changed.catch(() => undefined);
      return changed;
    },
    clearHabits: async () => ownRepository().clearHabits(),
    deleteAlias: async (id: string) => ownRepository().deleteAlias(id),
    async saveOrgSettings(settings: AiSettings): Promise<AiSettings> {
      if (!canManageOrg) throw new AssistantSettingsError('permission');
      if (!retentionValid(settings.retentionDays)) throw new AssistantSettingsError('retention');
      return api.putAiSettings(companyId, settings);
    },
  };
}
