const systems = [
  ['android', /Android/],
  ['ios', /iPhone|iPad|iPod/],
  ['macos', /Mac OS X/],
  ['windows', /Windows/],
] as const;

/**
 * Returns the user's operating system, e.g. "macos". It decides, for example, whether a key is labelled Ctrl or Cmd.
 */
export const browserOs = (userAgent: string): string =>
  systems.find(([, sign]) => sign.test(userAgent))?.[0] ?? 'linux';
