import { Tabs } from 'expo-router/js-tabs';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { IconName } from '@/core/icons';
import { useT } from '@/core/messages/useT';
import { useProduct } from '@/core/products/productProvider';
import { phoneTabs } from '@/features/shell/phoneTabs';
import { useShell } from '@/features/shell/useShell';
import { Icon } from '@/ui/Icon';
import { useTheme } from '@/ui/ThemeProvider';
import { typeface } from '@/ui/typeface';

const BAR_HEIGHT = 72;

const tabIcon =
  (name: IconName) =>
  ({ color }: { readonly color: unknown }) => <Icon name={name} size={24} color={String(color)} />;

/** The bar at the bottom of the main screens. */
export function AppTabs() {
  const { colors, borderWidth, fontSize, fontWeight } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const t = useT();
  const tabs = phoneTabs(useProduct(), useShell().nav);
  return (
    <Tabs
      screenOptions={{
        headerShown: false,
        tabBarActiveTintColor: colors.primary,
        tabBarInactiveTintColor: colors.textSubtle,
        tabBarStyle: {
          height: BAR_HEIGHT + bottom,
          paddingTop: 6,
          paddingBottom: bottom,
          backgroundColor: colors.surface,
          borderTopColor: colors.border,
          borderTopWidth: borderWidth,
        },
        tabBarLabelStyle: { ...typeface, fontSize: fontSize.caption, fontWeight: fontWeight.semibold },
        sceneStyle: { backgroundColor: colors.bg },
      }}
    >
      {tabs.map(({ name, label, icon, shown }) => (
        <Tabs.Screen
          key={name}
          name={name}
          options={{ title: t(label), tabBarIcon: tabIcon(icon), ...(!shown && { href: null }) }}
        />
      ))}
      <Tabs.Screen name="more" options={{ title: t('more'), tabBarIcon: tabIcon('more') }} />
    </Tabs>
  );
}
