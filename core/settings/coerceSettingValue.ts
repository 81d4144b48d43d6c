import { SettingsRegistry, type SettingValue } from '@/domain/settings/settingsRegistry';
import { isRealDay } from '@/domain/shared/dateShape';

/**
 * The setting for the date before which records are locked. The date must be valid: dates are compared as text, so
 * "31/03/2026" would lock every record.
 */
export const LOCK_DAY_SETTING = 'tax.lock_before';

/**
 * Converts a typed or picked value to the value that is stored for the setting. Returns null if the value is invalid.
 */
export function coerceSettingValue(key: string, raw: unknown): SettingValue {
  const def = SettingsRegistry.lookup(key);
  if (!def) return null;
  switch (def.type) {
    case 'bool':
      return raw === true;
    case 'int': {
      const whole = typeof raw === 'number' ? Math.trunc(raw) : Number.parseInt(String(raw), 10);
      if (!Number.isFinite(whole)) return null;
      return Math.min(Math.max(whole, def.min ?? 0), def.max ?? Number.MAX_SAFE_INTEGER);
    }
    case 'enum':
      return def.options.includes(String(raw)) ? String(raw) : null;
    case 'money':
      return typeof raw === 'number' && Number.isSafeInteger(raw) && raw >= 0 ? raw : null;
    case 'string': {
      const text = String(raw ?? '').trim();
      return key === LOCK_DAY_SETTING && text !== '' && !isRealDay(text) ? null : text;
    }
  }
}
