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

/** Shows the kit to whoever works on it; a released app has no such page. */
const GALLERY = '/gallery';

/** All pages of the app, each shown only to whoever may be there: everybody else is led to where they can go on. */
export function Guarded() {
  const { colors, mode } = useTheme();
  const startAt = useStartAt();
  const pathname = usePathname();
  const session = useSession(({ status }) => status);
  // Until the preferences have told the company last worked in, a member of several would be asked to choose again.
  const status = usePrefs(({ hydrated }) => hydrated) ? session : 'loading';
  const hasCompany = useCurrentMembership() !== null;
  const [leaving, setLeaving] = useState(false);
  const [covered, setCovered] = useState(0);
  useReturnToApp();

  // Before the page is painted: what the guard refuses is never seen.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the router is a new object in each render
  useLayoutEffect(() => {
    const page = pathname === GALLERY ? null : guardRedirect({ status, hasCompany }, pathname);
    setLeaving(page !== null);
    if (page !== null) startAt(page as '/');
  }, [status, hasCompany, pathname]);

  useEffect(() => {
    void setBackgroundColorAsync(colors.bg);
  }, [colors.bg]);

  const waiting = (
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
        <BottomRoomProvider value={covered || null}>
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
      {status === 'signedIn' && <UpdateBanner onCover={setCovered} />}
      <LockedPages />
      {status === 'signedIn' && <DropSheet />}
      {status === 'signedIn' && <LeavingSheet />}
      <MissingParts />
      {(status === 'loading' || leaving) && waiting}
    </>
  );
}
