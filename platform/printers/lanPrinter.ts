/** The part of a TCP socket that phone and Node have in common. */
export interface PrinterSocket {
  on(event: 'connect' | 'close', listener: () => void): unknown;
  on(event: 'error', listener: (error: unknown) => void): unknown;
  write(bytes: Uint8Array, encoding: undefined, written: (error?: Error | null) => void): unknown;
  end(): unknown;
  destroy(): unknown;
}

/** Resolves when the printer has taken every byte and hung up. */
export function printOverLan(connect: () => PrinterSocket, bytes: Uint8Array, timeoutMs: number): Promise<void> {
  return new Promise((resolve, reject) => {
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
        // It is gone already.
      }
      if (error === undefined) resolve();
      else reject(error instanceof Error ? error : new Error(`${error}`));
    }

    socket.on('connect', () => {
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
    // A printer that hangs up in the middle has printed half a bill.
    socket.on('close', () => finish(written ? undefined : new Error('the printer closed the connection too early')));
  });
}
