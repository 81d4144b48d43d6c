// `npm test` runs every check and every test. `npm test -- domain/gst` checks the types, and runs the tests whose path
// contains that word.
// `--e2e` adds the browser tests.
import { spawn } from 'node:child_process';
import { globSync } from 'node:fs';
import { buildWeb } from './build.mjs';
import { browserFile } from './rig/browserFile.ts';

const cliArgs = process.argv.slice(2);
const isFullRun = cliArgs.length === 0;
const inBrowser = isFullRun || cliArgs.some((word) => /^(--)?e2e/.test(word));
const words = cliArgs.filter((word) => word !== '--e2e');

const failed = [];

/**
 * Starts a check, and returns a function that waits for its end. With `aside`, the output of the check is only shown
 * once it has ended.
 */
function start([command, ...args], { aside = false } = {}) {
  const output = aside ? 'pipe' : 'inherit';
  const child = spawn(command, args, { stdio: ['inherit', output, output], shell: process.platform === 'win32' });
  const chunks = [];
  for (const stream of [child.stdout, child.stderr]) stream?.on('data', (text) => chunks.push(text));
  const ended = new Promise((resolve) => child.on('error', resolve).on('close', resolve));
  return async () => {
    if ((await ended) !== 0) failed.push(command === 'node' ? args[0] : command);
    process.stdout.write(Buffer.concat(chunks));
  };
}
const run = (check) => start(check)();

const waitForFaces = start(['node', 'scripts/faces.mjs', ...(process.env.CI ? ['--check'] : [])], { aside: true });
if (inBrowser) {
  // This check may write an `index.ts`, so it must end before the build starts.
  await waitForFaces();
  if (!browserFile) {
    console.log('No Chromium found: the browser tests are skipped. KELVARA_CHROMIUM can name one.');
    if (process.env.REQUIRE_BROWSER) process.exit(1);
  }
  process.env.KELVARA_APP = buildWeb();
}
if (isFullRun) {
  await run(['biome', 'check', '.']);
  await run(['node', 'scripts/layers.mjs']);
  await run(['tsc', '--noEmit']);
  await run(['vitest', 'run']);
} else {
  const incremental = ['--incremental', '--tsBuildInfoFile', 'node_modules/.cache/types.tsbuildinfo'];
  const waitForTypes = start(['tsc', '--noEmit', ...incremental], { aside: true });
  await run(['vitest', 'run', ...words, ...(inBrowser ? [] : ['--project', '!browser'])]);
  if (!inBrowser) await waitForFaces();
  await waitForTypes();
  const skipped = inBrowser
    ? []
    : globSync('e2e/**/*.test.ts').filter((file) => words.some((word) => file.includes(word)));
  if (skipped.length > 0)
    console.log(`Left out, since they need a browser: ${skipped.join(' ')}. --e2e runs them too.`);
}
if (failed.length > 0) console.error(`Failed: ${failed.join(', ')}`);
process.exit(failed.length > 0 ? 1 : 0);
