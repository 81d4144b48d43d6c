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

/**
 * Returns a setting's value as it is shown. If the value is a name that the company has not changed, returns the app's
 * own text in the user's language.
 */
export function nameOrOwnWord(key: string, value: string, t: T): string {
  const id = appTexts[key];
  return id && value === SettingsRegistry.lookup(key)?.defaultValue ? t(id) : value;
}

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
