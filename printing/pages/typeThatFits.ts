import { paperMm } from '../html/paper';
import { type PageOptions, textPx } from '../model/pageOptions';

interface TableLook {
  /** The size of the table's type, as a share of the page's. */
  readonly type: number;
  /** The padding of a cell at its left and at its right. */
  readonly paddingPx: number;
}

export const itemTableLook: TableLook = { type: 1, paddingPx: 4 };
export const taxTableLook: TableLook = { type: 0.85, paddingPx: 3 };

/** The least width of a column whose texts may break anywhere, in type of the usual size. */
export const TEXT_COLUMN_PX = 91;

const PX_PER_MM = 96 / 25.4;
const SIDE_MARGINS_MM = 20;

/**
 * How much wider than its paper a table may be. Browsers and phones print a wide page smaller, but only down to two
 * thirds (1.5), and cut off what is still too wide. The difference is a reserve, since some fonts are wider than others.
 */
const MOST_TOO_WIDE = 1.42;

/** Android enlarges smaller type to this size. */
const LEAST_TYPE_PX = 8;

/**
 * The CSS that sets a table in smaller type if it would be cut off at the right edge of the paper. Empty for a table
 * that fits. `columns` has the width of each column's texts, as shares of the type's size. If the type would have to be
 * smaller than Android prints it, the padding at the sides of the cells is halved as well.
 */
export function typeThatFits(columns: readonly number[], page: PageOptions, look: TableLook): string {
  const typePx = textPx[page.textSize] * look.type;
  const borderPx = 1;
  const paperPx = (paperMm(page.paper, page.orientation).widthMm - SIDE_MARGINS_MM) * PX_PER_MM;
  const fittingPx = (paddingPx: number) => {
    const tablePx = columns.reduce((sum, width) => sum + width * typePx + 2 * paddingPx + borderPx, 0);
    return (typePx * paperPx * MOST_TOO_WIDE) / tablePx;
  };
  const fits = fittingPx(look.paddingPx);
  if (fits >= typePx) return '';
  if (fits >= LEAST_TYPE_PX) return `font-size:${fits.toFixed(1)}px`;
  const paddingPx = look.paddingPx / 2;
  return `font-size:${fittingPx(paddingPx).toFixed(1)}px;--side:${(paddingPx / typePx).toFixed(3)}em`;
}
