import { PixelRatio } from 'react-native';
import { fontSize } from '@/core/theme/tokens';
import { useTheme } from './ThemeProvider';

const LARGE = 1.5;

/** How much larger than usual the user has letters drawn. */
function useTextScale(): number {
  const theme = useTheme();
  return (PixelRatio.getFontScale() * theme.fontSize.body) / fontSize.body;
}

/** Whether letters are so large that what stands side by side has to move apart. */
export const useLargeText = (): boolean => useTextScale() >= LARGE;

/** Icons grow half as fast as letters: beside large ones they can still be made out, and still fit their buttons. */
export const useIconScale = (): number => 1 + Math.max(0, useTextScale() - 1) / 2;
