import { StyleSheet } from 'react-native';
import { LEAST_SIZE } from './figureRoom';
import { Text, type TextProps } from './Text';

export interface FitTextProps extends TextProps {
  /** A word is read by its shape, also where it is smaller than a figure may be. */
  readonly least?: number;
}

/** One line that gets smaller where it does not fit: half a number would be read as a whole one. */
export function FitText({ least = LEAST_SIZE, ...props }: FitTextProps) {
  const size = StyleSheet.flatten(props.style)?.fontSize;
  const scale = typeof size === 'number' ? Math.min(1, least / size) : 0.6;
  return <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={scale} {...props} />;
}
