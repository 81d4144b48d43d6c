import { readFileSync } from 'node:fs';
import { createServer as createSecureServer } from 'node:https';
import { networkInterfaces } from 'node:os';
import { type ServerType, serve } from '@hono/node-server';

type Fetch = Parameters<typeof serve>[0]['fetch'];

export interface Address {
  readonly hostname: string;
  readonly port: number;
  /** Name of the environment variable that sets the port. Error messages mention it. */
  readonly setting: string;
  /** Path of a PEM file with a certificate and its key. Without it the service speaks plain HTTP at this address. */
  readonly certificate?: string;
}

/**
 * Resolves once the service listens at the address. If it cannot, the error's message explains why to the person who
 * starts the service.
 */
export async function listenAt(fetch: Fetch, { hostname, port, setting, certificate }: Address): Promise<ServerType> {
  const pem = certificate && readCertificate(certificate);
  const secure = pem && { createServer: createSecureServer, serverOptions: { key: pem, cert: pem } };
  const server = serve({ fetch, port, hostname, ...secure });
  await new Promise<void>((resolve, reject) => {
    server.on('listening', resolve);
    server.on('error', (error: NodeJS.ErrnoException) =>
      reject(new Error(explainFailure(error, { hostname, port, setting }))),
    );
  });
  return server;
}

function readCertificate(file: string): Buffer {
  try {
    return readFileSync(file);
  } catch (error) {
    throw new Error(`The certificate of KELVARA_TLS cannot be read: ${(error as Error).message}`);
  }
}

function explainFailure({ code, message }: NodeJS.ErrnoException, { hostname, port, setting }: Address): string {
  if (code === 'EADDRINUSE') {
    return `Port ${port} is taken, perhaps by another Kelvara. Stop that one, or choose another port with ${setting}=${port + 5}.`;
  }
  if (code === 'EADDRNOTAVAIL' || code === 'ENOTFOUND') {
    return `This PC has no address ${hostname}. KELVARA_HOST=0.0.0.0 stands for all that it has.`;
  }
  return `The service could not start: ${message}`;
}

/** Names and addresses by which a PC reaches only itself. */
const ownAddress = /^(localhost|127(\.\d+){3}|::1)$/;

/**
 * The address under which other devices can probably reach this PC. Returns null if `hostname` stands for this PC alone,
 * e.g. "localhost", or if it stands for all addresses and the PC has no IPv4 address in a network.
 */
export function addressOnNetwork(hostname: string): string | null {
  if (ownAddress.test(hostname)) return null;
  if (hostname !== '0.0.0.0' && hostname !== '::') return hostname;
  const all = Object.values(networkInterfaces()).flatMap((addresses) => addresses ?? []);
  return all.find(({ family, internal }) => family === 'IPv4' && !internal)?.address ?? null;
}
