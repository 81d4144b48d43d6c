import { isoDate } from '@/core/calendar/calendar';
import type { LabelSheet } from '@/printing/labels/labelSheet';
import type { LabelSize } from '@/printing/labels/labelSizes';
import { renderLabelsHtml } from '@/printing/labels/labelsHtml';
import { renderTspl, tsplBytes } from '@/printing/labels/tspl';
import { datedName } from '../output/datedName';

export const barcodePrinterBrands = ['generic', 'tsc', 'kores'] as const;

export type BarcodeBrand = (typeof barcodePrinterBrands)[number];

export const barcodeBrandLabel = (brand: BarcodeBrand) => `barcode_brand_${brand}` as const;

export type BarcodeOutput = { readonly fileName: string } & (
  | { readonly kind: 'html'; readonly html: string }
  | { readonly kind: 'tspl'; readonly tspl: string; readonly bytes: Uint8Array }
);

export const barcodeFileBase = (date: Date): string => datedName('labels', isoDate(date));

/** Whether the printer takes labels as TSPL commands. All other printers, and A4 sheets, get HTML pages. */
export const takesTspl = (brand: BarcodeBrand, size: LabelSize): boolean => brand === 'tsc' && size.rows === null;

export function generateBarcodeOutput(
  sheet: LabelSheet,
  brand: BarcodeBrand,
  { title, fileBase, autoDetect }: { readonly title: string; readonly fileBase: string; readonly autoDetect?: boolean },
): BarcodeOutput {
  if (!takesTspl(brand, sheet.size)) {
    return { kind: 'html', html: renderLabelsHtml(sheet, { title }), fileName: `${fileBase}.pdf` };
  }
  const tspl = renderTspl(sheet, { autoDetect });
  return { kind: 'tspl', tspl, bytes: tsplBytes(tspl), fileName: `${fileBase}.prn` };
}
