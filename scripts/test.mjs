import { spawnSync } from 'node:child_process';
import { buildWeb } from './build.mjs';

const checks = [
  ['biome', 'check', '.'],
  ['node', 'scripts/layers.mjs'],
  ['tsc', '--noEmit'],
  ['vitest', 'run', ...process.argv.slice(2)],
];
buildWeb();
const failed = checks.filter(([command, ...args]) => spawnSync(command, args, { stdio: 'inherit' }).status !== 0);
process.exit(failed.length ? 1 : 0);
