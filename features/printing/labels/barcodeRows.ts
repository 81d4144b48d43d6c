import type { PlainMessageId } from '@/core/messages/useT';
import { isCode128Text } from '@/printing/labels/code128';
import { buildLabelSheet, type LabelSheet } from '@/printing/labels/labelSheet';
import type { LabelSize } from '@/printing/labels/labelSizes';
import type { LabelContent } from '@/printing/labels/layoutLabel';
import { type BarcodeForm, barcodeFormLabel } from './barcodeForm';

/** An item in the list of labels to print. */
export interface BarcodeRow extends LabelContent {
  readonly key: string;
  readonly itemId: string;
  readonly itemName: string;
  /** The number of labels to print, as typed. */
  readonly labels: string;
}

export interface BarcodeFormError {
  readonly field: 'item' | 'code' | 'labels';
  readonly message: PlainMessageId;
}

/** The cells for the header and the lines, in the order of the form's slots. */
export const barcodeSlotCells = ['header', 'line1', 'line2', 'line3', 'line4'] as const;

export type BarcodeCell = 'itemName' | 'labels' | (typeof barcodeSlotCells)[number];

export const barcodeLabelCount = (text: string): number | null => (/^\d{1,5}$/.test(text.trim()) ? Number(text) : null);

export function addBarcodeRow(form: BarcodeForm, key: string): { row: BarcodeRow } | { errors: BarcodeFormError[] } {
  const { item, labels } = form;
  const label = barcodeFormLabel(form);
  const errors: BarcodeFormError[] = [];
  if (!item) errors.push({ field: 'item', message: 'barcode_errItem' });
  if (!label.code) errors.push({ field: 'code', message: 'barcode_errCode' });
  else if (!isCode128Text(label.code)) errors.push({ field: 'code', message: 'barcode_errCodeChars' });
  if (barcodeLabelCount(labels) === null) errors.push({ field: 'labels', message: 'barcode_errLabels' });
  if (!item || errors.length > 0) return { errors };
  return { row: { key, itemId: item.id, itemName: item.name, labels: labels.trim(), ...label } };
}

function edited(row: BarcodeRow, cell: BarcodeCell, value: string): BarcodeRow {
  if (cell === 'itemName' || cell === 'labels' || cell === 'header') return { ...row, [cell]: value };
  return { ...row, lines: row.lines.map((line, at) => (cell === `line${at + 1}` ? value : line)) };
}

/** Why the number of labels in a row is refused, or null. A blank one counts as 0. */
export const barcodeRowError = ({ labels }: Pick<BarcodeRow, 'labels'>) =>
  labels.trim() !== '' && barcodeLabelCount(labels) === null ? ('barcode_errLabels' as const) : null;

/** Changes a cell without checking it. An invalid number of labels is refused when the labels are printed. */
export const editBarcodeRow = (rows: readonly BarcodeRow[], key: string, cell: BarcodeCell, value: string) =>
  rows.map((row) => (row.key === key ? edited(row, cell, value) : row));

export const deleteBarcodeRow = (rows: readonly BarcodeRow[], key: string) => rows.filter((row) => row.key !== key);

const countOf = ({ labels }: BarcodeRow) => barcodeLabelCount(labels) ?? 0;

export const totalBarcodeLabels = (rows: readonly BarcodeRow[]): number =>
  rows.reduce((total, row) => total + countOf(row), 0);

/** The pages with the labels of all rows. `most` limits the number of labels, e.g. for a preview. */
export function barcodeLabelSheet(rows: readonly BarcodeRow[], size: LabelSize, most = Infinity): LabelSheet {
  let remaining = most;
  const items = rows.map((row) => {
    const count = Math.min(countOf(row), remaining);
    remaining -= count;
    return { content: { header: row.header, code: row.code, lines: row.lines }, count };
  });
  return buildLabelSheet(size, items);
}
