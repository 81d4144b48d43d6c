import type { Platform } from '../device/platform';
import { defaultLocale, isLocale, type Locale } from './locales';

/** The language that the user has chosen, or else the device's language if the app supports it, or else English. */
export function chooseLocale(preferred: Locale | null, platform: Pick<Platform, 'systemLocale'>): Locale {
  const system = platform.systemLocale().slice(0, 2).toLowerCase();
  return preferred || (isLocale(system) ? system : defaultLocale);
}
