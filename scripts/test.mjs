// `npm test` runs every check; `npm test -- domain` only the tests whose path holds that word.
import { spawnSync } from 'node:child_process';
import { buildWeb } from './build.mjs';
import { browserFile } from './rig/browserFile.ts';

const only = process.argv.slice(2);
const checks = [
  ['biome', 'check', '.'],
  ['node', 'scripts/layers.mjs'],
  ['node', 'scripts/faces.mjs', '--check'],
  ['tsc', '--noEmit'],
  ['vitest', 'run', ...only],
  // What breaks on the phone alone would else be found by whoever next builds its app.
  ...(only.length === 0 ? [['node', 'scripts/android-bundle.mjs']] : []),
];
if (!browserFile) {
  console.log('No Chromium found: the browser tests are skipped. KELVARA_CHROMIUM can name one.');
  if (process.env.REQUIRE_BROWSER) process.exit(1);
}
process.env.KELVARA_APP = buildWeb();
const failed = checks.filter(([command, ...args]) => {
  return spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32' }).status !== 0;
});
if (failed.length > 0)
  console.error(`Failed: ${failed.map(([command, file]) => (command === 'node' ? file : command)).join(', ')}`);
process.exit(failed.length > 0 ? 1 : 0);
