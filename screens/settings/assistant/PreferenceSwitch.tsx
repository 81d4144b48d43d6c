import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { AssistantSettingsModel } from '@/features/assistant/settings/useAssistantSettings';
import { SavingSwitch } from '../blocks/SavingSwitch';
import { SettingRow } from '../blocks/SettingRow';
import { useTold } from '../blocks/useTold';

export interface AssistantGroupProps {
  readonly model: AssistantSettingsModel;
}

interface PreferenceSwitchProps extends AssistantGroupProps {
  readonly name: 'speakResults' | 'confirmBeforeSend' | 'learningEnabled';
  readonly label: PlainMessageId;
  readonly summary: PlainMessageId;
  /** The preference is stored, but no code uses it yet. The row says so. */
  readonly idle?: boolean;
}

export function PreferenceSwitch({ model, name, label, summary, idle }: PreferenceSwitchProps) {
  const t = useT();
  const told = useTold();
  const control = (
    <SavingSwitch
      label={t(label)}
      value={model.shownPrefs[name]}
      disabled={!model.prefs}
      save={(on) => told(model.setPreference({ [name]: on }))}
    />
  );
  return (
    <SettingRow
      label={t(label)}
      summary={[t(summary), idle && t('settings_noEffectYet')].filter(Boolean).join(' ')}
      control={control}
    />
  );
}
