import { accents } from '../theme/tokens';

export const accentOptions = accents.map((id) => ({ id, name: `accent_${id}`, hint: `accentHint_${id}` }) as const);

export const themeModeOptions = [
  { id: 'system', label: 'themeShort_system', icon: 'monitor' },
  { id: 'light', label: 'themeShort_light', icon: 'sun' },
  { id: 'dark', label: 'themeShort_dark', icon: 'moon' },
  { id: 'sunlight', label: 'themeShort_sunlight', icon: 'eye' },
] as const;

/** The option with the id null uses the device's language. */
export const languageOptions = [
  { id: null, label: 'langName_device' },
  { id: 'en', label: 'langName_en' },
  { id: 'hi', label: 'langName_hi' },
] as const;
