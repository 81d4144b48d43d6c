import { SilentPrinterError } from '@/core/device/silentPrinterError';

/** The functions of a TCP socket that printing needs. The sockets of phones and of Node both have them. */
export interface PrinterSocket {
  on(event: 'connect' | 'close', listener: () => void): unknown;
  on(event: 'error', listener: (error: unknown) => void): unknown;
  write(bytes: Uint8Array, encoding: undefined, written: (error?: Error | null) => void): unknown;
  end(): unknown;
  destroy(): unknown;
}

/** Resolves when all bytes were sent and the connection is closed. */
export function printOverLan(connect: () => PrinterSocket, bytes: Uint8Array, timeoutMs: number): Promise<void> {
  return new Promise((resolve, reject) => {
    let answered = false;
    let written = false;
    let finished = false;
    const socket = connect();
    const timer = setTimeout(() => finish(new Error('printer timeout')), timeoutMs);

    function finish(error?: unknown) {
      if (finished) return;
      finished = true;
      clearTimeout(timer);
      try {
        socket.destroy();
      } catch {
        // The socket is closed already.
      }
      if (error === undefined) return resolve();
      const reason = error instanceof Error ? error : new Error(`${error}`);
      reject(answered ? reason : new SilentPrinterError(reason.message));
    }

    socket.on('connect', () => {
      answered = true;
      try {
        socket.write(bytes, undefined, (error) => {
          if (error) return finish(error);
          written = true;
          socket.end();
        });
      } catch (error) {
        finish(error);
      }
    });
    socket.on('error', finish);
    // If the printer closes the connection too early, it may have printed only a part of the data.
    socket.on('close', () => finish(written ? undefined : new Error('the printer closed the connection too early')));
  });
}
