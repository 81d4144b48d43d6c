import { PixelRatio } from 'react-native';
import { fontSize } from '@/core/theme/tokens';
import { useTheme } from './ThemeProvider';

const LARGE = 1.5;

/** Whether letters are set so large that what stands side by side has to move apart. */
export function useLargeText(): boolean {
  const theme = useTheme();
  return (PixelRatio.getFontScale() * theme.fontSize.body) / fontSize.body >= LARGE;
}
