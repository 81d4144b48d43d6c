import { PermissionsAndroid, Platform as System } from 'react-native';
import type { PrinterTarget, PrinterTransport } from '@/core/device/platform';
import { type Bluetooth, type FoundPrinter, listenForPrinters, printOverBluetooth } from '../printers/bluetoothPrinter';
import { printOverLan } from '../printers/lanPrinter';
import { cachedFile, shareSheet } from './files';

const LAN_TIMEOUT_MS = 5000;
const SCAN_MS = 5000;
/**
 * From this Android API level on, the user is asked for the Bluetooth permissions. On earlier versions, scanning needs
 * the permission for the location.
 */
const NEARBY_DEVICES_API = 31;

// The libraries for printers are loaded when they are first needed, not at the start of the app.
let manager: Promise<Bluetooth> | undefined;
async function bluetooth(): Promise<Bluetooth> {
  const { BLUETOOTH_CONNECT, BLUETOOTH_SCAN, ACCESS_FINE_LOCATION } = PermissionsAndroid.PERMISSIONS;
  const needed =
    Number(System.Version) >= NEARBY_DEVICES_API ? [BLUETOOTH_CONNECT, BLUETOOTH_SCAN] : [ACCESS_FINE_LOCATION];
  const answers = System.OS === 'android' ? Object.values(await PermissionsAndroid.requestMultiple(needed)) : [];
  if (answers.some((answer) => answer !== 'granted')) throw new Error('bluetooth permission denied');

  manager ??= import('react-native-ble-plx').then(({ BleManager }) => new BleManager());
  return manager;
}

export const bluetoothTransport = (id: string): PrinterTransport => ({
  name: `Bluetooth ${id}`,
  send: async (bytes) => printOverBluetooth(await bluetooth(), id, bytes),
});

export const scanPrinters = async (scanMs = SCAN_MS): Promise<FoundPrinter[]> =>
  listenForPrinters(await bluetooth(), scanMs);

export const tcpTransport = (host: string, port: number, timeoutMs = LAN_TIMEOUT_MS): PrinterTransport => ({
  name: `LAN ${host}:${port}`,
  async send(bytes) {
    const { default: TcpSocket } = await import('react-native-tcp-socket');
    await printOverLan(() => new TcpSocket.Socket().connect({ host, port }), bytes, timeoutMs);
  },
});

/** Saves the receipt as a file, to test it without a printer. */
const receiptFileTransport: PrinterTransport = {
  name: 'file',
  async send(bytes) {
    const file = cachedFile(`receipt-${Date.now()}.escpos`);
    await file.write(bytes);
    const share = await shareSheet();
    await share?.({ uri: file.uri, mimeType: 'application/octet-stream' }, 'receipt.escpos');
  },
};

export function printerTransport(target: PrinterTarget): PrinterTransport | null {
  switch (target.kind) {
    case 'tcp':
      return tcpTransport(target.host, target.port);
    case 'bluetooth':
      return bluetoothTransport(target.id);
    case 'file':
      return receiptFileTransport;
    default:
      return null;
  }
}
