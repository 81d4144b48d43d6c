import { Perm } from '@/domain/company/permissions';
import { usePrefs } from '../app/accessors';
import { useCompanyAccent } from '../company/accent';
import { useCompanyData } from '../company/companyContext';
import { useCan } from '../company/permissions';
import type { Locale } from '../messages/locales';
import { isStoppedQuestion } from '../preferences/stoppedQuestions';
import { useResolvedTheme } from '../theme/accessors';
import type { Accent, ThemeMode } from '../theme/tokens';
import { accentOptions, languageOptions, themeModeOptions } from './appearanceOptions';
import { refusedSave, type SaveResult, useSaveFeedback } from './useSaveFeedback';

const savedOnDevice: SaveResult = { ok: true, message: 'settings_savedDevice' };

/** The company's colour, and this device's display mode, language and stopped questions. */
export function useAppearanceSettings() {
  const { orgId, companyId, repos } = useCompanyData();
  const accent = useCompanyAccent();
  const canEditAccent = useCan(Perm.settingsManage);
  const save = useSaveFeedback();
  const { preference, mode } = useResolvedTheme();
  const prefs = usePrefs((all) => all);

  return {
    accent,
    accents: accentOptions,
    canEditAccent,
    async setAccent(next: Accent): Promise<SaveResult> {
      if (!canEditAccent) return refusedSave('err_noPermission');
      prefs.setAccent(next);
      const result = await save(() => repos.settings.set({ orgId, companyId, key: 'appearance.accent', value: next }));
      if (!result.ok) prefs.setAccent(accent);
      return result;
    },
    themeMode: preference,
    themeModes: themeModeOptions,
    setThemeMode(next: ThemeMode) {
      prefs.setThemeMode(next);
      return savedOnDevice;
    },
    resolvedMode: mode,
    locale: prefs.locale,
    languages: languageOptions,
    setLocale(next: Locale | null) {
      prefs.setLocale(next);
      return savedOnDevice;
    },
    /** Whether a question was answered with "Don't ask again on this device". */
    hasStoppedQuestions: prefs.dismissedHints.some(isStoppedQuestion),
    askAgain(): SaveResult {
      prefs.askAgain();
      return { ok: true, message: 'settings_questionsBack' };
    },
  };
}
