import { usePathname } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { activeDestination, withProductDestinations } from '@/core/navigation/destinationRules';
import { useProduct } from '@/core/products/productProvider';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { EmptyState } from '@/ui/lists/EmptyState';
import { themed, useStyles } from '@/ui/theme/useStyles';

const placeholderStyles = themed(({ colors }) => ({
  page: { flex: 1, justifyContent: 'center', backgroundColor: colors.bg },
}));

/** Stands on every path whose screen is still being built: says where one is, and leads back. */
export function Placeholder() {
  const styles = useStyles(placeholderStyles);
  const t = useT();
  const goBack = useGoBack();
  // While this page slides out, the address is already the next one's.
  const [pathname] = useState(usePathname());
  const { navEntries = [] } = useProduct();
  const area = withProductDestinations(navEntries).find(({ id }) => id === activeDestination(pathname, navEntries));
  return (
    <View role="main" style={styles.page}>
      <EmptyState
        icon={area?.icon ?? 'wrench'}
        title={t(area?.label ?? 'dashboard')}
        body={t('dash_comingSoon')}
        action={{ label: t('back'), icon: 'arrow-left', onPress: goBack }}
      />
    </View>
  );
}
