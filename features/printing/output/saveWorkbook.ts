import type { PlatformFiles, SavedFile } from '@/core/device/platform';
import { type SheetRows, XLSX_MIME, xlsxBytes } from '@/printing/sheets/xlsx';
import { datedName } from './datedName';

export interface Workbook {
  readonly sheet: string;
  readonly rows: SheetRows;
  readonly fileName: string;
}

/**
 * Saves a workbook. A browser downloads the file, and a phone offers it in the share sheet. Returns null if nothing was
 * saved.
 */
export const saveWorkbook = (files: PlatformFiles, { sheet, rows, fileName }: Workbook): Promise<SavedFile | null> =>
  files.save(xlsxBytes(sheet, rows), { fileName, mimeType: XLSX_MIME });

/** The file name of a workbook with a date: Stock_17_12_26.xlsx for 2026-12-17. */
export const workbookName = (stem: string, day: string): string => `${datedName(stem, day)}.xlsx`;
