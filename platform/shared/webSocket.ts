import type { PlatformWebSocket } from '@/core/device/platform';

const ABNORMAL_CLOSURE = 1006;

/** For phones, browsers and Node, which all have the same `WebSocket`. */
export const nativeWebSocket: PlatformWebSocket = (url, { onOpen, onMessage, onClose, onError }) => {
  const socket = new WebSocket(url);
  socket.binaryType = 'arraybuffer';
  socket.onopen = () => onOpen();
  socket.onmessage = ({ data }) => {
    if (typeof data === 'string') onMessage(data);
  };
  socket.onclose = ({ code, reason }) => onClose(code ?? ABNORMAL_CLOSURE, reason ?? '');
  socket.onerror = () => onError();

  return {
    send(data) {
      if (socket.readyState !== WebSocket.OPEN) return;
      // Copies only the bytes of this view, since its buffer may contain more.
      socket.send(typeof data === 'string' ? data : data.slice());
    },
    close: (code = 1000, reason) => socket.close(code, reason),
  };
};
