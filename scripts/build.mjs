import { spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';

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
  'app.json',
  'package-lock.json',
  'scripts/build.mjs',
  'scripts/offline.js',
  'public/index.html',
  'public/icon.png',
  'public/fonts',
];
const changed = (path) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0;
const below = (folder) => readdirSync(folder, { recursive: true }).map((file) => join(folder, file));
const packaged = (name) => fileURLToPath(import.meta.resolve(name));
const expoEnv = { ...process.env, EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1', CI: '1' };

/** Bundles one platform; ends the whole command with one sentence when the code does not build. */
function bundle(platform, folder) {
  const args = ['export', '-p', platform, '--output-dir', folder];
  const { status, stdout, stderr } = spawnSync('expo', args, {
    encoding: 'utf8',
    env: expoEnv,
    shell: process.platform === 'win32',
  });
  if (status === 0) return;
  console.error(`${stdout}\n${stderr}`.trim());
  console.error(`The ${platform} app could not be built: see the message above.`);
  process.exit(1);
}

/** What the browser fetches beside the app's own code: the database worker and the barcode decoder. */
export function copyWorkers() {
  const worker = dirname(packaged('@powersync/web/bundled_worker'));
  cpSync(worker, 'public/@powersync', { recursive: true, filter: (file) => !/(\.map|async.*)$/.test(file) });
  mkdirSync('public/zxing', { recursive: true });
  cpSync(packaged('zxing-wasm/reader/zxing_reader.wasm'), 'public/zxing/zxing_reader.wasm');
}

/** Builds the browser app into dist/, unless it is newer than every source. */
export function buildWeb() {
  const present = sources.filter(changed);
  const newest = Math.max(...present.flatMap((s) => [s, ...(statSync(s).isDirectory() ? below(s) : [])]).map(changed));
  if (changed('dist/offline.js') > newest) return;

  console.log('Building the app…');
  copyWorkers();
  bundle('web', 'dist');

  const files = below('dist').filter((file) => /\.(js|wasm|html|png|ttf|woff2)$/.test(file));
  const paths = ['/', ...files.map((file) => file.slice('dist'.length).replaceAll('\\', '/'))];
  const texts = ['english', 'hindi'].map((name) => [name, paths.find((path) => path.includes(`/${name}-`))]);
  const page = readFileSync('dist/index.html', 'utf8');
  writeFileSync('dist/index.html', page.replace('texts = {}', `texts = ${JSON.stringify(Object.fromEntries(texts))}`));
  for (const file of files) writeFileSync(`${file}.gz`, gzipSync(readFileSync(file)));
  const offline = readFileSync('scripts/offline.js', 'utf8')
    .replace('[]', JSON.stringify(paths))
    .replace('BUILD', `${newest}`);
  writeFileSync('dist/offline.js', offline);
}

/** Bundles the phone app's code: what only breaks there is found without a phone. */
export function bundleAndroid() {
  console.log('Bundling the Android app…');
  bundle('android', '.expo/android-bundle');
}
