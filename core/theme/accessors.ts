/*
 * Gives components the layout class, the theme and the kind of keyboard shortcuts, read from the
 * platform and the user's preferences, and renders them again when the values they use change.
 */
import { useSyncExternalStore } from 'react';
import { useObservable, usePlatform, usePrefs } from '../app/accessors';
import { usesMacKeys } from '../device/macKeys';
import { type LayoutClass, layoutClassFor } from './layoutClass';
import type { Accent, ResolvedThemeMode, ThemeMode } from './tokens';

/** The size class of the window. The component renders again only when the class changes, not with every pixel. */
export function useLayoutClass(): LayoutClass {
  const { viewportWidth } = usePlatform();
  const current = () => layoutClassFor(viewportWidth.get());
  // React compares the returned class, a plain text, with the last one, so widths within one class
  // cause no render.
  return useSyncExternalStore(viewportWidth.subscribe, current, current);
}

interface ResolvedTheme {
  readonly preference: ThemeMode;
  readonly mode: ResolvedThemeMode;
  readonly accent: Accent;
}

/**
 * The override replaces the accent for this caller alone and leaves the preference as it is.
 */
export function useResolvedTheme(accentOverride?: Accent): ResolvedTheme {
  const preference = usePrefs((prefs) => prefs.themeMode);
  const accent = usePrefs((prefs) => prefs.accent);
  const device = useObservable(usePlatform().systemColorScheme);
  return { preference, mode: preference === 'system' ? device : preference, accent: accentOverride ?? accent };
}

export const useMacKeys = (): boolean => usesMacKeys(usePlatform());
