import type { AddressInfo } from 'node:net';
import { type AppOptions, createApp } from './app';
import { serveListening } from './assistant/listen/serveListening';
import { type Address, addressOnNetwork, listenAt } from './http/listening';
import { noteSharedAddress } from './http/sharedAddress';
import { dataFile, Store } from './store/store';
import { storeFault } from './store/storeFault';

const {
  KELVARA_HOST: hostname = 'localhost',
  KELVARA_PORT: port = '8090',
  KELVARA_TLS: certificate,
  KELVARA_TLS_PORT: securePort = '8443',
  KELVARA_RECOGNISER: recogniser,
} = process.env;

const plain: Address = { hostname, port: Number(port), setting: 'KELVARA_PORT' };
const secure: Address = { hostname, port: Number(securePort), setting: 'KELVARA_TLS_PORT', certificate };

type StartOptions = Pick<AppOptions, 'devOrigin' | 'inTest'>;

/**
 * Starts the service, which runs until Ctrl-C. It serves the app and its API on this machine, and also to other devices
 * if `KELVARA_HOST` allows it.
 */
export async function startService(options: StartOptions = {}): Promise<void> {
  const stops = await start(options).catch((error) => {
    console.error(storeFault(error, dataFile()) ?? error.message);
    process.exit(1);
  });
  const stop = () => void Promise.all(stops.map((end) => end())).then(() => process.exit(0));
  process.once('SIGINT', stop);
  process.once('SIGTERM', stop);
}

async function start(options: StartOptions) {
  const store = new Store();
  const { fetch } = createApp({ store, ...options });
  // The health check also checks and copies the database file once an hour, so it must be called regularly.
  setInterval(() => void fetch(new Request('http://localhost/v1/healthz')), 60_000);
  const servers = [await listenAt(fetch, plain)];
  if (certificate) servers.push(await listenAt(fetch, secure));

  const networkHost = addressOnNetwork(hostname);
  // The actual port: if `KELVARA_PORT` is 0, the system chooses a free one.
  const [openPort] = servers.map((server) => (server.address() as AddressInfo).port);
  const localHost = hostname === networkHost ? hostname : 'localhost';
  console.log(`Kelvara runs at http://${localHost}:${openPort} (Ctrl-C ends it)`);
  const plainUrl = `http://${networkHost}:${openPort}`;
  const secureUrl = certificate && `https://${networkHost}:${securePort}`;
  noteSharedAddress(store, networkHost && (secureUrl || plainUrl));
  if (networkHost) {
    console.log(`The Android app finds it at ${plainUrl}`);
    // At an http:// address, the browser app asks its user to get an https:// address from the person who runs the
    // service. This line tells that person how to provide one.
    const missing = 'need an https:// address: start with KELVARA_TLS=kelvara.pem, as service/README.md shows';
    console.log(`Browsers on other devices ${secureUrl ? `open ${secureUrl}` : missing}`);
  }

  return servers.map((server) => {
    const stopListening = serveListening(server, store, { recogniser });
    return () =>
      new Promise<void>((resolve) => {
        stopListening();
        server.close(() => resolve());
        // An open sync stream would otherwise hold the process for ever.
        if ('closeAllConnections' in server) server.closeAllConnections();
      });
  });
}
