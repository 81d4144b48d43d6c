import { SettingsRegistry, type SettingValues } from '@/domain/settings/settingsRegistry';
import type { PlainMessageId, T } from '../messages/useT';

/**
 * Settings whose value is a name that the company can change, e.g. the name for batch numbers. The app's own text for
 * each is shown until the company changes the name.
 */
const appTexts: Readonly<Record<string, PlainMessageId>> = {
  'item.description_label': 'itemDescription',
  'item_fields.batch_label': 'setting_barcode_field_batch_no',
  'item_fields.expiry_label': 'setting_barcode_field_exp_date',
  'item_fields.mfg_label': 'setting_barcode_field_mfg_date',
  'item_fields.model_no_label': 'setting_barcode_field_model_no',
  'item_fields.mrp_label': 'setting_barcode_field_mrp',
  'item_fields.serial_label': 'setting_barcode_field_serial_no',
  'item_fields.size_label': 'setting_print_size',
  'print.signature_text': 'print_signatory',
};

const isFieldName = (key: string) => key.endsWith('_label') && appTexts[key] !== undefined;

/**
 * Returns a setting's value as it is shown. If the value is a name that the company has not changed, returns the app's
 * own text in the user's language. So does the name of a field that was emptied: text boxes and printed columns need
 * one.
 */
export function nameOrOwnWord(key: string, value: string, t: T): string {
  const id = appTexts[key];
  const isOwnWord = value === SettingsRegistry.lookup(key)?.defaultValue || (isFieldName(key) && value.trim() === '');
  return id && isOwnWord ? t(id) : value;
}

/** The usual name of a field in the user's language. Null for any setting that is not the name of a field. */
export const usualName = (key: string, t: T): string | null => (isFieldName(key) ? nameOrOwnWord(key, '', t) : null);

/** Returns the value to store for a typed name. The usual name is stored as the default, which is shown in any language. */
export const typedName = (key: string, typed: string, t: T): unknown =>
  typed.trim() === '' || typed === usualName(key, t) ? SettingsRegistry.lookup(key)?.defaultValue : typed;

/**
 * Returns the settings as they are shown and printed. Names that the company has not changed are in the user's
 * language.
 */
export function inOwnWords(settings: SettingValues, t: T): SettingValues {
  const names = Object.keys(appTexts).map((key) => [
    key,
    nameOrOwnWord(key, SettingsRegistry.stringValue(settings, key), t),
  ]);
  return { ...settings, ...Object.fromEntries(names) };
}
