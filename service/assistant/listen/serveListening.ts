import type { EventEmitter } from 'node:events';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import type { Store } from '../../store/store';
import { type ListenOptions, listenTo } from './listenTo';

/** Twenty times the size of a chunk of sound, and enough for a start frame with its history. */
const MAX_FRAME_BYTES = 64 * 1024;

/**
 * Accepts spoken questions on WebSockets at "/v1/listen". Returns a function that ends all connections, which would
 * otherwise keep the server from closing.
 */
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
