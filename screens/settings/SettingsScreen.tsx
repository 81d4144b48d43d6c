/*
 * Lays out the settings as a list and an open section. `SettingsScreen` obtains one page model,
 * which holds the search, the active section and whether the window is split, and the panes read
 * from it and call back into it. Each pane scrolls in a `Column` of its own. Everything sits
 * inside `SnackHost`, so that the sections can show notices through it.
 */
import { memo, type ReactNode } from 'react';
import { KeyboardAvoidingView, ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '@/core/messages/useT';
import type { SettingsSection } from '@/core/settings/settingsSections';
import type { SettingsScreenModel } from '@/core/settings/useSettingsScreen';
import { useSettingsPage } from '@/features/settings/useSettingsPage';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { Touchable } from '@/ui/controls/Touchable';
import { SearchField } from '@/ui/fields/SearchField';
import { useBottomRoom } from '@/ui/page/bottomRoom';
import { PageHeader } from '@/ui/page/PageHeader';
import { SnackbarHost } from '@/ui/sheets/SnackbarHost';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { EDITOR_WIDTH } from '@/ui/theme/pageWidth';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { IconTile } from './blocks/IconTile';
import { SnackHost } from './blocks/SnackHost';
import { SectionBody } from './SectionBody';
import { SectionList } from './SectionList';

/**
 * Includes the border on the right. The open section takes the rest: a window 1000 wide leaves it
 * 680.
 */
const LIST_WIDTH = 320;

const pageStyles = themed(({ borderWidth, colors, fontSize, fontWeight, space, target }) => ({
  page: { flex: 1, flexDirection: 'row', backgroundColor: colors.bg },
  fill: { flex: 1 },
  beside: { width: LIST_WIDTH, borderRightWidth: borderWidth, borderRightColor: colors.border },
  head: { gap: space[3], paddingHorizontal: space[4], paddingVertical: space[3] },
  column: { gap: space[4], width: '100%', maxWidth: EDITOR_WIDTH, alignSelf: 'center', paddingHorizontal: space[4] },
  back: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: space[2],
    minHeight: target.min,
    marginHorizontal: space[4],
    marginTop: space[2],
  },
  backLabel: { color: colors.primary, fontWeight: fontWeight.medium },
  titleBlock: { flexDirection: 'row', alignItems: 'center', gap: space[3], paddingTop: space[2] },
  lowered: { paddingTop: space[4] },
  title: { fontSize: fontSize['2xl'] },
}));

/**
 * Used once per pane, so the list and the open section keep separate scroll positions.
 */
function Column({ children }: { readonly children?: ReactNode }) {
  // Free space below the last row, so that it can be scrolled out from under a snackbar.
  const paddingBottom = useBottomRoom() + useTheme().space[16];
  // With the default for `keyboardShouldPersistTaps`, the first tap on a row after typing a search
  // would only close the keyboard. The padding belongs to the content and not to the scroll view,
  // so it scrolls along with the rows.
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[useStyles(pageStyles).column, { paddingBottom }]}
    >
      {children}
    </ScrollView>
  );
}

function ListPane({ page }: { readonly page: SettingsScreenModel }) {
  const styles = useStyles(pageStyles);
  const t = useT();
  // The title and the search field are outside the `Column`, so they stay in place while the rows
  // scroll. Back in this header leaves the settings, whereas `BackBar` only returns from a section
  // to the list.
  return (
    <View style={page.split ? styles.beside : styles.fill}>
      <View style={styles.head}>
        <PageHeader title={t('settings')} subtitle={t('settings_subtitle')} onBack={useGoBack()} />
        <SearchField placeholder={t('settings_search')} value={page.search} onChangeText={page.setSearch} />
      </View>
      <Column>
        <SectionList page={page} />
      </Column>
    </View>
  );
}

function BackBar({ onPress }: { readonly onPress: () => void }) {
  const styles = useStyles(pageStyles);
  return (
    <Touchable accessibilityRole="button" hitSlop={8} style={styles.back} onPress={onPress}>
      <Icon name="arrow-left" size={20} color={useTheme().colors.primary} />
      <Text style={styles.backLabel}>{useT()('settings')}</Text>
    </Touchable>
  );
}

// Memoized, so that typing in the search does not render the open section again.
const SectionPage = memo(function SectionPage({ section, split }: { section: SettingsSection; split: boolean }) {
  const styles = useStyles(pageStyles);
  const t = useT();
  // In the split view no `BackBar` stands above the title, so `lowered` replaces the smaller top
  // padding of `titleBlock`.
  return (
    <Column>
      <View style={[styles.titleBlock, split && styles.lowered]}>
        <IconTile icon={section.icon} size={44} />
        <View style={styles.fill}>
          <Text variant="title" accessibilityRole="header" style={styles.title}>
            {t(section.label)}
          </Text>
          <Text variant="muted">{t(section.description)}</Text>
        </View>
      </View>
      <SectionBody section={section} />
    </Column>
  );
});

/** The settings page. Shows the list of sections beside the open section, or one of the two if the window is narrow. */
export function SettingsScreen() {
  const styles = useStyles(pageStyles);
  const page = useSettingsPage();
  // Split shows the list, plus the section if one is active. Narrow shows the list only while no
  // section is active, and otherwise the section with its `BackBar`.
  const { active, split } = page;
  // The key mounts `SectionPage` anew for each section. Otherwise two sections of the same kind,
  // e.g. two registry groups, would share scroll position and component state. It receives
  // `active` and `split` but not `page`, because its memo works only while its props stay the
  // same.
  return (
    <SnackHost>
      <KeyboardAvoidingView
        role="main"
        behavior="padding"
        style={[styles.page, { paddingTop: useSafeAreaInsets().top }]}
      >
        {(split || !active) && <ListPane page={page} />}
        {active && (
          <View style={styles.fill}>
            {!split && <BackBar onPress={page.back} />}
            <SectionPage key={active.id} section={active} split={split} />
          </View>
        )}
      </KeyboardAvoidingView>
      <SnackbarHost />
    </SnackHost>
  );
}
