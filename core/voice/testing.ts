import type { PlatformAudio, PlatformWebSocket, SocketHandlers } from '../device/platform';
import { changing } from '../testing';

/** A microphone and a socket that the test controls. `log` shows what the app did with them. */
export function fakeListening() {
  const log: string[] = [];
  const level = changing(0);
  const device = {
    url: '',
    startFrame: '',
    socket: null as SocketHandlers | null,
    /** Makes the microphone ready, or makes it fail. Null until the app has asked for the microphone. */
    ready: null as ((works?: boolean) => void) | null,
    hear: (_chunk: number) => {},
  };

  const audio: PlatformAudio = {
    level,
    stream: ({ onChunk }) =>
      new Promise((resolve, reject) => {
        let running = true;
        const end = (how: string) => {
          if (running) log.push(how);
          running = false;
        };
        device.hear = (chunk) => onChunk(Uint8Array.of(chunk));
        device.ready = (works = true) =>
          works
            ? resolve({ stop: () => end('mic stopped'), cancel: () => end('mic cancelled') })
            : reject(new Error('busy'));
      }),
  };

  const webSocket: PlatformWebSocket = (url, socket) => {
    Object.assign(device, { url, socket });
    return {
      send(data) {
        if (typeof data !== 'string') return void log.push(`chunk ${data[0]}`);
        if (data.includes('token')) device.startFrame = data;
        log.push(data.includes('token') ? 'start' : data);
      },
      close: (code, reason) => void log.push(`closed ${code} ${reason}`),
    };
  };

  const say = (frame: object) => device.socket?.onMessage(JSON.stringify(frame));
  return { audio, webSocket, level, device, log, say };
}
