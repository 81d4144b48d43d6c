/*
 * Connects one on/off preference of the model to a labelled row that saves as soon as it is
 * switched. It also defines the props that the groups of this section share. The switch handles
 * the pending value, and `useSaveNotice` wraps the save.
 */
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { AssistantSettingsModel } from '@/features/assistant/settings/useAssistantSettings';
import { SavingSwitch } from '../blocks/SavingSwitch';
import { SettingRow } from '../blocks/SettingRow';
import { useSaveNotice } from '../blocks/useSaveNotice';

export interface AssistantGroupProps {
  readonly model: AssistantSettingsModel;
}

interface PreferenceSwitchProps extends AssistantGroupProps {
  /**
   * Lists the preferences that hold a boolean, as the switch can't edit any other kind.
   */
  readonly name: 'speakResults' | 'confirmBeforeSend' | 'learningEnabled';
  readonly label: PlainMessageId;
  readonly summary: PlainMessageId;
  /** Whether the preference has no effect yet. The row then says so. */
  readonly idle?: boolean;
}

export function PreferenceSwitch({ model, name, label, summary, idle }: PreferenceSwitchProps) {
  const t = useT();
  const withNotice = useSaveNotice();
  // Until `prefs` exists the switch shows the value from `shownPrefs` but can't be changed. The
  // computed key sends just this one preference, e.g. `{ speakResults: true }`. The promise is
  // returned, not dropped with `void`, because the switch needs the outcome to move back after a
  // failure.
  const control = (
    <SavingSwitch
      label={t(label)}
      value={model.shownPrefs[name]}
      disabled={!model.prefs}
      save={(on) => withNotice(model.setPreference({ [name]: on }))}
    />
  );
  // Filtering drops the second sentence when `idle` is not set, so no stray space or `false` ends
  // up in the summary.
  return (
    <SettingRow
      label={t(label)}
      summary={[t(summary), idle && t('settings_noEffectYet')].filter(Boolean).join(' ')}
      control={control}
    />
  );
}
