import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';

/**
 * A network connection between a device and a service that can freeze: open sockets then stay open, but no more data
 * arrives.
 */
export async function openLink(to: number) {
  const sockets = new Set<Socket>();
  let isDown = false;
  const server = createServer((device) => {
    sockets.add(device);
    device.on('error', () => undefined);
    if (isDown) return;
    const service = connect(to, 'localhost');
    sockets.add(service);
    service.on('error', () => device.destroy());
    device.pipe(service).pipe(device);
  });
  server.listen(0, 'localhost');
  await once(server, 'listening');
  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    /** Stops all data on the open connections, for good. */
    freeze() {
      isDown = true;
      for (const socket of sockets) socket.unpipe().pause();
    },
    /** Serves new connections again. Old ones stay frozen. */
    restore() {
      isDown = false;
    },
    close() {
      server.close();
      for (const socket of sockets) socket.destroy();
    },
  };
}
