const CONNECT_MS = 8000;
/** The most bytes that are sent over Bluetooth in one write. */
const PIECE_BYTES = 180;
/** Size of the header that each write has. It counts towards the MTU. */
const HEAD_BYTES = 3;
/** The MTU of a connection until a larger one is agreed on. */
const LEAST_MTU = 23;

export interface Characteristic {
  readonly isWritableWithoutResponse: boolean;
  readonly isWritableWithResponse: boolean;
  writeWithoutResponse(base64: string): Promise<unknown>;
  writeWithResponse(base64: string): Promise<unknown>;
}

export interface BluetoothDevice {
  /** The most bytes that the connection accepts at once, including the header. */
  readonly mtu: number | null;
  requestMTU(mtu: number): Promise<BluetoothDevice>;
  discoverAllServicesAndCharacteristics(): Promise<unknown>;
  services(): Promise<readonly { characteristics(): Promise<readonly Characteristic[]> }[]>;
}

interface Advertisement {
  readonly id: string;
  readonly name: string | null;
  readonly localName: string | null;
}

/** The Bluetooth functions of the phone that printing needs. */
export interface Bluetooth {
  connectToDevice(id: string, options: { timeout: number }): Promise<BluetoothDevice>;
  cancelDeviceConnection(id: string): Promise<unknown>;
  startDeviceScan(
    services: null,
    options: { allowDuplicates: boolean },
    listener: (error: unknown, device: Advertisement | null) => void,
  ): Promise<void>;
  stopDeviceScan(): Promise<void>;
}

const base64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes));

async function writable(device: BluetoothDevice): Promise<Characteristic> {
  await device.discoverAllServicesAndCharacteristics();
  for (const service of await device.services()) {
    const characteristics = await service.characteristics();
    const found =
      characteristics.find(({ isWritableWithoutResponse }) => isWritableWithoutResponse) ??
      characteristics.find(({ isWritableWithResponse }) => isWritableWithResponse);
    if (found) return found;
  }
  throw new Error('no writable characteristic');
}

/**
 * Asks for a larger MTU, and gives the number of bytes per write. Without a larger MTU, the bytes of a write after the
 * first 20 can get lost without an error.
 */
async function pieceSize(device: BluetoothDevice): Promise<number> {
  const { mtu } = await device.requestMTU(PIECE_BYTES + HEAD_BYTES).catch(() => device);
  return Math.min(PIECE_BYTES, (mtu ?? LEAST_MTU) - HEAD_BYTES);
}

export async function printOverBluetooth(bluetooth: Bluetooth, id: string, bytes: Uint8Array): Promise<void> {
  const device = await bluetooth.connectToDevice(id, { timeout: CONNECT_MS });
  try {
    const size = await pieceSize(device);
    const printer = await writable(device);
    for (let from = 0; from < bytes.length; from += size) {
      const piece = base64(bytes.subarray(from, from + size));
      await (printer.isWritableWithoutResponse
        ? printer.writeWithoutResponse(piece)
        : printer.writeWithResponse(piece));
    }
  } finally {
    await bluetooth.cancelDeviceConnection(id).catch(() => undefined);
  }
}

export interface FoundPrinter {
  readonly id: string;
  readonly name: string;
}

/** The Bluetooth devices nearby, in the order in which they were found. */
export async function listenForPrinters(bluetooth: Bluetooth, scanMs: number): Promise<FoundPrinter[]> {
  const names = new Map<string, string>();
  await bluetooth.startDeviceScan(null, { allowDuplicates: false }, (_error, device) => {
    if (device?.id) names.set(device.id, device.name || device.localName || device.id);
  });
  await new Promise((resolve) => setTimeout(resolve, scanMs));
  await bluetooth.stopDeviceScan();
  return Array.from(names, ([id, name]) => ({ id, name }));
}
