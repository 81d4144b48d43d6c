export const themeModes = ['system', 'light', 'dark', 'sunlight'] as const;

/** The theme that the user has chosen. "system" follows the device. */
export type ThemeMode = (typeof themeModes)[number];

/** The theme that is shown. */
export type ResolvedThemeMode = Exclude<ThemeMode, 'system'>;

export const accents = ['vaanam', 'vayal', 'kungumam', 'manjal', 'kari'] as const;

export type Accent = (typeof accents)[number];

export const defaultAccent: Accent = 'vaanam';

/** Spacing. Each key is a number of steps, and a step is 4 units. */
export const space = { 0: 0, 1: 4, 2: 8, 3: 12, 4: 16, 5: 20, 6: 24, 8: 32, 10: 40, 12: 48, 16: 64 } as const;

export const radius = { sm: 8, md: 12, lg: 16, xl: 20, full: 9999 } as const;

export const fontSize = {
  caption: 13,
  sm: 14,
  body: 16,
  lg: 18,
  xl: 20,
  '2xl': 24,
  '3xl': 30,
  display: 40,
} as const;

export const fontWeight = { regular: '400', medium: '500', semibold: '600', bold: '700' } as const;

export const fontFamily = { sans: 'Inter', indic: ['Noto Sans Devanagari', 'Noto Sans Tamil'] } as const;

/** Heights of buttons and rows, large enough for the thumb of somebody who stands behind a counter. */
export const target = { min: 48, primary: 56 } as const;

export const breakpoints = { medium: 600, expanded: 1024 } as const;

/** Durations of animations in milliseconds. */
export const duration = { fast: 120, normal: 200, slow: 320 } as const;
