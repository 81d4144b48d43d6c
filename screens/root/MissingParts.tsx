import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useObservable, usePlatform } from '@/core/accessors';
import type { Observable } from '@/core/platform';
import { ErrorBanner } from '@/ui/ErrorBanner';
import { useTheme } from '@/ui/ThemeProvider';

const nothingMissing: Observable<boolean> = { get: () => false, subscribe: () => () => {} };

/** Tells why a page stays empty: its code could not be fetched. The page appears by itself once it can. */
export function MissingParts() {
  const { missingParts = nothingMissing } = usePlatform();
  const { space } = useTheme();
  const { top } = useSafeAreaInsets();
  if (!useObservable(missingParts)) return null;
  return (
    <View style={{ position: 'absolute', top: top + space[3], left: space[3], right: space[3] }}>
      <ErrorBanner error={{ message: 'err_network', detail: null }} />
    </View>
  );
}
