import { useCallback, useMemo, useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { ItemRepository } from '@/data/items/itemRepository';
import { Perm } from '@/domain/company/permissions';
import type { LabelSheet } from '@/printing/labels/labelSheet';
import { labelPage, labelsPerPage } from '@/printing/labels/labelSizes';
import { renderLabelsHtml } from '@/printing/labels/labelsHtml';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { usePickSearch } from '../../shared/lists/usePickSearch';
import { barcodeFormLabel } from './barcodeForm';
import { barcodeItemOf } from './barcodeItem';
import {
  type BarcodeCell,
  type BarcodeRow,
  barcodeLabelSheet,
  deleteBarcodeRow,
  editBarcodeRow,
  totalBarcodeLabels,
} from './barcodeRows';
import { labelPicture } from './labelPictures';
import { useBarcodeForm } from './useBarcodeForm';
import { useBarcodeSettings } from './useBarcodeSettings';
import { useLabelOutput } from './useLabelOutput';

export const barcodeShortcuts = { add: 'record.save', generate: 'print.last' } as const;

const PICKER_ROWS = 50;

/** Maximum number of pages in the preview, in case the user types 99999 labels by mistake. */
const PREVIEW_PAGES = 10;

function useItemPicker(open: boolean) {
  const { companyId } = useCompanyData();
  const showCost = useCan(Perm.costView);
  const { stock: showStock } = useSaleSettings();
  const [search, setSearch] = useState('');
  const { data, isFetching, error, retry } = usePickSearch(
    open ? search : null,
    (typed) => ItemRepository.itemsQuery({ companyId, search: typed, limit: PICKER_ROWS }),
    ItemRepository.mapItems,
  );
  const rows = useMemo(() => data.map((row) => barcodeItemOf(row, showCost)), [data, showCost]);
  return { search, setSearch, rows, showCost, showStock, fetching: isFetching, failed: { error, retry } };
}

export type BarcodeGeneratorModel = ReturnType<typeof useBarcodeGenerator>;

/**
 * The state and actions of the barcode label page. Don't spread the result: its getter `sheet` would lay out all
 * labels.
 */
export function useBarcodeGenerator({ picking = true } = {}) {
  const { settings, context, fieldOptions, batchCfg, read } = useBarcodeSettings();
  const { size, sizeName } = settings;
  const [rows, setRows] = useState<readonly BarcodeRow[]>([]);
  const { assigning, ...design } = useBarcodeForm(context, batchCfg, (row) => setRows((before) => [...before, row]));
  const generate = useLabelOutput(rows, size);
  const picker = useItemPicker(picking);
  const preview = useMemo(() => labelPicture(size, barcodeFormLabel(design.form)), [size, design.form]);

  const sheetOf = useMemo(() => {
    let sheet: LabelSheet | undefined;
    return () => {
      sheet ??= barcodeLabelSheet(rows, size);
      return sheet;
    };
  }, [rows, size]);
  const previewHtml = useCallback(() => {
    const first = barcodeLabelSheet(rows, size, PREVIEW_PAGES * labelsPerPage(size));
    return renderLabelsHtml(first, { title: sizeName, outline: true });
  }, [rows, size, sizeName]);
  const deleteRow = useCallback((key: string) => setRows((before) => deleteBarcodeRow(before, key)), []);

  return {
    ...design,
    read,
    busy: assigning || generate.printing,
    settings,
    batchCfg,
    picker,
    fieldOptions,
    preview,
    rows,
    editCell: (key: string, cell: BarcodeCell, text: string) =>
      setRows((before) => editBarcodeRow(before, key, cell, text)),
    deleteRow,
    totalLabels: totalBarcodeLabels(rows),
    canPreview: rows.length > 0,
    previewHtml,
    page: labelPage(size),
    get sheet() {
      return sheetOf();
    },
    generate,
    dirty: rows.length > 0,
    discardMessage: 'barcode_discard' as const,
    shortcuts: barcodeShortcuts,
  };
}
