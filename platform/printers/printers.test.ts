/*
 * Checks printing over Bluetooth and over the network, and the search for Bluetooth printers,
 * without any real printer. `fakePrinter` stands in for the Bluetooth side and logs each write as
 * a short text, so a test can compare the pieces, their order and their target. For the network,
 * `printed` runs a real TCP server on the loopback address, and each test passes in how that
 * server behaves. The last test uses a hand-made socket instead, because it must fire the events
 * in an exact order.
 */
import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { expect, test, vi } from 'vitest';
import { SilentPrinterError } from '@/core/device/silentPrinterError';
import {
  type Bluetooth,
  type BluetoothDevice,
  type Characteristic,
  listenForPrinters,
  printOverBluetooth,
} from './bluetoothPrinter';
import { type PrinterSocket, printOverLan } from './lanPrinter';

/**
 * How a characteristic can be written to. `without` stands for one that supports both ways, since
 * `isWritableWithResponse` is true for everything but `none`. A logged `unanswered` therefore
 * shows a preference and not the lack of a choice.
 */
type Ways = 'none' | 'with' | 'without';

/**
 * Simulates a Bluetooth printer. `services` lists the characteristics of each of its services, and `mtu` is that of the
 * connection.
 */
function fakePrinter(services: Ways[][], { mtu = 247 as number | null, breaks = false } = {}) {
  const writes: string[] = [];
  const characteristic = (ways: Ways, name: string): Characteristic => {
    const write = (how: string) => async (piece: string) => {
      if (breaks) throw new Error('out of range');
      // Logs the position of service and characteristic, the way of writing and the decoded
      // length. The `==` mark proves that each piece is encoded by itself: 1 or 10 bytes leave a
      // remainder of 1 when divided by 3 and end in `==`, while 180, 60 and 20 bytes do not.
      writes.push(`${name} ${how} ${atob(piece).length}${piece.endsWith('==') ? ' ==' : ''}`);
    };
    return {
      isWritableWithoutResponse: ways === 'without',
      isWritableWithResponse: ways !== 'none',
      writeWithoutResponse: write('unanswered'),
      writeWithResponse: write('answered'),
    };
  };
  const device: BluetoothDevice = {
    mtu: null,
    // Gives the MTU on a new object and leaves `device.mtu` null, so the printing code must use
    // the device that this call returns. A null `mtu` makes the request fail, and printing must
    // then go on with 20 bytes.
    requestMTU: async () => {
      if (mtu === null) throw new Error('not now');
      return { ...device, mtu };
    },
    discoverAllServicesAndCharacteristics: async () => device,
    services: async () =>
      services.map((all, i) => ({
        characteristics: async () => all.map((ways, j) => characteristic(ways, `${i}.${j}`)),
      })),
  };
  // Fails on purpose. An error while disconnecting must neither fail a finished print nor hide the
  // error that stopped it.
  const cancelDeviceConnection = vi.fn(async () => {
    throw new Error('gone already');
  });
  const bluetooth: Bluetooth = {
    connectToDevice: async () => device,
    cancelDeviceConnection,
    startDeviceScan: async () => {},
    stopDeviceScan: async () => {},
  };
  const print = (bytes: number) => printOverBluetooth(bluetooth, 'AA:BB', new Uint8Array(bytes));
  return { print, writes, cancelDeviceConnection };
}

// With the default MTU of 247, a piece still has at most 180 bytes. An MTU of 63 gives 60, as
// three bytes of each packet are not available for data. In the case with `0.1 answered`, the
// first service wins although the second one could be written to without response.
test.each([
  ['is sent in pieces of 180 bytes', [['without']], 181, {}, ['0.0 unanswered 180', '0.0 unanswered 1 ==']],
  ['ends without an empty piece', [['without']], 360, {}, ['0.0 unanswered 180', '0.0 unanswered 180']],
  ['is not sent if it is empty', [['without']], 0, {}, []],
  [
    'is written without response if the printer supports that',
    [['none'], ['with', 'without']],
    1,
    {},
    ['1.1 unanswered 1 =='],
  ],
  ['goes to the first service that can be written to', [['none', 'with'], ['without']], 1, {}, ['0.1 answered 1 ==']],
  [
    'is sent in smaller pieces if the MTU is small',
    [['without']],
    70,
    { mtu: 63 },
    ['0.0 unanswered 60', '0.0 unanswered 10 =='],
  ],
  [
    'is sent in pieces of 20 bytes if the MTU is unknown',
    [['without']],
    21,
    { mtu: null },
    ['0.0 unanswered 20', '0.0 unanswered 1 =='],
  ],
] as const)('data for a Bluetooth printer %s', async (_, services, bytes, options, expected) => {
  // The table is `as const` and thus readonly, so the inner lists are copied to fit the mutable
  // parameter.
  const { print, writes, cancelDeviceConnection } = fakePrinter(
    services.map((all) => [...all]),
    options,
  );
  await print(bytes);
  expect(writes).toEqual(expected);
  expect(cancelDeviceConnection).toHaveBeenCalledOnce();
});

