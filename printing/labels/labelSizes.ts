import { paperMm } from '../html/paper';
import type { CustomLabelSize } from './customSizes';
import { roundMm } from './lengths';

/** "label" prints on label rolls, "regular" on A4 sheets. */
export type LabelPrinterKind = 'label' | 'regular';

export interface LabelSize {
  readonly id: string;
  readonly printer: LabelPrinterKind;
  /** The name of a custom size. Null for the built-in sizes. */
  readonly name: string | null;
  readonly perRow: number;
  readonly widthMm: number;
  readonly heightMm: number;
  /** The gap between the labels of a row. */
  readonly gapMm: number;
  readonly rowGapMm: number;
  /** The rows on an A4 sheet. Null for a roll, where each row is a page. */
  readonly rows: number | null;
  readonly custom: boolean;
}

export interface LabelPageSize {
  readonly widthMm: number;
  readonly heightMm: number;
}

export const ROLL_GAP_MM = 2;
export const A4_MM: LabelPageSize = paperMm('A4', 'portrait');

const roll = (perRow: number, widthMm: number, heightMm: number, gapMm = 2): LabelSize => ({
  id: `label_${perRow}x${widthMm}x${heightMm}`,
  printer: 'label',
  name: null,
  perRow,
  widthMm,
  heightMm,
  gapMm: perRow > 1 ? gapMm : 0,
  rowGapMm: ROLL_GAP_MM,
  rows: null,
  custom: false,
});

const sheet = (perRow: number, rows: number, widthMm: number, heightMm: number): LabelSize => ({
  ...roll(perRow, widthMm, heightMm, 2.5),
  id: `a4_${perRow * rows}`,
  printer: 'regular',
  rowGapMm: 0,
  rows,
});

const defaultSizes = { label: roll(2, 50, 25), regular: sheet(5, 13, 38, 21) };

export const defaultLabelSizeId = defaultSizes.label.id;

export const labelPresets: readonly LabelSize[] = [
  defaultSizes.label,
  roll(1, 100, 50),
  roll(1, 50, 25),
  roll(2, 38, 25),
  defaultSizes.regular,
  sheet(4, 12, 48, 24),
  sheet(3, 8, 64, 34),
  sheet(2, 6, 100, 44),
];

export function customLabelSize({ id, name, perRow, widthMm, heightMm, gapMm }: CustomLabelSize): LabelSize {
  return { ...roll(perRow, widthMm, heightMm, gapMm), id, name, custom: true };
}

export const labelSizesFor = (printer: LabelPrinterKind, customSizes: readonly CustomLabelSize[]): LabelSize[] =>
  [...labelPresets, ...customSizes.map(customLabelSize)].filter((size) => size.printer === printer);

/**
 * Gives the size with this id. If the size was deleted, or is for the other kind of printer, it gives the default size.
 */
export function resolveLabelSize(printer: LabelPrinterKind, id: string, customSizes: readonly CustomLabelSize[]) {
  return labelSizesFor(printer, customSizes).find((size) => size.id === id) ?? defaultSizes[printer];
}

export const labelsPerPage = ({ perRow, rows }: LabelSize): number => perRow * (rows ?? 1);

/**
 * Returns the parts of a label size's name. `custom` is the whole name of a size that the company has added, and null
 * for the built-in sizes. Their names consist of the other values, e.g. "24 Labels (64×34mm)".
 */
export const labelSizeName = (size: LabelSize) => ({
  custom: size.custom ? size.name : null,
  count: labelsPerPage(size),
  w: `${size.widthMm}`,
  h: `${size.heightMm}`,
});

/** The size of all labels of one page together, with the gaps between them. */
export function labelGrid({ perRow, rows, widthMm, heightMm, gapMm, rowGapMm }: LabelSize): LabelPageSize {
  const span = (count: number, each: number, gap: number) => roundMm(count * each + (count - 1) * gap);
  return { widthMm: span(perRow, widthMm, gapMm), heightMm: span(rows ?? 1, heightMm, rowGapMm) };
}

export const labelPage = (size: LabelSize): LabelPageSize => (size.rows === null ? labelGrid(size) : A4_MM);
