import { useRef } from 'react';
import { StyleSheet } from 'react-native';
import type { Theme } from '@/core/theme/nativeTheme';
import { useTheme } from './ThemeProvider';

type AnyStyles = Parameters<typeof StyleSheet.create>[0];
type Build<Styles> = (theme: Theme) => Styles;

/**
 * Returns the given function unchanged. It only adds the types, so that styles can be defined outside their component.
 */
export const themed = <Styles extends AnyStyles>(build: Build<Styles>): Build<Styles> => build;

const built = new WeakMap<Theme, WeakMap<Build<unknown>, AnyStyles>>();

/** Builds the styles once for each theme, so that all rows of a list share one set. */
function stylesOf<Styles extends AnyStyles>(theme: Theme, build: Build<Styles>): Styles {
  const sets = built.get(theme) ?? new WeakMap<Build<unknown>, AnyStyles>();
  const styles = (sets.get(build) as Styles | undefined) ?? StyleSheet.create(build(theme));
  built.set(theme, sets.set(build, styles));
  return styles;
}

/**
 * The styles of one component. They are built again only when the theme changes, not when a new `build` function is
 * passed.
 */
export function useStyles<Styles extends AnyStyles>(build: Build<Styles>): Styles {
  const theme = useTheme();
  const cached = useRef<{ theme: Theme; styles: Styles } | null>(null);
  if (cached.current?.theme !== theme) cached.current = { theme, styles: stylesOf(theme, build) };
  return cached.current.styles;
}
