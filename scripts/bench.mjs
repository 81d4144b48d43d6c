// `npm run bench` runs every benchmark, `npm run bench -- gst` the named ones.
import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';

const names = process.argv.slice(2);
const files = readdirSync('scripts/bench').filter((file) => file.endsWith('.bench.ts'));
// Each benchmark runs in a process of its own. Some benchmarks define a browser's globals, and memory that one
// benchmark does not release could slow down the next.
const failed = files
  .sort()
  .filter((file) => names.length === 0 || names.some((name) => file.startsWith(name)))
  .filter((file) => {
    const args = [...process.execArgv, '--import', './scripts/bench/pages.mjs', `scripts/bench/${file}`];
    return spawnSync(process.execPath, args, { stdio: 'inherit' }).status !== 0;
  });
if (failed.length > 0) console.error(`Failed: ${failed.join(', ')}`);
process.exitCode = failed.length > 0 ? 1 : 0;
