import { useMemo } from 'react';
import { usePlatform } from '@/core/app/accessors';
import { readJson } from '@/data/store/jsonText';
import { deviceRecord, useDeviceRecord } from '../printer/deviceRecord';
import { useSystemPrinters } from '../printer/useSystemPrinters';
import { type BarcodeBrand, barcodePrinterBrands } from './barcodeOutput';

interface LabelPrinter {
  readonly brand: BarcodeBrand;
  /** The name of the system printer that gets the TSPL commands. Null if none is chosen. */
  readonly printer: string | null;
  readonly autoDetect: boolean;
}

/**
 * Reads the stored printer settings. A missing or invalid value is replaced by its default, and the other values are
 * kept.
 */
function parseLabelPrinter(json: string | null): LabelPrinter {
  const { brand, printer, autoDetect }: Readonly<Record<string, unknown>> = Object(readJson(json));
  return {
    brand: barcodePrinterBrands.find((known) => known === brand) ?? 'generic',
    printer: (typeof printer === 'string' && printer) || null,
    autoDetect: autoDetect === true,
  };
}

const labelPrinterRecord = deviceRecord('garvel.labelPrinter.v1', parseLabelPrinter);

/** The label printer of this device. A change that cannot be stored is only kept in memory. */
export function useLabelPrinter() {
  const platform = usePlatform();
  const { value: choice, update } = useDeviceRecord(labelPrinterRecord);
  const printers = useSystemPrinters(platform);
  const reachesSystem = useMemo(
    () => Boolean(platform.printerTransport?.({ kind: 'system', name: 'probe' })),
    [platform],
  );
  const direct = reachesSystem && choice.brand === 'tsc';
  return {
    ...choice,
    change: (changes: Partial<LabelPrinter>) => void update(changes).catch(() => {}),
    names: direct && printers ? printers.map(({ name }) => name) : null,
    target: direct && choice.printer ? ({ kind: 'system', name: choice.printer } as const) : null,
  };
}
