/*
 * Builds the page behind the "more" tab from three cards of rows: links, then theme and language,
 * then signing out. `MoreScreen` takes its data and callbacks from `useShell` and hands each row
 * its own callback, so the rows hold no state and show a new choice on the next render. `LinkRow`
 * and `Choice` both wrap `ListRow` and differ in what they put at the right edge. The snackbar
 * host stands beside `Screen`, in the same full-height view.
 */
import { useRouter } from 'expo-router';
import { ActivityIndicator, View } from 'react-native';
import { useLocale } from '@/core/app/accessors';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import type { IconName } from '@/core/theme/icons';
import { useAction } from '@/features/shared/editing/useAction';
import { useShell } from '@/features/shell/useShell';
import { ListRow } from '@/ui/lists/ListRow';
import { Screen } from '@/ui/page/Screen';
import { SnackbarHost } from '@/ui/sheets/SnackbarHost';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RowCard } from '../shared/lists/RowCard';

/**
 * The order here is the order on the page. `as const` keeps the literal types, so that a misspelt
 * mode, label or icon fails the type check instead of passing as a plain string.
 */
const modes = [
  { mode: 'system', label: 'theme_system', icon: 'monitor' },
  { mode: 'light', label: 'theme_light', icon: 'sun' },
  { mode: 'dark', label: 'theme_dark', icon: 'moon' },
] as const;

const moreStyles = themed(({ colors, space }) => ({
  page: { flex: 1 },
  preferences: { gap: space[2], paddingTop: space[2] },
  caption: { color: colors.textSubtle },
  end: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
}));

/**
 * Shared by both kinds of row. `title` and `onPress` travel on to `ListRow` in the rest props,
 * while `icon` is only a name, which each row turns into the element at its left.
 */
interface LinkRowProps {
  readonly title: string;
  readonly icon: IconName;
  readonly onPress: () => void;
}

/**
 * A `badge` of undefined, null or 0 shows nothing, and 3 shows "3". `Boolean(badge)` matters for
 * 0: `0 && …` yields the number itself, and React Native fails on a bare number outside a text
 * element.
 */
function LinkRow({ icon, badge, ...row }: LinkRowProps & { readonly badge?: number | null }) {
  const styles = useStyles(moreStyles);
  return (
    <ListRow
      {...row}
      left={<Icon name={icon} />}
      right={
        <View style={styles.end}>
          {Boolean(badge) && <StatusBadge tone="danger" label={`${badge}`} />}
          <Icon name="chevron-right" size={20} />
        </View>
      }
    />
  );
}

/**
 * `selected` is used twice: `ListRow` gets it as the state of the row, and the check mark makes it
 * visible. Keep both in step.
 */
function Choice({ selected, icon, ...row }: LinkRowProps & { readonly selected: boolean }) {
  const { colors } = useTheme();
  return (
    <ListRow
      {...row}
      selected={selected}
      left={<Icon name={icon} />}
      right={selected && <Icon name="check" color={colors.primary} />}
    />
  );
}

/** Links to the areas without a tab of their own, and the theme and language of this device. */
export function MoreScreen() {
  const styles = useStyles(moreStyles);
  const { colors } = useTheme();
  const t = useT();
  const router = useRouter();
  const shell = useShell();
  // `nav` is the list that `AppTabs` also builds its tabs from. Here the entries with
  // `primaryOnPhone` are dropped, so an area without that flag is reached through this page.
  const { company, nav, themeMode, setThemeMode, isSunlight, toggleSunlight, setLocale, signOut } = shell;
  // Not read from the preferences: until the user chooses a language, the app uses the device's.
  const isHindi = useLocale() === 'hi';
  // Shows a spinner while it runs: signing out first calls the service, which can take a while on a weak network.
  const signingOut = useAction(signOut);
  // The sunlight row toggles, while the three mode rows set a fixed value, so pressing a chosen
  // mode again changes nothing. The language row has no check mark, because it names the language
  // it switches to: in Hindi it shows `lang_en` and sets "en". `company` may be absent, and the
  // subtitle is then left out.
  return (
    <View style={styles.page}>
      <Screen title={t('more')} subtitle={company?.companyName}>
        <RowCard>
          {nav
            .filter(({ primaryOnPhone }) => !primaryOnPhone)
            .map(({ id, label, icon, badge, path }) => (
              <LinkRow key={id} title={t(label)} icon={icon} badge={badge} onPress={() => router.push(path)} />
            ))}
          <LinkRow title={t('switchCompany')} icon="building" onPress={() => router.push(paths.companies)} />
        </RowCard>
        <View style={styles.preferences}>
          <Text variant="label" style={styles.caption} accessibilityRole="header" aria-level={2}>
            {t('palette_preferences')}
          </Text>
          <RowCard>
            <Choice title={t('theme_sunlight')} icon="sun" selected={isSunlight} onPress={toggleSunlight} />
            {modes.map(({ mode, label, icon }) => (
              <Choice
                key={mode}
                title={t(label)}
                icon={icon}
                selected={themeMode === mode}
                onPress={() => setThemeMode(mode)}
              />
            ))}
            <ListRow
              title={t(isHindi ? 'lang_en' : 'lang_hi')}
              left={<Icon name="languages" />}
              onPress={() => setLocale(isHindi ? 'en' : 'hi')}
            />
          </RowCard>
        </View>
        <RowCard>
          <ListRow
            title={t('logout')}
            left={<Icon name="log-out" color={colors.danger} />}
            right={signingOut.busy && <ActivityIndicator color={colors.danger} />}
            onPress={() => void signingOut.run()}
          />
        </RowCard>
      </Screen>
      <SnackbarHost />
    </View>
  );
}
