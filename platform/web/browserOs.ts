const systems = [
  ['android', /Android/],
  ['ios', /iPhone|iPad|iPod/],
  ['macos', /Mac OS X/],
  ['windows', /Windows/],
] as const;

/** The operating system as the app names it, which decides what a key is called. */
export const browserOs = (userAgent: string): string =>
  systems.find(([, sign]) => sign.test(userAgent))?.[0] ?? 'linux';
