import { PixelRatio } from 'react-native';
import { fontSize } from '@/core/theme/tokens';
import { useTheme } from './ThemeProvider';

const LARGE = 1.5;

/** The user's text size, relative to the normal size. */
function useTextScale(): number {
  const theme = useTheme();
  return (PixelRatio.getFontScale() * theme.fontSize.body) / fontSize.body;
}

/** True if text is so large that elements must stack instead of standing side by side. */
export const useLargeText = (): boolean => useTextScale() >= LARGE;

/** Icons grow half as fast as text, so that they still fit their buttons. */
export const useIconScale = (): number => 1 + Math.max(0, useTextScale() - 1) / 2;
