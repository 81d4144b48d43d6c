// `npm test` runs every check; `npm test -- domain` only the tests whose path holds that word.
import { spawnSync } from 'node:child_process';
import { buildWeb } from './build.mjs';

const checks = [
  ['biome', 'check', '.'],
  ['node', 'scripts/layers.mjs'],
  ['node', 'scripts/faces.mjs', '--check'],
  ['tsc', '--noEmit'],
  ['vitest', 'run', ...process.argv.slice(2)],
];
buildWeb();
const failed = checks.filter(([command, ...args]) => {
  return spawnSync(command, args, { stdio: 'inherit', shell: process.platform === 'win32' }).status !== 0;
});
if (failed.length > 0)
  console.error(`Failed: ${failed.map(([command, file]) => (command === 'node' ? file : command)).join(', ')}`);
process.exit(failed.length > 0 ? 1 : 0);
