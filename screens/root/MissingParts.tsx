import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useObservable, usePlatform } from '@/core/app/accessors';
import type { MissingParts as Missing, Observable } from '@/core/device/platform';
import { ErrorBanner } from '@/ui/page/ErrorBanner';
import { useTheme } from '@/ui/theme/ThemeProvider';

const nothingMissing: Observable<Missing> = { get: () => null, subscribe: () => () => {} };

/**
 * Shown while the code of a page is being downloaded: a spinner, or an error if the service can't be reached. The page
 * appears once the download succeeds.
 */
export function MissingParts() {
  const { missingParts = nothingMissing } = usePlatform();
  const { colors, space } = useTheme();
  const { top } = useSafeAreaInsets();
  const missing = useObservable(missingParts);
  if (missing === 'slow') {
    return (
      <View style={[StyleSheet.absoluteFill, { justifyContent: 'center', pointerEvents: 'none' }]}>
        <ActivityIndicator size="large" color={colors.primary} />
      </View>
    );
  }
  return (
    missing && (
      <View style={{ position: 'absolute', top: top + space[3], left: space[3], right: space[3] }}>
        <ErrorBanner error={{ message: 'err_network', detail: null }} />
      </View>
    )
  );
}
