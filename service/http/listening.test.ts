/*
 * Checks which host names are reported as reachable from other devices, and starts a real server
 * with a certificate made on the spot to test HTTPS and the message for a port in use.
 */
import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { request } from 'node:https';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { addressOnNetwork, listenAt } from './listening';

test.each(['localhost', '127.0.0.1', '127.0.1.1', '::1'])('%s is told to no other device', (hostname) => {
  expect([addressOnNetwork(hostname), addressOnNetwork('192.168.1.9')]).toEqual([null, '192.168.1.9']);
});

/**
 * If the program is not installed, `status` is null and the test below is skipped.
 */
const hasOpenssl = spawnSync('openssl', ['version']).status === 0;

test.skipIf(!hasOpenssl)(
  'one file with a certificate and its key is enough for browsers on other devices',
  async () => {
    const folder = mkdtempSync(join(tmpdir(), 'kelvara-tls-'));
    const certificate = join(folder, 'kelvara.pem');
    const options = ['-x509', '-newkey', 'rsa:2048', '-nodes', '-subj', '/CN=Kelvara'];
    // Both options name the same file, so it holds the key and the certificate. `listenAt` passes
    // its content on as both.
    spawnSync('openssl', ['req', ...options, '-keyout', certificate, '-out', certificate]);
    // Port 0 lets the system choose a free port, which is read from the server afterwards.
    const address = { hostname: '127.0.0.1', port: 0, setting: 'KELVARA_TLS_PORT', certificate };
    const server = await listenAt(({ url }) => new Response(new URL(url).protocol), address);
    onTestFinished(() => {
      server.close();
      rmSync(folder, { recursive: true });
    });
    const { port } = server.address() as AddressInfo;
    const answer = await new Promise<string>((resolve, reject) => {
      // The certificate is self-signed, so Node would refuse it without `rejectUnauthorized:
      // false`.
      const asking = request({ port, host: '127.0.0.1', rejectUnauthorized: false, agent: false }, async (response) => {
        resolve(Buffer.concat(await response.toArray()).toString());
      });
      asking.on('error', reject).end();
    });
    expect(answer).toBe('https:');
    // The first server still holds the port, so this attempt fails with `EADDRINUSE`.
    await expect(listenAt(() => new Response(''), { ...address, port })).rejects.toThrow(
      `Port ${port} is taken, perhaps by another Kelvara. Stop that one, or choose another port with KELVARA_TLS_PORT=${port + 5}.`,
    );
  },
);
