import { execFileSync } from 'node:child_process';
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
  'screens',
  'ui',
  'app.json',
  'package-lock.json',
];
const changed = (path) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0;
const below = (folder) => readdirSync(folder, { recursive: true }).map((file) => join(folder, file));
const packaged = (name) => fileURLToPath(import.meta.resolve(name));

/** Builds the browser app into dist/, unless it is newer than every source. */
export function buildWeb() {
  const present = sources.filter(changed);
  const newest = Math.max(...present.flatMap((s) => [s, ...(statSync(s).isDirectory() ? below(s) : [])]).map(changed));
  if (changed('dist/offline.js') > newest) return;

  const worker = dirname(packaged('@powersync/web/bundled_worker'));
  cpSync(worker, 'public/@powersync', { recursive: true, filter: (file) => !/(\.map|async.*)$/.test(file) });
  mkdirSync('public/zxing', { recursive: true });
  cpSync(packaged('zxing-wasm/reader/zxing_reader.wasm'), 'public/zxing/zxing_reader.wasm');

  const env = { ...process.env, EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1' };
  execFileSync('expo', ['export', '-p', 'web'], { stdio: ['ignore', 'ignore', 'inherit'], env });

  const files = below('dist').filter((file) => /\.(js|wasm|html|png|ttf)$/.test(file));
  for (const file of files) writeFileSync(`${file}.gz`, gzipSync(readFileSync(file)));
  const paths = ['/', ...files.map((file) => file.slice('dist'.length).replaceAll('\\', '/'))];
  const offline = readFileSync('scripts/offline.js', 'utf8')
    .replace('[]', JSON.stringify(paths))
    .replace('BUILD', `${newest}`);
  writeFileSync('dist/offline.js', offline);
}
