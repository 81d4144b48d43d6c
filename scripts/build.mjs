import { spawnSync } from 'node:child_process';
import { cpSync, existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { stripTypeScriptTypes } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';
import { BUILDS, finishedBuilds, versionOf } from '../service/http/builds.ts';
import { joinFirstPage } from './firstPage.mjs';

const sources = [
  'app',
  'core',
  'data',
  'domain',
  'features',
  'platform',
  'printing',
  'screens',
  'ui',
  'app.config.ts',
  'package-lock.json',
  'scripts/build.mjs',
  'scripts/firstPage.mjs',
  'scripts/offline.js',
  'scripts/syncWorker.js',
  'public/index.html',
  'public/icon.png',
  'public/fonts',
  'service/http/builds.ts',
];
const changedAt = (path) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0;
const filesBelow = (folder) => readdirSync(folder, { recursive: true }).map((file) => join(folder, file));
const packagePath = (name) => fileURLToPath(import.meta.resolve(name));
const expoEnv = { ...process.env, EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1', CI: '1' };

/** A folder for this run alone, which is deleted when the process ends. */
function draftFolder() {
  const folder = join(BUILDS, `web-of-${process.pid}`);
  process.on('exit', () => rmSync(folder, { recursive: true, force: true }));
  return folder;
}

/** Bundles the code. If that fails, it prints the errors and ends the process. */
function bundle(folder) {
  const args = ['export', '-p', 'web', '--output-dir', folder];
  const { status, stdout, stderr } = spawnSync('expo', args, {
    encoding: 'utf8',
    env: expoEnv,
    shell: process.platform === 'win32',
  });
  if (status === 0) return;
  console.error(`${stdout}\n${stderr}`.trim());
  console.error('The app could not be built: see the message above.');
  process.exit(1);
}

/** Converts a TypeScript file to JavaScript, for a worker that loads it directly and not through the bundler. */
function scriptOf(file) {
  // Mutes Node's warning that this function is experimental.
  const { emitWarning } = process;
  process.emitWarning = () => {};
  const script = stripTypeScriptTypes(readFileSync(file, 'utf8'));
  process.emitWarning = emitWarning;
  return script;
}

/**
 * Copies the files that the browser loads separately from the app's code: the workers of database and sync, and the
 * barcode decoder.
 */
export function copyWorkers(into) {
  const worker = dirname(packagePath('@powersync/web/bundled_worker'));
  cpSync(worker, join(into, '@powersync'), { recursive: true, filter: (file) => !/(\.map|async.*)$/.test(file) });
  writeFileSync(join(into, '@powersync/patience.js'), scriptOf('platform/shared/patience.ts'));
  cpSync('scripts/syncWorker.js', join(into, '@powersync/sync.js'));
  cpSync(packagePath('zxing-wasm/reader/zxing_reader.wasm'), join(into, 'zxing/zxing_reader.wasm'));
}

/** How long a replaced build is kept, since a test run may still use it. */
const KEPT_MS = 30 * 60_000;

function dropOldBuilds() {
  const builds = finishedBuilds();
  const replaced = builds.filter(
    (_, index) => index + 1 < builds.length && changedAt(builds[index + 1]) < Date.now() - KEPT_MS,
  );
  for (const build of replaced) rmSync(build, { recursive: true, force: true });
}

/**
 * Completes the bundler's output. For example, joins the scripts of the first page, compresses the files, and lists
 * them in the service worker.
 */
function finish(folder, version) {
  copyWorkers(folder);
  joinFirstPage(folder);
  const files = filesBelow(folder).filter((file) => /\.(js|wasm|html|png|ttf|woff2)$/.test(file));
  const paths = files.map((file) => file.slice(folder.length).replaceAll('\\', '/'));
  const hindi = paths.find((path) => path.includes('/hindi-'));
  const page = join(folder, 'index.html');
  const html = readFileSync(page, 'utf8').replace("hindi = ''", `hindi = '${hindi}'`);
  writeFileSync(page, html.replace('data-version="dev"', `data-version="${versionOf(version)}"`));
  for (const file of files) writeFileSync(`${file}.gz`, gzipSync(readFileSync(file)));
  const offline = readFileSync('scripts/offline.js', 'utf8')
    .replace('[]', JSON.stringify(paths))
    .replace('BUILD', version);
  writeFileSync(join(folder, 'offline.js'), offline);
}

/** Returns the folder of the browser app. Builds the app first, unless there is a build of the current sources. */
export function buildWeb() {
  const existing = sources.filter(changedAt);
  const files = existing.flatMap((s) => [s, ...(statSync(s).isDirectory() ? filesBelow(s) : [])]);
  const version = `${Math.floor(Math.max(...files.filter((file) => !file.includes('.test.')).map(changedAt)))}`;
  const folder = join(BUILDS, version);
  if (existsSync(folder)) return folder;

  console.log('Building the app…');
  // Builds in a draft folder and renames it at the end, so that nobody uses an unfinished build.
  const draft = draftFolder();
  bundle(draft);
  finish(draft, version);
  try {
    renameSync(draft, folder);
  } catch (error) {
    // Another run may have finished the same build meanwhile.
    if (!existsSync(folder)) throw error;
  }
  dropOldBuilds();
  return folder;
}
