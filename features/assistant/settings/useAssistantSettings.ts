import { type UseQueryResult, useQuery, useQueryClient } from '@tanstack/react-query';
import { useMemo, useState } from 'react';
import type { AiSettings } from '@/core/api/assistant';
import { useApi } from '@/core/app/accessors';
import { useAiPreferences } from '@/core/assistant/useAiPreferences';
import { useAiRepository } from '@/core/assistant/useAiRepository';
import { useCompanyData } from '@/core/company/companyContext';
import { usePermissions } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { refusedSave, useSaveFeedback } from '@/core/settings/useSaveFeedback';
import { membersQuery } from '@/core/team/members';
import type { AiPreferences } from '@/data/assistant/aiPreferences';
import { AiRepository } from '@/data/assistant/aiRepository';
import { assistantSettingsAccess, assistantSettingsActions } from './assistantSettingsActions';
import { creditsView, unanswered } from './credits';
import { learnedNameRows } from './learnedNames';
import { retentionOptions, vadSilenceOptions } from './presets';
import { languageRows, moveLanguage, toggleLanguage, type VoiceLanguage } from './voiceLanguages';

/** Ignores the last error while the query runs again. */
const failureOf = ({ isFetching, error }: UseQueryResult) => (isFetching ? null : error);

function useLearnedNames(visible: boolean) {
  const api = useApi();
  const { companyId } = useCompanyData();
  const aliases = useRepoQuery(visible ? AiRepository.aliasesQuery(companyId) : null, AiRepository.mapAliases);
  // Reads the names of the company's records only if there is a learned name, because a company can have very many
  // records.
  const namesQuery = aliases.data.length > 0 ? AiRepository.targetNamesQuery(companyId) : null;
  const records = useRepoQuery(namesQuery, AiRepository.mapTargetNames);
  const members = useQuery({
    ...membersQuery(api, companyId),
    enabled: aliases.data.some(({ kind }) => kind === 'user'),
  });

  const learnedNames = useMemo(() => {
    const memberNames = new Map(members.data?.map(({ userId, name, email }) => [userId, name || email]));
    return learnedNameRows(aliases.data, records.data, memberNames);
  }, [aliases.data, records.data, members.data]);
  const read = allReads(aliases, records);
  // Waits for the names of the records. Without them, every learned name would seem to belong to a deleted record.
  return { learnedNames, namesRead: { ...read, isLoading: read.isLoading || records.isFetching || members.isLoading } };
}

function useOrgSettings(enabled: boolean, put: (settings: AiSettings) => Promise<AiSettings>) {
  const api = useApi();
  const { companyId } = useCompanyData();
  const cache = useQueryClient();
  const saved = useSaveFeedback();
  const [saving, setSaving] = useState(false);
  const queryKey = ['aiOrgSettings', companyId];
  const query = useQuery({ queryKey, queryFn: () => api.getAiSettings(companyId), retry: false, enabled });
  if (!enabled) return null;

  const settings = query.data ?? null;
  return {
    settings,
    status: settings ? ('ready' as const) : unanswered(failureOf(query)),
    retentionOptions: retentionOptions(settings?.retentionDays ?? null),
    saving,
    async save(change: Partial<AiSettings>) {
      if (!settings) return refusedSave('aiSettings_orgNeedsInternet');
      setSaving(true);
      const result = await saved(async () => {
        const stored = await put({ ...settings, ...change });
        // A request that is still running could otherwise finish later, and put the old settings back into the cache.
        await cache.cancelQueries({ queryKey });
        cache.setQueryData(queryKey, stored);
      });
      setSaving(false);
      return result;
    },
    retry: () => void query.refetch(),
  };
}

const USAGE_FRESH_MS = 60_000;

/**
 * The settings page of the assistant: the user's preferences, learned names, credits, and the company's storage
 * settings.
 */
export function useAssistantSettings() {
  const api = useApi();
  const { companyId } = useCompanyData();
  const { visible, canManageOrg } = assistantSettingsAccess(usePermissions().can);
  const repository = useAiRepository();
  const saved = useSaveFeedback();
  const actions = useMemo(
    () => assistantSettingsActions(repository, api, companyId, canManageOrg),
    [repository, api, companyId, canManageOrg],
  );
  const { data: stored, ...prefsRead } = useAiPreferences();
  const usage = useQuery({
    queryKey: ['aiUsage', companyId],
    queryFn: () => api.getAiUsage(companyId),
    staleTime: USAGE_FRESH_MS,
    retry: false,
    enabled: visible,
  });

  return {
    visible,
    /** The stored preferences. Null until they are read. */
    prefs: prefsRead.isLoading || prefsRead.error ? null : stored,
    /** Like `prefs`, but never null: until the preferences are read, these are the defaults. */
    shownPrefs: stored,
    prefsRead,
    languageRows: languageRows(stored.languages),
    toggleLanguage: (lang: VoiceLanguage) =>
      saved(() => actions.changeLanguages((codes) => toggleLanguage(codes, lang))),
    moveLanguage: (lang: VoiceLanguage, step: -1 | 1) =>
      saved(() => actions.changeLanguages((codes) => moveLanguage(codes, lang, step))),
    setPreference: (change: Partial<AiPreferences>) => saved(() => actions.savePreferences(change)),
    waitOptions: vadSilenceOptions(stored.vadSilenceMs),
    clearHabits: () => saved(actions.clearHabits),
    ...useLearnedNames(visible),
    deleteName: (id: string) => saved(() => actions.deleteAlias(id)),
    credits: creditsView(usage.data, failureOf(usage)),
    retryCredits: () => void usage.refetch(),
    /** The company's settings. Null if the member may not change them. */
    org: useOrgSettings(canManageOrg, actions.saveOrgSettings),
  };
}

export type AssistantSettingsModel = ReturnType<typeof useAssistantSettings>;
