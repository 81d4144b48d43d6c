import { Stack, usePathname } from 'expo-router';
import { setBackgroundColorAsync } from 'expo-system-ui';
import { useEffect, useLayoutEffect, useState } from 'react';
import { ActivityIndicator, StatusBar, StyleSheet, View } from 'react-native';
import { useCurrentMembership, usePrefs, useSession } from '@/core/app/accessors';
import { guardRedirect } from '@/core/navigation/guard';
import { BottomRoomProvider } from '@/ui/page/bottomRoom';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { pageLayout } from '../shell/pageLayout';
import { UpdateBanner } from '../shell/UpdateBanner';
import { DropSheet } from './DropSheet';
import { LeavingSheet } from './LeavingSheet';
import { LockedPages } from './LockedPages';
import { MissingParts } from './MissingParts';
import { useReturnToApp } from './useReturnToApp';
import { useStartAt } from './useStartAt';

/** The developers' gallery of UI components. It needs no sign-in, and a released app does not have it. */
const GALLERY = '/gallery';

/** All pages of the app. Redirects users from pages that they may not open, e.g. to the sign-in page. */
export function Guarded() {
  const { colors, mode } = useTheme();
  const startAt = useStartAt();
  const pathname = usePathname();
  const session = useSession(({ status }) => status);
  // The preferences contain the company that was open last. Until they are loaded, a user with several companies would
  // be asked to choose one.
  const status = usePrefs(({ hydrated }) => hydrated) ? session : 'loading';
  const hasCompany = useCurrentMembership() !== null;
  const [redirecting, setRedirecting] = useState(false);
  const [noticeHeight, setNoticeHeight] = useState(0);
  useReturnToApp();

  // A layout effect, because it runs before the page is drawn. Otherwise the user could see a page that they may not
  // open.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the router is a new object in each render
  useLayoutEffect(() => {
    const page = pathname === GALLERY ? null : guardRedirect({ status, hasCompany }, pathname);
    setRedirecting(page !== null);
    if (page !== null) startAt(page as '/');
  }, [status, hasCompany, pathname]);

  useEffect(() => {
    void setBackgroundColorAsync(colors.bg);
  }, [colors.bg]);

  const spinner = (
    <View
      style={[StyleSheet.absoluteFill, { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.bg }]}
    >
      <ActivityIndicator size="large" color={colors.primary} />
    </View>
  );
  return (
    <>
      <StatusBar barStyle={mode === 'dark' ? 'light-content' : 'dark-content'} />
      {status !== 'loading' && (
        <BottomRoomProvider value={noticeHeight || null}>
          <Stack
            screenLayout={pageLayout}
            screenOptions={{
              headerShown: false,
              animation: 'slide_from_right',
              contentStyle: { backgroundColor: colors.bg },
            }}
          />
        </BottomRoomProvider>
      )}
      {status === 'signedIn' && <UpdateBanner onCover={setNoticeHeight} />}
      <LockedPages />
      {status === 'signedIn' && <DropSheet />}
      {status === 'signedIn' && <LeavingSheet />}
      <MissingParts />
      {(status === 'loading' || redirecting) && spinner}
    </>
  );
}
