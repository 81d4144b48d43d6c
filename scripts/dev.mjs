// `npm run dev`: the service, and beside it the app with hot reload.
import { spawn } from 'node:child_process';
import { copyWorkers } from './build.mjs';

const port = 8091;
copyWorkers('public');
const { startService } = await import('../service/main.ts');
await startService({ devOrigin: `http://localhost:${port}` });

const service = `http://localhost:${process.env.KELVARA_PORT ?? 8090}`;
const env = { ...process.env, EXPO_PUBLIC_API_URL: service, EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1' };
const expo = spawn('expo', ['start', '--web', '--port', `${port}`], { stdio: 'inherit', env });
expo.on('exit', (code) => process.exit(code ?? 0));
// Whoever ends this process means both.
process.on('exit', () => expo.kill());
