import { Image, type StyleProp, View, type ViewStyle } from 'react-native';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface PictureFrameProps {
  readonly uri: string | null;
  readonly label: string;
  /** Must contain the frame's size. */
  readonly style: StyleProp<ViewStyle>;
}

// Paper is white in every theme.
const PAPER = '#ffffff';
const ON_PAPER = '#8a8f98';

const frameStyles = themed(({ borderWidth, colors, radius }) => ({
  frame: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth,
    borderColor: colors.border,
    borderRadius: radius.md,
    backgroundColor: PAPER,
  },
  picture: { width: '90%', height: '84%' },
}));

/** A logo or signature on a white ground, like on paper. Without a picture, it shows a placeholder. */
export function PictureFrame({ uri, label, style }: PictureFrameProps) {
  const styles = useStyles(frameStyles);
  return (
    <View style={[styles.frame, style]}>
      {uri ? (
        <Image source={{ uri }} accessibilityLabel={label} resizeMode="contain" style={styles.picture} />
      ) : (
        <Icon name="image" size={32} color={ON_PAPER} />
      )}
    </View>
  );
}
