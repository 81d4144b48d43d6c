/*
 * Builds the theme for a mode and an accent, hands it down through a context, and passes the same
 * pair to `dressPage` in an effect.
 */
import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react';
import { nativeTheme, type Theme } from '@/core/theme/nativeTheme';
import { type Accent, defaultAccent, type ResolvedThemeMode } from '@/core/theme/tokens';
import { dressPage } from './dressPage';

/**
 * Components outside a provider get this light theme.
 */
export const ThemeContext = createContext<Theme>(nativeTheme('light', defaultAccent));

export const useTheme = (): Theme => useContext(ThemeContext);

interface ThemeProviderProps {
  readonly mode: ResolvedThemeMode;
  readonly accent: Accent;
  readonly children: ReactNode;
}

export function ThemeProvider({ mode, accent, children }: ThemeProviderProps) {
  // Keeps the same object until mode or accent changes. A new one on each render would redraw
  // every component that reads the context.
  const theme = useMemo(() => nativeTheme(mode, accent), [mode, accent]);
  useEffect(() => dressPage(mode, accent), [mode, accent]);
  return <ThemeContext value={theme}>{children}</ThemeContext>;
}
