import { useEffect } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { CompanyRepository } from '@/data/company/companyRepository';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { readJson } from '@/data/store/jsonText';
import { usePrefs } from '../app/accessors';
import { type Accent, accents, defaultAccent } from '../theme/tokens';
import { useCompanyData } from './companyContext';
import { useRepoQuery } from './useRepoQuery';

const accentIn = (value: unknown) => accents.find((accent) => accent === value);

/** The company's setting, else what its record was given on another device. */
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

/** A colour that was chosen on this device and has not been read back from the company yet. */
const chosen = createStore<{ accent: Accent; written: boolean } | null>(() => null);

/** Keeps the mirror from putting the old colour back while a new one is written. Tell what it gives how that ended. */
export function holdAccent(accent: Accent): (written: boolean) => void {
  const mine = { accent, written: false };
  chosen.setState(mine, true);
  return (written) => {
    if (chosen.getState() === mine) chosen.setState(written ? { accent, written } : null, true);
  };
}

/** Draws the whole app in the open company's colour. */
export function AccentMirror() {
  const { accent, isLoading } = useStoredAccent();
  const shown = usePrefs((prefs) => prefs.accent);
  const setAccent = usePrefs((prefs) => prefs.setAccent);
  const held = useStore(chosen);
  useEffect(() => {
    if (!held?.written) return;
    const release = () => void (chosen.getState() === held && chosen.setState(null, true));
    // Whatever colour is read next is the company's, also when another device has had the last word.
    return held.accent === accent ? release() : release;
  }, [held, accent]);
  useEffect(() => {
    // Until the company's own is known, the app keeps the colour that it had, or it would flash at every start.
    if (!isLoading && !held && shown !== accent) setAccent(accent);
  }, [accent, isLoading, held, shown, setAccent]);
  return null;
}