test('the connection to a Bluetooth printer is also closed after a failure', async () => {
  const unwritable = fakePrinter([['none']]);
  await expect(unwritable.print(1)).rejects.toThrow('no writable characteristic');
  // Here the characteristic is found and the write itself fails, whereas the printer above fails
  // before any write.
  const far = fakePrinter([['without']], { breaks: true });
  await expect(far.print(1)).rejects.toThrow('out of range');
  expect(unwritable.cancelDeviceConnection).toHaveBeenCalledOnce();
  expect(far.cancelDeviceConnection).toHaveBeenCalledOnce();
});

// `b` is heard first without a name and later as `Kitchen`. It keeps its first place in the list
// but takes the later name, and `name` wins over `localName`. `a` only has a `localName`, which is
// used instead.
test('each printer nearby is listed once, with the latest name that it has sent', async () => {
  const heard = [
    { id: 'b', name: null, localName: null },
    { id: 'a', name: null, localName: 'Counter' },
    { id: 'b', name: 'Kitchen', localName: 'K' },
  ];
  const stopDeviceScan = vi.fn(async () => {});
  const bluetooth = {
    stopDeviceScan,
    startDeviceScan: async (_services, _options, listener) => {
      // An error without a device must not end the search, since devices are still reported after
      // it.
      listener(new Error('weak signal'), null);
      for (const device of heard) listener(null, device);
    },
  } as Partial<Bluetooth> as Bluetooth;
  expect(await listenForPrinters(bluetooth, 1)).toEqual([
    { id: 'b', name: 'Kitchen' },
    { id: 'a', name: 'Counter' },
  ]);
  expect(stopDeviceScan).toHaveBeenCalledOnce();
});

/**
 * Prints a long receipt on a simulated network printer, and gives the number of bytes that the printer has received.
 */
async function printed(behaviour: (socket: Socket) => void, timeoutMs = 5000) {
  let receivedBytes = 0;
  // With `allowHalfOpen`, the server does not close its side by itself when the client has
  // finished sending. Each `behaviour` thus decides whether and when the printer closes the
  // connection.
  const server = createServer({ allowHalfOpen: true }, (socket) => {
    // A reset connection can raise an error here too, and without a listener it would crash the
    // test run.
    socket.on('error', () => {});
    // Listening for data also keeps the stream flowing. If nobody read it, `end` would never be
    // emitted.
    socket.on('data', (data) => {
      receivedBytes += data.length;
    });
    behaviour(socket);
  });
  // Port 0 lets the system choose a free port, which is read from the address below.
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  try {
    // `resume` discards whatever the printer sends. A socket that nobody reads would not notice
    // that the other side has ended.
    await printOverLan(() => connect(port, '127.0.0.1').resume(), new Uint8Array(3_000_000), timeoutMs);
    return receivedBytes;
  } finally {
    server.close();
  }
}

test('a print over the network succeeds when the printer has received everything and closed the connection', async () => {
  expect(await printed((socket) => socket.on('end', () => socket.end()))).toBe(3_000_000);
});

test('a print over the network fails if the printer does not finish', async () => {
  await expect(printed(() => {}, 50)).rejects.toEqual(new Error('printer timeout'));
  // Which error comes first depends on timing: the reset can show up while reading, while writing,
  // or only as an early close.
  await expect(printed((socket) => socket.resetAndDestroy())).rejects.toThrow(/ECONNRESET|EPIPE|too early/);
  await expect(printOverLan(() => connect(1, '127.0.0.1'), new Uint8Array(1), 5000)).rejects.toBeInstanceOf(
    SilentPrinterError,
  );
});

test('a print over the network fails if the printer closes the connection too early', async () => {
  // Holds one listener for each event, so the second print below replaces those of the first. The
  // events are fired right after the call, which requires `printOverLan` to register its listeners
  // synchronously.
  const listeners = new Map<string, (error?: unknown) => void>();
  const socket: PrinterSocket = {
    on: (event: string, listener: (error?: unknown) => void) => listeners.set(event, listener),
    write: () => {},
    end: () => {},
    // An error from `destroy` must not replace the actual reason for the failure.
    destroy() {
      throw new Error('closed');
    },
  };
  const half = printOverLan(() => socket, new Uint8Array(9), 5000);
  listeners.get('connect')?.();
  listeners.get('close')?.();
  await expect(half).rejects.toThrow('the printer closed the connection too early');

  const refused = printOverLan(() => socket, new Uint8Array(9), 5000);
  // The reason is a plain string and not an `Error`, but its text must still reach the caller.
  listeners.get('error')?.('no route to host');
  await expect(refused).rejects.toThrow('no route to host');
});
