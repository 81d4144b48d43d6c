import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';

/** Of the phone's app, which a store brings. */
export const { version: released }: { readonly version: string } = JSON.parse(
  readFileSync(join(import.meta.dirname, '../../package.json'), 'utf8'),
);

/** Each build of the browser app has a folder of its own in here, named by the time of its newest source. */
export const BUILDS = 'dist';

/** The finished builds, the newest last. */
export function finishedBuilds(): string[] {
  const names = existsSync(BUILDS) ? readdirSync(BUILDS).filter((name) => /^\d+$/.test(name)) : [];
  return names.sort().map((name) => join(BUILDS, name));
}

/** The version that a build bears. It counts up, also where two releases lie on one day: an older tab is told of a newer one. */
export function versionOf(build: string): string {
  const newest = Number(basename(build));
  if (!newest) return released;
  const [day = '', time = ''] = new Date(newest)
    .toISOString()
    .replaceAll(/[-:]|\..*/g, '')
    .split('T');
  return `${released}.${day}.${time}`;
}

/** A run of the tests stays with the build that it began with, whatever is built meanwhile. */
export const currentBuild = (): string => process.env.KELVARA_APP ?? finishedBuilds().at(-1) ?? BUILDS;
