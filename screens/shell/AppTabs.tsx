import { Tabs } from 'expo-router/js-tabs';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useT } from '@/core/messages/useT';
import { useProduct } from '@/core/products/productProvider';
import type { IconName } from '@/core/theme/icons';
import { moreBadge, phoneTabs } from '@/features/shell/phoneTabs';
import { useShell } from '@/features/shell/useShell';
import { BottomRoomProvider, useBottomRoom } from '@/ui/page/bottomRoom';
import { FitText } from '@/ui/text/FitText';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { inFrontLayout } from './inFrontLayout';

const BAR_HEIGHT = 72;

const tabIcon =
  (name: IconName) =>
  ({ color }: { readonly color: unknown }) => <Icon name={name} size={24} color={String(color)} />;

interface TabLabelProps {
  readonly color: unknown;
  readonly position: 'beside-icon' | 'below-icon';
  readonly children: string;
}

const tabStyles = themed(({ fontWeight, space }) => ({
  label: { fontWeight: fontWeight.semibold },
  beside: { marginLeft: space[2] },
  // Lets a long label use the padding that is meant for the tab's icon. Otherwise `FitText` would make it smaller than
  // the other labels.
  below: { marginHorizontal: -space[1] },
}));

/**
 * Tab labels ignore the system's text size: a fifth of a phone's width has no room for large letters. Only the icons
 * grow.
 */
function TabLabel({ color, position, children }: TabLabelProps) {
  const styles = useStyles(tabStyles);
  return (
    <FitText
      variant="caption"
      allowFontScaling={false}
      least={8}
      style={[styles.label, position === 'beside-icon' ? styles.beside : styles.below, { color: String(color) }]}
    >
      {children}
    </FitText>
  );
}

/** The tab bar of the main pages. */
export function AppTabs() {
  const { colors, borderWidth } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const height = BAR_HEIGHT + bottom;
  // `useBottomRoom` counts from the bottom of the screen, but the pages end above the tab bar.
  const room = Math.max(0, useBottomRoom() - height);
  const t = useT();
  const { nav } = useShell();
  const tabs = phoneTabs(useProduct(), nav);
  const badge = moreBadge(nav);
  return (
    <BottomRoomProvider value={room}>
      <Tabs
        screenLayout={inFrontLayout}
        screenOptions={{
          headerShown: false,
          tabBarActiveTintColor: colors.primary,
          tabBarInactiveTintColor: colors.textSubtle,
          tabBarStyle: {
            height,
            paddingTop: 6,
            paddingBottom: bottom,
            backgroundColor: colors.surface,
            borderTopColor: colors.border,
            borderTopWidth: borderWidth,
          },
          tabBarLabel: (label) => <TabLabel {...label} />,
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
        <Tabs.Screen
          name="more"
          options={{
            title: t('more'),
            tabBarIcon: tabIcon('more'),
            ...(badge > 0 && { tabBarBadge: badge }),
            // Above the three dots of the icon, and clear of the label, which stands beside the icon on wide screens.
            tabBarBadgeStyle: { end: -6, top: -10, backgroundColor: colors.danger, color: colors.onDanger },
          }}
        />
      </Tabs>
    </BottomRoomProvider>
  );
}
