import { type Palette, palette } from './palette';
import { type Accent, fontSize, fontWeight, type ResolvedThemeMode, radius, space, target } from './tokens';

/** Colours, sizes and spacing for all controls. */
export interface Theme {
  readonly mode: ResolvedThemeMode;
  readonly accent: Accent;
  readonly colors: Palette;
  readonly space: typeof space;
  readonly radius: typeof radius;
  readonly fontSize: Readonly<Record<keyof typeof fontSize, number>>;
  readonly fontWeight: typeof fontWeight;
  readonly target: typeof target;
  /** Thicker in the "sunlight" theme, because thin lines are hard to see in bright light. */
  readonly borderWidth: number;
}

export const borderWidthOf = (mode: ResolvedThemeMode) => (mode === 'sunlight' ? 2 : 1);

export function nativeTheme(mode: ResolvedThemeMode, accent: Accent): Theme {
  return {
    mode,
    accent,
    colors: palette(mode, accent),
    space,
    radius,
    fontSize,
    fontWeight,
    target,
    borderWidth: borderWidthOf(mode),
  };
}
