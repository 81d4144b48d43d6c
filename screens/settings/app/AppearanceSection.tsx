/*
 * Offers the accent colour, the display mode, the language and a button that brings back stopped
 * questions. `useAppearanceSettings` supplies the current values and the setters. Mode, language
 * and questions call their setter at once and pass the result to `notify`. The accent takes a
 * longer path: a card calls `accent.ask`, and the new value is saved through `withNotice`.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { accentOptions } from '@/core/settings/appearanceOptions';
import { useAppearanceSettings } from '@/core/settings/useAppearanceSettings';
import { nativeTheme } from '@/core/theme/nativeTheme';
import { useAskedValue } from '@/features/settings/useAskedValue';
import { Button } from '@/ui/controls/Button';
import { Segmented } from '@/ui/controls/Segmented';
import { Touchable } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { Divided, Group, Inset } from '../blocks/Group';
import { LockedNote } from '../blocks/LockedNote';
import { SettingRow } from '../blocks/SettingRow';
import { useNotify } from '../blocks/SnackHost';
import { useSaveNotice } from '../blocks/useSaveNotice';

/**
 * Derives the option's type from the list itself, so the two can't drift apart. Only the type is
 * imported here.
 */
interface AccentCardProps {
  readonly option: (typeof accentOptions)[number];
  readonly selected: boolean;
  readonly disabled: boolean;
  /**
   * Called only for a card that is not yet selected.
   */
  readonly onPress: () => void;
}

/**
 * Must not exceed `space[3]`, or the padding computed by `framed` would be negative. If `space[3]`
 * is 12 and the plain border 1, the paddings are 11 and 10, and border plus padding is 12 in both
 * cases.
 */
const CHOSEN_BORDER = 2;

const cardStyles = themed(({ borderWidth, colors, fontWeight, radius, space }) => {
  // A thicker border takes its width from the padding. Otherwise the content would move when the card is chosen.
  const framed = (border: number) => ({ borderWidth: border, paddingHorizontal: space[3] - border });
  // The side includes the border, so a disc of 30 shows 26 of its colour.
  const round = (side: number) => ({ width: side, height: side, borderWidth: 2, borderRadius: radius.full });
  // The second disc is pulled 8 over the first, so the pair is 30 + 30 - 8 = 52 wide, and the
  // surface-coloured border keeps them apart. `chosen` has no border colour, because that depends
  // on the option and is added in `AccentCard`.
  return {
    cards: { gap: space[2] },
    card: { flexDirection: 'row', alignItems: 'center', gap: space[3], minHeight: 60, borderRadius: radius.md },
    plain: { ...framed(borderWidth), borderColor: colors.border },
    chosen: framed(CHOSEN_BORDER),
    discs: { flexDirection: 'row' },
    disc: { ...round(30), borderColor: colors.surface },
    overlapping: { marginLeft: -8 },
    texts: { flex: 1 },
    name: { fontWeight: fontWeight.semibold },
    mark: { ...round(24), alignItems: 'center', justifyContent: 'center', borderColor: colors.borderStrong },
  };
});

/** One accent colour to choose, with a sample of it. */
function AccentCard({ option, selected, disabled, onPress }: AccentCardProps) {
  const styles = useStyles(cardStyles);
  const t = useT();
  // Builds the palette of this option in the current mode. The colours of the active theme would
  // make all cards look the same.
  const { seed, primary, primarySoft, onPrimary } = nativeTheme(useTheme().mode, option.id).colors;
  // Pressing the selected card does nothing, so the same accent is not asked for or saved again.
  return (
    <Touchable
      accessibilityRole="radio"
      accessibilityState={{ checked: selected, disabled }}
      disabled={disabled}
      onPress={() => selected || onPress()}
      style={[styles.card, selected ? [styles.chosen, { borderColor: primary }] : styles.plain]}
    >
      <View style={styles.discs}>
        <View style={[styles.disc, { backgroundColor: seed }]} />
        <View style={[styles.disc, styles.overlapping, { backgroundColor: primarySoft }]} />
      </View>
      <View style={styles.texts}>
        <Text style={styles.name}>{t(option.name)}</Text>
        <Text variant="caption">{t(option.hint)}</Text>
      </View>
      <View style={[styles.mark, selected && { borderColor: primary, backgroundColor: primary }]}>
        {selected && <Icon name="check" size={14} strokeWidth={3} color={onPrimary} />}
      </View>
    </Touchable>
  );
}

export function AppearanceSection() {
  const styles = useStyles(cardStyles);
  const t = useT();
  const notify = useNotify();
  const withNotice = useSaveNotice();
  const look = useAppearanceSettings();
  // The cards must go through `accent.shown` and `accent.ask`. Calling `look.setAccent` directly
  // would bypass both this hook and the save notice.
  const accent = useAskedValue(look.accent, (next) => withNotice(look.setAccent(next)));
  // The labels of the modes are message keys. The spread keeps the other fields and replaces only
  // the label with its translation.
  const modes = (
    <Segmented
      label={t('settings_displayMode')}
      value={look.themeMode}
      options={look.themeModes.map((mode) => ({ ...mode, label: t(mode.label) }))}
      onChange={(mode) => notify(look.setThemeMode(mode))}
    />
  );
  // A locale of null means no language of the user's own, but a segment needs an id. Null
  // therefore becomes 'device' for display and is turned back when chosen: 'device' calls
  // `setLocale(null)`, any other id is passed on unchanged. `as const` keeps the literal type,
  // which the comparison in `onChange` relies on to narrow the id.
  const languages = (
    <Segmented
      label={t('settings_language')}
      value={look.locale ?? 'device'}
      options={look.languages.map(({ id, label }) => ({ id: id ?? ('device' as const), label: t(label) }))}
      onChange={(id) => notify(look.setLocale(id === 'device' ? null : id))}
    />
  );
  // `canEditAccent` locks only the accent: the cards stay visible but disabled, with a note above
  // them, while the preferences below remain usable. `hasStoppedQuestions` selects the summary and
  // also enables the button, so the two always agree.
  return (
    <>
      <Group title={t('settings_brandColour')}>
        <Inset>
          <Text variant="caption">{t('settings_brandColourHelp')}</Text>
          {!look.canEditAccent && <LockedNote />}
          <View accessibilityRole="radiogroup" accessibilityLabel={t('settings_brandColour')} style={styles.cards}>
            {look.accents.map((option) => (
              <AccentCard
                key={option.id}
                option={option}
                selected={option.id === accent.shown}
                disabled={!look.canEditAccent}
                onPress={() => accent.ask(option.id)}
              />
            ))}
          </View>
        </Inset>
      </Group>
      <Group title={t('palette_preferences')}>
        <Divided>
          <SettingRow stack label={t('settings_displayMode')} summary={t('settings_displayModeHelp')} control={modes} />
          <SettingRow stack label={t('settings_language')} summary={t('settings_languageHelp')} control={languages} />
          <SettingRow
            wraps
            label={t('settings_questions')}
            summary={t(look.hasStoppedQuestions ? 'settings_questionsStopped' : 'settings_questionsAsked')}
            control={
              <Button
                variant="secondary"
                label={t('settings_questionsAskAgain')}
                disabled={!look.hasStoppedQuestions}
                onPress={() => notify(look.askAgain())}
              />
            }
          />
        </Divided>
      </Group>
    </>
  );
}
