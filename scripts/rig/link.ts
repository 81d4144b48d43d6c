import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';

/** A network between a device and a service, which can die in mid-air: what is open then stays open, and silent. */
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
    /** Nothing that is open ever says a word again. */
    freeze() {
      isDown = true;
      for (const socket of sockets) socket.unpipe().pause();
    },
    /** Serves new connections; the old ones stay as they are. */
    restore() {
      isDown = false;
    },
    close() {
      server.close();
      for (const socket of sockets) socket.destroy();
    },
  };
}
