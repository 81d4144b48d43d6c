import { useState } from 'react';
import { toUserError } from '@/core/api/userError';
import { usePlatform } from '@/core/app/accessors';
import type { SavedFile } from '@/core/device/platform';
import { useT } from '@/core/messages/useT';
import type { LabelSize } from '@/printing/labels/labelSizes';
import { renderLabelsHtml } from '@/printing/labels/labelsHtml';
import {
  type BarcodeBrand,
  barcodeBrandLabel,
  barcodeFileBase,
  barcodePrinterBrands,
  generateBarcodeOutput,
  takesTspl,
} from './barcodeOutput';
import { type BarcodeRow, barcodeLabelSheet, barcodeRowError, totalBarcodeLabels } from './barcodeRows';
import { captionsInEnglish } from './captionsInEnglish';
import { type LabelsRefused, type LabelsResult, labelsRefused, MAX_PAGE_LABELS, sendLabels } from './sendLabels';
import { useLabelPrinter } from './useLabelPrinter';

const brands = barcodePrinterBrands.map((id) => ({ id, label: barcodeBrandLabel(id) }));

const failed = (error: unknown): LabelsRefused => ({
  ...labelsRefused('barcode_printFailed'),
  detail: toUserError(error).detail,
});

/**
 * Prints the list of labels, or saves or shares it as a PDF. The labels are laid out only when one of these is called.
 */
export function useLabelOutput(rows: readonly BarcodeRow[], size: LabelSize) {
  const t = useT();
  const platform = usePlatform();
  const { brand, autoDetect, printer, names, target, change } = useLabelPrinter();
  const [open, setOpen] = useState(false);
  const [printing, setPrinting] = useState(false);
  const total = totalBarcodeLabels(rows);

  function output() {
    const fileBase = barcodeFileBase(new Date());
    const sheet = barcodeLabelSheet(takesTspl(brand, size) ? captionsInEnglish(rows, t) : rows, size);
    return generateBarcodeOutput(sheet, brand, { title: fileBase, fileBase, autoDetect });
  }

  async function print(): Promise<LabelsResult> {
    if (rows.some(barcodeRowError)) return labelsRefused('barcode_errLabels');
    if (total === 0) return labelsRefused('barcode_noLabels');
    if (total > MAX_PAGE_LABELS && !takesTspl(brand, size)) return labelsRefused('barcode_tooMany');
    setPrinting(true);
    try {
      return await sendLabels(platform, output(), target);
    } catch (error) {
      return failed(error);
    } finally {
      setPrinting(false);
    }
  }

  /** Returns null if there are no labels, or if the device cannot write PDFs. */
  async function savePdf(): Promise<SavedFile | LabelsRefused | null> {
    if (rows.some(barcodeRowError)) return labelsRefused('barcode_errLabels');
    if (total === 0 || !platform.print?.pdf) return null;
    if (total > MAX_PAGE_LABELS) return labelsRefused('barcode_tooMany');
    const title = barcodeFileBase(new Date());
    const html = renderLabelsHtml(barcodeLabelSheet(rows, size), { title });
    return platform.print.pdf(html, { title, fileName: `${title}.pdf` });
  }

  async function sharePdf(): Promise<LabelsResult> {
    try {
      const file = await savePdf();
      if (file && 'ok' in file) return file;
      if (!file || !platform.print?.share) return labelsRefused('barcode_cannotPrint');
      await platform.print.share(file, { channel: 'other', title: file.fileName, text: t('barcode_title') });
      return { ok: true };
    } catch (error) {
      return failed(error);
    }
  }

  return {
    open,
    setOpen,
    brands,
    brand,
    setBrand: (id: BarcodeBrand) => change({ brand: id }),
    showAutoDetect: brand === 'tsc',
    autoDetect,
    setAutoDetect: (on: boolean) => change({ autoDetect: on }),
    labelPrinters: names,
    labelPrinter: printer,
    setLabelPrinter: (name: string | null) => change({ printer: name }),
    /** False in a browser, which saves PDFs through its print dialog. */
    writesPdf: Boolean(platform.print?.pdf),
    printing,
    output,
    print,
    savePdf,
    sharePdf,
  };
}
