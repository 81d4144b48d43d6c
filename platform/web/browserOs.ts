const systems = [
  ['android', /Android/],
  ['ios', /iPhone|iPad|iPod/],
  ['macos', /Mac OS X/],
  ['windows', /Windows/],
] as const;

/** The app's name for the operating system. It decides how keys are labelled, e.g. Ctrl or Cmd. */
export const browserOs = (userAgent: string): string =>
  systems.find(([, sign]) => sign.test(userAgent))?.[0] ?? 'linux';
