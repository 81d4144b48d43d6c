/** "system" follows the device; "sunlight" is a light theme with strong contrasts for work outdoors. */
export const themeModes = ['system', 'light', 'dark', 'sunlight'] as const;
export type ThemeMode = (typeof themeModes)[number];

export const accents = ['vaanam', 'vayal', 'kungumam', 'manjal', 'kari'] as const;
export type Accent = (typeof accents)[number];
export const defaultAccent: Accent = 'vaanam';
