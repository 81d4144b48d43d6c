import { type Href, useNavigation, useRouter } from 'expo-router';
import { useEffect } from 'react';
import { BackHandler, Platform } from 'react-native';
import { useInFront } from '@/core/navigation/inFront';
import { paths } from '@/core/navigation/paths';
import { type SettingsScreenModel, useSettingsScreen } from '@/core/settings/useSettingsScreen';
import { useLayoutClass } from '@/core/theme/accessors';
import { useRouteParams } from '../shared/editing/useRoute';

/** The settings page. Its URL says which section is open. */
export function useSettingsPage(): SettingsScreenModel {
  const router = useRouter();
  const navigation = useNavigation();
  const { section = null } = useRouteParams();
  const narrow = useLayoutClass() === 'compact';

  function isOnTopOfList() {
    const [below, top] = navigation.getState()?.routes.slice(-2) ?? [];
    return below !== undefined && below.name === top?.name && !Object(below.params).section;
  }

  // In a narrow window, a section opens as a page on top of the list. Going back then shows the list in its former
  // state.
  function onSectionChange(id: string | null) {
    if (narrow && id !== null) router.push(paths.settingsSection(id) as Href);
    else if (narrow && isOnTopOfList()) router.back();
    else router.setParams({ section: id ?? undefined });
  }

  const page = useSettingsScreen({ section, onSectionChange });
  const backShowsList = useInFront() && narrow && page.showPage;
  const { back } = page;
  useEffect(() => {
    if (!backShowsList || Platform.OS === 'web') return;
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      back();
      return true;
    });
    return () => subscription.remove();
  }, [backShowsList, back]);
  return page;
}
