import type { Platform } from '../device/platform';
import { defaultLocale, isLocale, type Locale } from './locales';

/** The user's choice, else the device's language where the app speaks it. */
export function chooseLocale(preferred: Locale | null, platform: Pick<Platform, 'systemLocale'>): Locale {
  const system = platform.systemLocale().slice(0, 2).toLowerCase();
  return preferred || (isLocale(system) ? system : defaultLocale);
}
