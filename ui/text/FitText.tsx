import { StyleSheet } from 'react-native';
import { LEAST_SIZE } from './figureRoom';
import { Text, type TextProps } from './Text';

export interface FitTextProps extends TextProps {
  /** Smallest font size. Words can be read at smaller sizes than numbers. */
  readonly least?: number;
}

/**
 * One line of text that shrinks to fit, down to the size `least`. Otherwise a long number would be cut off, and could
 * be mistaken for a smaller number.
 */
export function FitText({ least = LEAST_SIZE, ...props }: FitTextProps) {
  const size = StyleSheet.flatten(props.style)?.fontSize;
  const scale = typeof size === 'number' ? Math.min(1, least / size) : 0.6;
  return <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={scale} {...props} />;
}
