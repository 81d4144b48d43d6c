// `npm run dev` starts the service, and beside it the app with hot reload. The service restarts when its code changes.
import { spawn } from 'node:child_process';
import { watch } from 'node:fs';
import { copyWorkers } from './build.mjs';

const port = 8091;
const devOrigin = `http://localhost:${port}`;
copyWorkers('public');

let service;
let edits = 0;
function serve() {
  const editsAtStart = edits;
  const start = `import { startService } from './service/main.ts'; await startService({ devOrigin: '${devOrigin}' });`;
  const args = ['--import', './scripts/resolve.mjs', '--eval', start];
  service = spawn(process.execPath, args, { stdio: 'inherit' });
  service.on('exit', (code) => {
    service = undefined;
    if (edits > editsAtStart) serve();
    // A service that ends before the first edit probably cannot start, e.g. because its port is taken.
    else if (edits === 0) process.exit(code ?? 1);
    else console.log('The service has stopped. It starts again when its code changes.');
  });
}

let restartTimer;
function restart() {
  edits += 1;
  if (service) service.kill();
  else serve();
}
for (const folder of ['service', 'domain', 'data', 'printing']) {
  watch(folder, { recursive: true }, (_, file) => {
    if (!file?.endsWith('.ts') || file.endsWith('.test.ts')) return;
    // An editor writes a file in several steps, and switching branches writes hundreds of files. After a short wait,
    // one restart is enough for all.
    clearTimeout(restartTimer);
    restartTimer = setTimeout(restart, 200);
  });
}
serve();

const api = `http://localhost:${process.env.KELVARA_PORT ?? 8090}`;
const env = { ...process.env, EXPO_PUBLIC_API_URL: api, EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1' };
const expo = spawn('expo', ['start', '--web', '--port', `${port}`], { stdio: 'inherit', env });
expo.on('exit', (code) => process.exit(code ?? 0));
// Ending this process also ends the app's server and the service.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit(0));
process.on('exit', () => {
  expo.kill();
  service?.kill();
});
