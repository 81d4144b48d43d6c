import { PixelRatio, View } from 'react-native';
import { lineHeightOf } from '../text/Text';
import { Icon, type IconProps } from './Icon';

/** An icon before a text of several lines: it stands at the middle of the first. `beside` is the size of the letters. */
export function LineIcon({ beside, ...icon }: IconProps & { readonly beside: number }) {
  const height = lineHeightOf(beside) * PixelRatio.getFontScale();
  return (
    <View style={{ height, justifyContent: 'center' }}>
      <Icon {...icon} />
    </View>
  );
}
