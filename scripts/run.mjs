// Every `npm run …` of this project starts here, on any Node from 20 on. It installs missing packages, and runs the
// task with the Node 22 that the project brings along.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, readdirSync, statSync } from 'node:fs';
import { delimiter, resolve } from 'node:path';

const [task = 'start', ...rest] = process.argv.slice(2);
const windows = process.platform === 'win32';
const changedAt = (file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0;

if (changedAt('node_modules/.package-lock.json') < changedAt('package-lock.json')) {
  console.log('Installing packages (about a minute)…');
  const { status } = spawnSync('npm', ['ci', '--loglevel=error'], { stdio: 'inherit', shell: windows });
  if (status !== 0) {
    console.error('The packages could not be installed. Check the network connection and run the command again.');
    process.exit(1);
  }
}

const nodePackage = readdirSync('node_modules').find((name) => /^node-(bin-)?(linux|darwin|win)-/.test(name));
const bundledNode = nodePackage && resolve('node_modules', nodePackage, 'bin', windows ? 'node.exe' : 'node');
const node = bundledNode && existsSync(bundledNode) ? bundledNode : process.execPath;
const path = [resolve(node, '..'), resolve('node_modules/.bin'), process.env.PATH].join(delimiter);
const child = spawn(node, ['--import', './scripts/resolve.mjs', `scripts/${task}.mjs`, ...rest], {
  stdio: 'inherit',
  env: { ...process.env, PATH: path },
});
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => child.kill(signal));
// Ending npm ends only the shell between npm and this process. Without this check, the service would keep running and
// hold its port.
const { ppid, env } = process;
if (env.npm_lifecycle_event) setInterval(() => process.ppid !== ppid && child.kill(), 500).unref();
child.on('exit', (code, signal) => process.exit(code ?? (signal ? 1 : 0)));
