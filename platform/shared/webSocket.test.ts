/*
 * Checks the WebSocket wrapper against a real server on this machine. `talk` connects, sends a
 * text and some bytes, and lets each test decide how the server answers. It records what arrives
 * on both sides until the socket is closed, so tests compare complete lists.
 */
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { expect, test } from 'vitest';
import { type RawData, WebSocketServer } from 'ws';
import { nativeWebSocket } from './webSocket';

/**
 * Connects to a test server. Gives what the server has received, and the client's events until the socket was closed.
 */
async function talk(answer: (received: RawData[], server: import('ws').WebSocket) => void) {
  const server = new WebSocketServer({ port: 0 });
  await once(server, 'listening');
  const received: RawData[] = [];
  server.on('connection', (socket) => {
    socket.on('message', (data) => {
      received.push(data);
      answer(received, socket);
    });
  });

  const events: unknown[] = [];
  await new Promise<void>((closed) => {
    const socket = nativeWebSocket(`ws://localhost:${(server.address() as AddressInfo).port}`, {
      onOpen() {
        events.push('open');
        socket.send('start');
        // A view of the middle two bytes of a larger buffer. Only 2 and 3 may arrive, not all
        // four.
        socket.send(Uint8Array.of(1, 2, 3, 4).subarray(1, 3));
      },
      onMessage: (text) => events.push(text),
      onError: () => events.push('error'),
      onClose(code, reason) {
        events.push([code, reason]);
        // Sending after the close must do nothing, and the text must not appear in `received`.
        socket.send('nobody hears this');
        closed();
      },
    });
    // The socket is still connecting here. A plain `WebSocket` would throw, while the wrapper
    // drops the data.
    socket.send('too early');
  });
  server.close();
  return { received: received.map((data) => [...(data as Buffer)]), events };
}

test('sends text and exactly the given bytes, receives only text, and reports why the socket was closed', async () => {
  const { received, events } = await talk((messages, socket) => {
    // Waits for both messages, as closing after the first could lose the second.
    if (messages.length < 2) return;
    // Binary data is ignored by the wrapper, so it is missing from the expected events.
    socket.send(Uint8Array.of(9));
    socket.send('{"type":"final"}');
    socket.close(4001, 'enough');
  });
  expect(received).toEqual([[...Buffer.from('start')], [2, 3]]);
  expect(events).toEqual(['open', '{"type":"final"}', [4001, 'enough']]);
});

test('a broken connection is closed with code 1006', async () => {
  // `terminate` cuts the connection without a closing handshake. Only the last event is compared,
  // since an error may be reported before it.
  const { events } = await talk((_, socket) => socket.terminate());
  expect(events.at(-1)).toEqual([1006, '']);
});
