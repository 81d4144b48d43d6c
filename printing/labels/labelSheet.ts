import { type LabelPageSize, type LabelSize, labelGrid, labelPage, labelsPerPage } from './labelSizes';
import type { LabelContent } from './layoutLabel';
import { roundMm } from './lengths';

/** A label and its position, in millimetres from the page's top left corner. */
export interface PlacedLabel {
  readonly x: number;
  readonly y: number;
  readonly content: LabelContent;
}

export interface LabelSheet {
  readonly size: LabelSize;
  readonly page: LabelPageSize;
  readonly pages: readonly (readonly PlacedLabel[])[];
  readonly total: number;
}

/** The positions of the labels on one page, row by row, centred on the paper. */
function placesOn(page: LabelPageSize, size: LabelSize) {
  const grid = labelGrid(size);
  const [left, top] = [roundMm((page.widthMm - grid.widthMm) / 2), roundMm((page.heightMm - grid.heightMm) / 2)];
  return Array.from({ length: labelsPerPage(size) }, (_, place) => ({
    x: roundMm(left + (place % size.perRow) * (size.widthMm + size.gapMm)),
    y: roundMm(top + Math.floor(place / size.perRow) * (size.heightMm + size.rowGapMm)),
  }));
}

export function buildLabelSheet(
  size: LabelSize,
  items: readonly { readonly content: LabelContent; readonly count: number }[],
): LabelSheet {
  const page = labelPage(size);
  const places = placesOn(page, size);
  const pages: PlacedLabel[][] = [];
  let total = 0;
  for (const { content, count } of items) {
    for (let copy = 1; copy <= count; copy++, total++) {
      const place = total % places.length;
      if (place === 0) pages.push([]);
      const { x = 0, y = 0 } = places[place] ?? {};
      pages.at(-1)?.push({ x, y, content });
    }
  }
  return { size, page, pages, total };
}

/** Caches the result of `make` for equal labels, because a sheet can hold thousands of copies of a few labels. */
export function oncePerLabel<Made>(make: (content: LabelContent) => Made): (content: LabelContent) => Made {
  const cache = new Map<string, Made>();
  return (content) => {
    const key = JSON.stringify([content.header, content.code, content.lines]);
    const result = cache.get(key) ?? make(content);
    cache.set(key, result);
    return result;
  };
}
