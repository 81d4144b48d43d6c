import { existsSync, readdirSync } from 'node:fs';
import { join } from 'node:path';

/** Each build of the browser app has a folder of its own in here, named by the time of its newest source. */
export const BUILDS = 'dist';

/** The finished builds, the newest last. */
export function finishedBuilds(): string[] {
  const names = existsSync(BUILDS) ? readdirSync(BUILDS).filter((name) => /^\d+$/.test(name)) : [];
  return names.sort().map((name) => join(BUILDS, name));
}

/** A run of the tests stays with the build that it began with, whatever is built meanwhile. */
export const currentBuild = (): string => process.env.KELVARA_APP ?? finishedBuilds().at(-1) ?? BUILDS;
