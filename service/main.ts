import type { AddressInfo } from 'node:net';
import { serve } from '@hono/node-server';
import { createApp } from './app';
import { serveListening } from './assistant/listen/serveListening';
import { Store } from './store/store';

const port = Number(process.env.KELVARA_PORT ?? 8090);

/** Serves the app and its API at one address of this machine, until Ctrl-C. */
export async function startService({ devOrigin }: { devOrigin?: string } = {}): Promise<void> {
  const store = new Store();
  const server = serve({ fetch: createApp({ store, devOrigin }).fetch, port, hostname: 'localhost' });
  const stopListening = serveListening(server, store, { recogniser: process.env.KELVARA_RECOGNISER });
  const failed = new Promise<never>((_, reject) => server.on('error', reject));
  const listening = new Promise<void>((resolve) => server.on('listening', resolve));
  try {
    await Promise.race([listening, failed]);
  } catch (error) {
    const taken = (error as NodeJS.ErrnoException).code === 'EADDRINUSE';
    const why = taken
      ? `Port ${port} is taken, perhaps by another Kelvara. Stop that one, or choose another port with KELVARA_PORT=8095.`
      : `The service could not start: ${(error as Error).message}`;
    console.error(why);
    process.exit(1);
  }
  // Port 0 stands for any free one.
  console.log(`Kelvara runs at http://localhost:${(server.address() as AddressInfo).port} (Ctrl-C ends it)`);
  console.log('To let someone join a company: npm run invite -- esha@example.in biller');

  const stop = () => {
    stopListening();
    server.close(() => process.exit(0));
    // An open sync stream would otherwise hold the process for ever.
    if ('closeAllConnections' in server) server.closeAllConnections();
  };
  process.once('SIGINT', stop);
  process.once('SIGTERM', stop);
}
