import { useEffect } from 'react';
import { CompanyRepository } from '@/data/company/companyRepository';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { readJson } from '@/data/store/jsonText';
import { usePrefs } from '../app/accessors';
import { type Accent, accents, defaultAccent } from '../theme/tokens';
import { useCompanyData } from './companyContext';
import { useRepoQuery } from './useRepoQuery';

const accentIn = (value: unknown) => accents.find((accent) => accent === value);

/**
 * Returns the colour in the company's settings, or else the colour in the company's record, or else the default colour.
 */
export function companyAccent(setting: unknown, companySettings: string | null): Accent {
  const record = readJson(companySettings) as { accent?: unknown } | null | undefined;
  return accentIn(setting) ?? accentIn(record?.accent) ?? defaultAccent;
}

function useStoredAccent(): { readonly accent: Accent; readonly isLoading: boolean } {
  const { companyId } = useCompanyData();
  const settings = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const company = useRepoQuery(CompanyRepository.companyQuery(companyId), CompanyRepository.mapCompany);
  return {
    accent: companyAccent(settings.data['appearance.accent'], company.data?.settings ?? null),
    isLoading: settings.isLoading || company.isLoading,
  };
}

export const useCompanyAccent = (): Accent => useStoredAccent().accent;

/** Shows the whole app in the open company's colour. */
export function AccentMirror() {
  const { accent, isLoading } = useStoredAccent();
  const setAccent = usePrefs((prefs) => prefs.setAccent);
  useEffect(() => {
    // The app keeps its former colour while the company's colour is loading, so that the colours do not flash.
    if (!isLoading) setAccent(accent);
  }, [accent, isLoading, setAccent]);
  return null;
}
