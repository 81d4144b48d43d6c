/** The size of a label roll that the shop added itself, as stored in the settings. */
export interface CustomLabelSize {
  readonly id: string;
  readonly name: string;
  readonly perRow: number;
  readonly widthMm: number;
  readonly heightMm: number;
  readonly gapMm: number;
}

export const MIN_LABEL_MM = 5;
const MAX_LABEL_MM = 300;
const MAX_GAP_MM = 50;
const MAX_PER_ROW = 5;

const within = (value: unknown, least: number, most: number): value is number =>
  typeof value === 'number' && value >= least && value <= most;

/** Reads one custom size. Returns null if the entry is no printable size. */
export function readCustomSize(entry: unknown): CustomLabelSize | null {
  const { id, name, perRow, widthMm, heightMm, gapMm }: Readonly<Record<string, unknown>> = Object(entry);
  const gap = gapMm ?? 0;
  if (typeof id !== 'string' || typeof name !== 'string') return null;
  if (!within(widthMm, MIN_LABEL_MM, MAX_LABEL_MM) || !within(heightMm, MIN_LABEL_MM, MAX_LABEL_MM)) return null;
  if (!within(perRow, 1, MAX_PER_ROW) || !within(gap, 0, MAX_GAP_MM)) return null;
  return { id, name, perRow: Math.round(perRow), widthMm, heightMm, gapMm: perRow > 1 ? gap : 0 };
}

/**
 * Reads the custom sizes from their setting. The setting is synced and can hold anything, so invalid entries are
 * skipped.
 */
export function parseCustomSizes(json: string): CustomLabelSize[] {
  try {
    const stored: unknown = JSON.parse(json);
    return Array.isArray(stored) ? stored.flatMap((entry) => readCustomSize(entry) ?? []) : [];
  } catch {
    return [];
  }
}
