/*
 * Edits how the assistant listens and answers: the spoken languages and their order, two switches,
 * and how long it waits during silence. Languages and waiting time have their own controls here,
 * while the switches reuse `PreferenceSwitch`. All of them read from the same model and pass their
 * saves through `useSaveNotice`. The language rows show the model's state directly, but the
 * waiting time shows the asked value while it is being saved.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { LanguageRow } from '@/features/assistant/settings/voiceLanguages';
import { useAskedValue } from '@/features/settings/useAskedValue';
import { Button } from '@/ui/controls/Button';
import { Segmented } from '@/ui/controls/Segmented';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { Divided, Group } from '../blocks/Group';
import { SettingRow } from '../blocks/SettingRow';
import { useSaveNotice } from '../blocks/useSaveNotice';
import { type AssistantGroupProps, PreferenceSwitch } from './PreferenceSwitch';

const languageStyles = themed(({ colors, space, target }) => ({
  line: { flexDirection: 'row', alignItems: 'center' },
  tick: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space[3], minHeight: target.min },
  first: { color: colors.primary },
}));

/**
 * One press area switches the language on or off, and two buttons move it. They are siblings, not
 * nested, so pressing an arrow doesn't also toggle the language.
 */
function LanguageLine({ model, row }: AssistantGroupProps & { readonly row: LanguageRow }) {
  const styles = useStyles(languageStyles);
  const { colors } = useTheme();
  const t = useT();
  const withNotice = useSaveNotice();
  // Translated once, because the arrows have no visible text and need the language in their
  // labels. A screen reader can then tell the buttons of different rows apart.
  const lang = t(row.label);
  // The row computes no order itself. The model supplies `position`, `canUp` and `canDown`, and a
  // move passes -1 for up or 1 for down. Only the row at position 1 is marked as the default.
  return (
    <View style={styles.line}>
      <Touchable
        accessibilityRole="checkbox"
        accessibilityLabel={lang}
        accessibilityState={{ checked: row.on }}
        onPress={() => void withNotice(model.toggleLanguage(row.lang))}
        style={styles.tick}
      >
        <Icon name={row.on ? 'check' : 'circle-dot'} size={20} color={row.on ? colors.primary : colors.textSubtle} />
        <Text>{lang}</Text>
        {row.position === 1 && (
          <Text variant="caption" style={styles.first}>
            {t('aiSettings_langDefault')}
          </Text>
        )}
      </Touchable>
      <Button
        variant="ghost"
        icon="chevron-up"
        accessibilityLabel={t('aiSettings_moveUp', { lang })}
        disabled={!row.canUp}
        onPress={() => void withNotice(model.moveLanguage(row.lang, -1))}
      />
      <Button
        variant="ghost"
        icon="chevron-down"
        accessibilityLabel={t('aiSettings_moveDown', { lang })}
        disabled={!row.canDown}
        onPress={() => void withNotice(model.moveLanguage(row.lang, 1))}
      />
    </View>
  );
}

/**
 * Rows are keyed by language, not by index, so React keeps each row's identity when the order
 * changes. The text below appears when no row is on, which includes an empty list.
 */
function Languages({ model }: AssistantGroupProps) {
  const t = useT();
  return (
    <View>
      {model.languageRows.map((row) => (
        <LanguageLine key={row.lang} model={model} row={row} />
      ))}
      {!model.languageRows.some(({ on }) => on) && <Text variant="caption">{t('aiSettings_languagesNone')}</Text>}
    </View>
  );
}

/**
 * Offers the waiting times from the model. It is a component of its own, so the state of its
 * pending choice stays out of the rest of the group.
 */
function Wait({ model }: AssistantGroupProps) {
  const t = useT();
  const withNotice = useSaveNotice();
  // Shows the chosen time at once and falls back to the stored one if the save fails, which is why
  // the promise is returned to the hook. It is the same mechanism that `SavingSwitch` uses.
  const wait = useAskedValue(model.shownPrefs.vadSilenceMs, (vadSilenceMs) =>
    withNotice(model.setPreference({ vadSilenceMs })),
  );
  // Milliseconds are the id and seconds are only for display, so an option of 1500 ms saves `{
  // vadSilenceMs: 1500 }` with no conversion back. Like the switches, it is locked until the
  // preferences exist.
  return (
    <Segmented
      label={t('aiSettings_wait')}
      options={model.waitOptions.map(({ ms, seconds }) => ({
        id: ms,
        label: t('aiSettings_waitSeconds', { seconds }),
      }))}
      value={wait.shown}
      disabled={!model.prefs}
      onChange={wait.ask}
    />
  );
}

/**
 * Wide controls use `stack` to get the full width below their texts. `idle` on the second switch
 * adds the remark that it has no effect yet, but it can still be changed.
 */
export function VoiceGroup({ model }: AssistantGroupProps) {
  const t = useT();
  return (
    <Group title={t('aiSettings_voice')}>
      <Divided>
        <SettingRow
          stack
          label={t('aiSettings_languages')}
          summary={t('aiSettings_languagesHelp')}
          control={<Languages model={model} />}
        />
        <PreferenceSwitch model={model} name="speakResults" label="aiSettings_speak" summary="aiSettings_speakHelp" />
        <PreferenceSwitch
          model={model}
          name="confirmBeforeSend"
          label="aiSettings_confirm"
          summary="aiSettings_confirmHelp"
          idle
        />
        <SettingRow
          stack
          label={t('aiSettings_wait')}
          summary={t('aiSettings_waitHelpPhone')}
          control={<Wait model={model} />}
        />
      </Divided>
    </Group>
  );
}
