import { Image, View } from 'react-native';
import { type FirmOption, firmInitial } from '@/features/shared/lists/firmFilter';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface FirmAvatarProps {
  readonly firm: (Pick<FirmOption, 'name' | 'logoUri'> & Partial<Pick<FirmOption, 'mark'>>) | null;
  readonly size?: number;
}

const avatarStyles = themed(({ colors, radius }) => ({
  logo: { borderRadius: 6, backgroundColor: colors.surface },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
    backgroundColor: colors.primarySoft,
  },
  initial: { color: colors.onPrimarySoft },
}));

/** A firm's logo or its initials. */
export function FirmAvatar({ firm, size = 28 }: FirmAvatarProps) {
  const styles = useStyles(avatarStyles);
  const box = { width: size, height: size };
  if (firm?.logoUri) {
    return <Image aria-hidden source={{ uri: firm.logoUri }} resizeMode="contain" style={[styles.logo, box]} />;
  }
  return (
    <View aria-hidden style={[styles.badge, box]}>
      <Text variant="label" maxFontSizeMultiplier={1} style={styles.initial}>
        {firm?.mark ?? firmInitial(firm?.name ?? '')}
      </Text>
    </View>
  );
}
