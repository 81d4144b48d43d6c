import { Text, type TextProps } from './Text';

/** One line that gets smaller where it does not fit: half a number would be read as a whole one. */
export function FitText(props: TextProps) {
  return <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.4} {...props} />;
}
