import { useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';

export type PartySettings = ReturnType<typeof usePartySettings>;

/** What the open company has set about its parties, kept up to date. */
export function usePartySettings() {
  const { companyId } = useCompanyData();
  const read = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const { data: settings, isLoading, error, retry } = read;
  return useMemo(() => {
    const on = (key: string) => SettingsRegistry.enabled(settings, key);
    return {
      /** Until the company's own settings have come, they are those of a new company. */
      loaded: !isLoading && !error,
      read: { isLoading, error, retry },
      settings,
      grouping: on('party.grouping'),
      shipping: on('party.shipping_address'),
      status: on('party.status'),
      creditLimit: on('party.credit_limit'),
      loyaltyOn: on('loyalty.enabled'),
    };
  }, [settings, isLoading, error, retry]);
}
