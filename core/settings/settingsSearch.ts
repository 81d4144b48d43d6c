import type { T } from '../messages/useT';
import { type SettingsLabel, settingNameId } from './settingLabels';
import { rowSettingsOf } from './settingRows';
import type { SettingsSection } from './settingsSections';

interface SettingMatch {
  readonly sectionId: string;
  readonly key: string;
  readonly label: SettingsLabel;
  /** Label of the section that contains the setting. */
  readonly section: SettingsLabel;
}

interface SettingsResults {
  readonly sections: readonly SettingsSection[];
  readonly settings: readonly SettingMatch[];
}

/**
 * Searches the labels and descriptions in the user's language, not the values of the settings. Returns null for a blank
 * search.
 */
export function searchSettings(sections: readonly SettingsSection[], search: string, t: T): SettingsResults | null {
  const query = search.trim().toLowerCase();
  if (!query) return null;
  const matches = (id: SettingsLabel) => t(id).toLowerCase().includes(query);
  const settings = sections
    .filter(({ kind }) => kind === 'registry')
    .flatMap(({ id, label }) =>
      rowSettingsOf(id).map(({ key }) => ({ sectionId: id, key, label: settingNameId(key), section: label })),
    )
    .filter(({ label }) => matches(label));
  return {
    settings,
    sections: sections.filter(
      ({ id, label, description, searched = [] }) =>
        [label, description, ...searched].some(matches) || settings.some(({ sectionId }) => sectionId === id),
    ),
  };
}
