import { readJson } from '@/data/store/jsonText';
import { MAX_PAPER_COLUMNS, MIN_PAPER_COLUMNS } from '@/domain/settings/receiptWidth';
import type { Platform, PrinterTarget, PrinterTransport } from '../device/platform';
import type { PlainMessageId } from '../messages/useT';

export const PRINTER_PREFS_KEY = 'garvel.printer.v1';

const kinds = ['tcp', 'bluetooth', 'usb', 'file'] as const;
const papers = ['mm58', 'mm80', 'mm104'] as const;
const printers = ['regular', 'thermal'] as const;
const afterSaves = ['none', 'preview', 'thermal'] as const;

/** The printers of this device. They are not synced, since each counter has its own. */
export interface PrinterConfig {
  readonly kind: (typeof kinds)[number];
  readonly host: string;
  /** The port number, as the user typed it. */
  readonly port: string;
  /** Id of a paired printer (Bluetooth or USB). */
  readonly deviceId: string;
  readonly paper: (typeof papers)[number];
  /** Characters per line. Null means as many as `paper` allows. */
  readonly customCols: number | null;
  readonly qrSupported: boolean;
  readonly autoCut: boolean;
  readonly kickDrawer: boolean;
  readonly defaultPrinter: (typeof printers)[number];
  /** If null, the user chooses the printer in the system's print dialog. The same holds for `thermalPrinterName`. */
  readonly regularPrinterName: string | null;
  readonly thermalPrinterName: string | null;
  readonly skipPreview: boolean;
  readonly afterSave: (typeof afterSaves)[number];
}

export const paperOptions = papers.map((id) => ({ id, label: `paper_${id}` as const satisfies PlainMessageId }));

/** Reads the stored configuration. Each missing or invalid value is replaced by its default. */
export function parsePrinterConfig(json: string | null): PrinterConfig {
  const stored: Readonly<Record<string, unknown>> = Object(readJson(json));
  const text = (name: string) => (typeof stored[name] === 'string' ? stored[name] : '');
  const flag = (name: string, usual: boolean) => (typeof stored[name] === 'boolean' ? stored[name] : usual);
  const choice = <Choice>(name: string, choices: readonly Choice[]) => choices.find((one) => one === stored[name]);
  const columns = typeof stored.customCols === 'number' ? stored.customCols : 0;
  return {
    kind: choice('kind', kinds) ?? 'tcp',
    host: text('host'),
    port: text('port') || '9100',
    deviceId: text('deviceId'),
    paper: choice('paper', papers) ?? 'mm80',
    customCols: columns >= MIN_PAPER_COLUMNS && columns <= MAX_PAPER_COLUMNS ? Math.trunc(columns) : null,
    qrSupported: flag('qrSupported', true),
    autoCut: flag('autoCut', true),
    kickDrawer: flag('kickDrawer', false),
    defaultPrinter: choice('defaultPrinter', printers) ?? 'regular',
    regularPrinterName: text('regularPrinterName') || null,
    thermalPrinterName: text('thermalPrinterName') || null,
    skipPreview: flag('skipPreview', false),
    afterSave: choice('afterSave', afterSaves) ?? 'preview',
  };
}

export const defaultPrinterConfig = parsePrinterConfig(null);

export const receiptPaperOf = ({ customCols, paper }: PrinterConfig) => customCols ?? paper;

/** Properties of the printer that change the bytes of a receipt. */
export const printerAbilities = (config: PrinterConfig) => ({
  paper: receiptPaperOf(config),
  qrSupported: config.qrSupported,
  cutPaper: config.autoCut,
  kickDrawer: config.kickDrawer,
});

function isHost(host: string): boolean {
  if (/^\d{1,3}(\.\d{1,3}){3}$/.test(host)) return host.split('.').every((group) => Number(group) <= 255);
  return /^[a-z\d][a-z\d-]{0,62}(\.[a-z\d-]{1,63})*$/i.test(host) && !/^[\d.]+$/.test(host);
}

const isPort = (port: string) => /^\d{1,5}$/.test(port) && Number(port) >= 1 && Number(port) <= 65_535;

export function validatePrinter({ kind, host, port }: PrinterConfig): Record<'host' | 'port', PlainMessageId | null> {
  return {
    host: kind !== 'tcp' || isHost(host.trim()) ? null : 'printer_err_host',
    port: kind !== 'tcp' || isPort(port.trim()) ? null : 'printer_err_port',
  };
}

/** Returns the address of the chosen printer, or null if the configuration is incomplete or invalid. */
export function printerTargetFor(config: PrinterConfig): PrinterTarget | null {
  const { kind, host, port, deviceId } = config;
  if (kind === 'file') return { kind };
  if (kind !== 'tcp') return deviceId ? { kind, id: deviceId } : null;
  return Object.values(validatePrinter(config)).some(Boolean) ? null : { kind, host: host.trim(), port: Number(port) };
}

export function receiptTransport(
  platform: Pick<Platform, 'printerTransport'>,
  config: PrinterConfig,
): PrinterTransport | null {
  const target = printerTargetFor(config);
  return (target && platform.printerTransport?.(target)) ?? null;
}
