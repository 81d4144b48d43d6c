import { useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';

export type PartySettings = ReturnType<typeof usePartySettings>;

/** The company's settings for parties. They update when another device changes them. */
export function usePartySettings() {
  const { companyId } = useCompanyData();
  const read = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const { data: settings, isLoading, error, retry } = read;
  return useMemo(() => {
    const on = (key: string) => SettingsRegistry.enabled(settings, key);
    return {
      /** False until the settings are read. They have their default values until then. */
      loaded: !isLoading && !error,
      read: { isLoading, error, retry },
      settings,
      grouping: on('party.grouping'),
      shipping: on('party.shipping_address'),
      status: on('party.status'),
      /** The parties that can be picked, e.g. for a bill. If inactive parties are switched off, all can be picked. */
      pickable: on('party.status') ? ('active' as const) : ('all' as const),
      creditLimit: on('party.credit_limit'),
      loyaltyOn: on('loyalty.enabled'),
    };
  }, [settings, isLoading, error, retry]);
}
