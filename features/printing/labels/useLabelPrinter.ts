import { useEffect, useMemo, useRef, useState } from 'react';
import { usePlatform } from '@/core/app/accessors';
import type { KeyValueStore } from '@/core/device/platform';
import { readJson } from '@/data/store/jsonText';
import { type BarcodeBrand, barcodePrinterBrands } from './barcodeOutput';

const LABEL_PRINTER_KEY = 'garvel.labelPrinter.v1';

interface LabelPrinter {
  readonly brand: BarcodeBrand;
  /** One of the system's printers, which takes the commands directly. */
  readonly printer: string | null;
  readonly autoDetect: boolean;
}

/** Each member that is missing or wrong takes its default, and leaves the others alone. */
function parseLabelPrinter(json: string | null): LabelPrinter {
  const { brand, printer, autoDetect }: Readonly<Record<string, unknown>> = Object(readJson(json));
  return {
    brand: barcodePrinterBrands.find((known) => known === brand) ?? 'generic',
    printer: (typeof printer === 'string' && printer) || null,
    autoDetect: autoDetect === true,
  };
}

const readLabelPrinter = (prefs: KeyValueStore) =>
  prefs.get(LABEL_PRINTER_KEY).then(parseLabelPrinter, () => parseLabelPrinter(null));

/** This device's label printer, for all of its companies. A record that cannot be written holds for this visit. */
export function useLabelPrinter() {
  const platform = usePlatform();
  const { prefs, print } = platform;
  const [choice, setChoice] = useState(() => parseLabelPrinter(null));
  const [names, setNames] = useState<readonly string[] | null>(null);
  // Changes wait for the stored record: one made on top of the defaults would overwrite it.
  const latest = useRef(Promise.resolve(choice));
  const reachesSystem = useMemo(
    () => Boolean(platform.printerTransport?.({ kind: 'system', name: 'probe' })),
    [platform],
  );

  useEffect(() => {
    latest.current = readLabelPrinter(prefs);
    void latest.current.then(setChoice);
  }, [prefs]);

  useEffect(() => {
    if (!reachesSystem) return;
    print?.printers?.().then(
      (printers) => setNames(printers.map(({ name }) => name)),
      () => setNames([]),
    );
  }, [reachesSystem, print]);

  function change(changes: Partial<LabelPrinter>) {
    setChoice((before) => ({ ...before, ...changes }));
    latest.current = latest.current.then((before) => {
      const changed = { ...before, ...changes };
      setChoice(changed);
      prefs.set(LABEL_PRINTER_KEY, JSON.stringify(changed)).catch(() => {});
      return changed;
    });
  }

  const direct = reachesSystem && choice.brand === 'tsc';
  return {
    ...choice,
    change,
    names: direct ? names : null,
    target: direct && choice.printer ? ({ kind: 'system', name: choice.printer } as const) : null,
  };
}
