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
