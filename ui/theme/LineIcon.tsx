import { PixelRatio, View } from 'react-native';
import { lineHeightOf } from '../text/Text';
import { Icon, type IconProps } from './Icon';

/** An icon before a text of several lines, centred on the first line. `beside` is the text's font size. */
export function LineIcon({ beside, ...icon }: IconProps & { readonly beside: number }) {
  const height = lineHeightOf(beside) * PixelRatio.getFontScale();
  return (
    <View style={{ height, justifyContent: 'center' }}>
      <Icon {...icon} />
    </View>
  );
}
