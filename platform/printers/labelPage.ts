const declared = /@page\s*\{\s*size:\s*(\d+(?:\.\d+)?)mm\s+(\d+(?:\.\d+)?)mm/;
const points = (mm: string | undefined) => Math.round((Number(mm) * 72) / 25.4);

/**
 * The page size that the HTML sets in millimetres, converted to points. Empty if there is none: printing then uses its
 * default size.
 */
export function labelPage(html: string): { width?: number; height?: number } {
  const [size, width, height] = declared.exec(html) ?? [];
  return size ? { width: points(width), height: points(height) } : {};
}

const declaredMargins = /@page\s*\{[^{}]*\bmargin:((?:\s*\d+(?:\.\d+)?(?:mm)?)+)/;

/** The margins that the HTML sets in millimetres for its sheets, converted to points. Empty if it sets none. */
export function pageMargins(html: string): {
  margins?: { top: number; right: number; bottom: number; left: number };
} {
  const lengths = declaredMargins.exec(html)?.[1]?.trim().split(/\s+/) ?? [];
  const [top, right = top, bottom = top, left = right] = lengths.map((length) => points(length.replace('mm', '')));
  if (top === undefined || right === undefined || bottom === undefined || left === undefined) return {};
  return { margins: { top, right, bottom, left } };
}
