/*
 * Gives a settings screen the printer record of this device, its validation errors, a receipt
 * preview and a test print. Changes go through the shared device record, and the hook renders
 * again with the merged value. A test print loads the record if needed, validates it, asks the
 * platform for a transport and sends the sample receipt. Each way this can end becomes a
 * `PrinterTestResult`, which the hook both keeps and returns.
 */
import { useMemo, useState } from 'react';
import { usePlatform } from '@/core/app/accessors';
import type { Platform } from '@/core/device/platform';
import { SilentPrinterError } from '@/core/device/silentPrinterError';
import {
  PRINTER_PREFS_KEY,
  type PrinterConfig,
  paperOptions,
  parsePrinterConfig,
  printerAbilities,
  receiptPaperOf,
  receiptTransport,
  validatePrinter,
} from '@/core/settings/printerConfig';
import { EscPosRenderer } from '@/printing/receipts/escPos';
import { PrinterService } from '@/printing/receipts/printerService';
import { failureText } from '../output/printOutcome';
import { deviceRecord, useDeviceRecord } from './deviceRecord';

/**
 * Created once for the module, because the stores are kept inside this function. A second
 * `deviceRecord` for the same key would have its own copy and miss the changes made here.
 */
export const printerRecord = deviceRecord(PRINTER_PREFS_KEY, parsePrinterConfig);

export type PrinterTestResult =
  | { readonly kind: 'ok'; readonly printer: string }
  | { readonly kind: 'failed' | 'silent'; readonly detail: string }
  /** The printer's address or port is not valid. */
  | { readonly kind: 'invalid' }
  /** This device cannot reach a printer of this kind, or none is chosen. */
  | { readonly kind: 'unavailable' };

const noErrors = { host: null, port: null };
/**
 * Serves only to ask whether the platform offers a transport for network printers. The test
 * receipt uses the configured printer.
 */
const anyLanPrinter = { kind: 'tcp', host: '127.0.0.1', port: 9100 } as const;

async function printTestReceipt(platform: Platform, config: PrinterConfig): Promise<PrinterTestResult> {
  // Validation gives one entry per field, null if the field is fine. One message is enough to stop
  // before a transport is requested.
  if (Object.values(validatePrinter(config)).some(Boolean)) return { kind: 'invalid' };
  try {
    const transport = receiptTransport(platform, config);
    if (!transport) return { kind: 'unavailable' };
    const renderer = new EscPosRenderer(printerAbilities(config));
    await new PrinterService({ renderer, transport }).print(PrinterService.sample());
    return { kind: 'ok', printer: transport.name };
  } catch (error) {
    // Covers errors from getting the transport as well as from printing. A `SilentPrinterError` is
    // kept apart so that the screen can tell it from other failures.
    return { kind: error instanceof SilentPrinterError ? 'silent' : 'failed', detail: failureText(error) };
  }
}

export type PrinterSettings = ReturnType<typeof usePrinterSettings>;

/** The printer settings of this device, with a test receipt to preview and to print. */
export function usePrinterSettings() {
  const platform = usePlatform();
  const { loaded, value: config, load, update } = useDeviceRecord(printerRecord);
  const [touched, setTouched] = useState(false);
  const [busy, setBusy] = useState(false);
  const [result, setResult] = useState<PrinterTestResult | null>(null);

  const paper = receiptPaperOf(config);
  const preview = useMemo(() => new EscPosRenderer({ paper }).preview(PrinterService.sample()), [paper]);
  const canPrintHere = useMemo(() => Boolean(platform.printerTransport?.(anyLanPrinter)), [platform]);

  return {
    loaded,
    config,
    /** Throws if the settings cannot be stored. */
    update(changes: Partial<PrinterConfig>): Promise<void> {
      // The last test result belongs to the old settings, so it is cleared even if storing the
      // change fails later.
      setResult(null);
      return update(changes);
    },
    errors: touched ? validatePrinter(config) : noErrors,
    // Errors stay hidden until a field is touched or a test is printed, so an untouched form does
    // not open with complaints.
    touch: () => setTouched(true),
    papers: paperOptions,
    canPrintHere,
    preview,
    busy,
    result,
    async testPrint(): Promise<PrinterTestResult> {
      setTouched(true);
      setBusy(true);
      if (!loaded) await load();
      // Reads the store again because `config` belongs to the render in which this function was
      // made. If the record was loaded just now, `config` would still hold the defaults.
      const testResult = await printTestReceipt(platform, printerRecord(platform.prefs).getState().value);
      setBusy(false);
      setResult(testResult);
      return testResult;
    },
  };
}
