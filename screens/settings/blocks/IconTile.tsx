/*
 * Draws an icon centred on a soft, rounded square in the theme's primary tone.
 */
import { View } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

const tileStyles = themed(({ colors, radius }) => ({
  tile: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
    backgroundColor: colors.primarySoft,
  },
}));

/**
 * One number sets both sides, and the icon takes half of it: the default of 40 gives a 20 icon.
 * The size is applied inline because it differs per use, unlike the themed styles.
 */
export function IconTile({ icon, size = 40 }: { readonly icon: IconName; readonly size?: number }) {
  const { colors } = useTheme();
  return (
    <View style={[useStyles(tileStyles).tile, { width: size, height: size }]}>
      <Icon name={icon} size={size / 2} color={colors.onPrimarySoft} />
    </View>
  );
}
