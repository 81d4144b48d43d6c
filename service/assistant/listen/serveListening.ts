import type { EventEmitter } from 'node:events';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import type { Store } from '../../store/store';
import { type ListenOptions, listenTo } from './listenTo';

/** Twenty times a chunk of sound, and room for a start frame with its history. */
const MAX_FRAME_BYTES = 64 * 1024;

/** Takes spoken questions at "/v1/listen". Gives what ends those under way, which would keep the server from closing. */
export function serveListening(server: EventEmitter, store: Store, options: ListenOptions): () => void {
  const sockets = new WebSocketServer({ noServer: true, path: '/v1/listen', maxPayload: MAX_FRAME_BYTES });
  const stops = new Set<() => void>();

  server.on('upgrade', (request: IncomingMessage, connection: Duplex, head: Buffer) =>
    sockets.handleUpgrade(request, connection, head, (socket) => {
      const stop = listenTo(socket, store, options);
      stops.add(stop);
      socket.on('close', () => stops.delete(stop));
    }),
  );

  return () => {
    sockets.close();
    for (const stop of stops) stop();
    for (const socket of sockets.clients) socket.terminate();
  };
}
