/*
 * Reads the item field labels out of the sale settings. The hook first passes the settings through
 * `inOwnWords` with the current translator, then gives the result to the plain function.
 */
import { useMemo } from 'react';
import { useT } from '@/core/messages/useT';
import { inOwnWords } from '@/core/settings/ownWords';
import { SettingsRegistry, type SettingValues } from '@/domain/settings/settingsRegistry';
import { useSaleSettings } from '../shared/documents/saleSettings';

/** Labels of item fields that the company can rename. */
export const itemFieldLabels = (settings: SettingValues) => ({
  mrp: SettingsRegistry.stringValue(settings, 'item_fields.mrp_label'),
  description: SettingsRegistry.stringValue(settings, 'item.description_label'),
  modelNo: SettingsRegistry.stringValue(settings, 'item_fields.model_no_label'),
  size: SettingsRegistry.stringValue(settings, 'item_fields.size_label'),
});

export function useItemFieldLabels() {
  const t = useT();
  const { settings } = useSaleSettings();
  // Memoized, so the labels object stays the same until the settings or the translator change.
  return useMemo(() => itemFieldLabels(inOwnWords(settings, t)), [settings, t]);
}
