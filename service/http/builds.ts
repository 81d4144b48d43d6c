import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { basename, join } from 'node:path';

/**
 * The version in `package.json`. The Android app has this version. For builds of the browser app, `versionOf` adds a
 * time.
 */
export const { version: released }: { readonly version: string } = JSON.parse(
  readFileSync(join(import.meta.dirname, '../../package.json'), 'utf8'),
);

/** Folder of the browser app's builds. Each has its own subfolder, named by the time of its newest source file. */
export const BUILDS = 'dist';

/** Folders of the finished builds, the newest last. */
export function finishedBuilds(): string[] {
  const names = existsSync(BUILDS) ? readdirSync(BUILDS).filter((name) => /^\d+$/.test(name)) : [];
  return names.sort().map((name) => join(BUILDS, name));
}

/**
 * Version of a build, e.g. "1.0.0.20261229.101500". The time makes a second release of the same day a higher version,
 * so that open tabs are told of it.
 */
export function versionOf(build: string): string {
  const newest = Number(basename(build));
  if (!newest) return released;
  const [day = '', time = ''] = new Date(newest)
    .toISOString()
    .replaceAll(/[-:]|\..*/g, '')
    .split('T');
  return `${released}.${day}.${time}`;
}

/**
 * Folder of the build to serve. A test run sets `KELVARA_APP` to keep its build, even when a newer one is finished
 * meanwhile.
 */
export const currentBuild = (): string => process.env.KELVARA_APP ?? finishedBuilds().at(-1) ?? BUILDS;
