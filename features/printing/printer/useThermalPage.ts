/*
 * Renders a sample bill as a thermal HTML page, shows it and prints it through the system's print
 * function. The paper and the printer come from the printer settings passed in, while the layout
 * and text size come from the sample model's settings. The same HTML serves as preview and test
 * page, so both show the same content.
 */
import { useMemo, useState } from 'react';
import { usePlatform } from '@/core/app/accessors';
import { useT } from '@/core/messages/useT';
import { receiptPaperOf } from '@/core/settings/printerConfig';
import { thermalContentMm } from '@/printing/receipts/thermalPaper';
import { renderThermalHtml } from '@/printing/thermal/thermalPage';
import { useSampleModel } from '../model/sampleBill';
import { printPage } from '../output/pageOutput';
import { printsReceiptAsPage } from '../output/receiptOutput';
import type { PrinterSettings } from './usePrinterSettings';
import { useSystemPrinters } from './useSystemPrinters';

/** The preview and test print for a thermal printer that is installed on the system and prints receipts as pages. */
export function useThermalPage({ config, update }: Pick<PrinterSettings, 'config' | 'update'>) {
  const t = useT();
  const platform = usePlatform();
  const { model, settings } = useSampleModel();
  // One state covers the whole test, and `busy` and `result` are both derived from it. A running
  // test therefore has no result, and a new test hides the previous one.
  const [test, setTest] = useState<'running' | 'ok' | 'failed' | null>(null);
  const paper = receiptPaperOf(config);
  const html = useMemo(
    () => renderThermalHtml(model, settings.receipt, { paper, textSize: settings.thermal.textSize }),
    [model, settings, paper],
  );
  const printerName = config.thermalPrinterName;

  return {
    pagePrinting: printsReceiptAsPage(platform, settings),
    html,
    widthMm: thermalContentMm(paper),
    printers: useSystemPrinters(platform),
    printerName,
    // Null clears the choice. The promise rejects if the record cannot be stored, though the name
    // then still holds in memory.
    choosePrinter: (name: string | null) => update({ thermalPrinterName: name }),
    canPrint: Boolean(platform.print),
    async testPrint() {
      // Without a print function the test ends silently and the state stays as it was.
      if (!platform.print) return;
      setTest('running');
      // Prints a single copy, whatever number of copies is set for real receipts.
      const page = { html, title: t('printTestReceipt'), fileName: 'test-receipt.pdf', printerName, copies: 1 };
      setTest((await printPage(platform, page)).ok ? 'ok' : 'failed');
    },
    busy: test === 'running',
    result: test === 'running' ? null : test,
  };
}
