import { MAX_PAPER_COLUMNS, MIN_PAPER_COLUMNS } from '@/domain/settings/receiptWidth';
import { clamp } from '../model/clamp';

/** The width of the roll, or the number of characters to a line. */
export type ThermalPaper = 'mm58' | 'mm80' | 'mm104' | number;

const MM_PER_COLUMN = 1.5;

const rolls: Readonly<Record<string, number>> = { mm58: 32, mm80: 48, mm104: 64 };

export const paperColumns = (paper: ThermalPaper): number =>
  typeof paper === 'number' ? clamp(Math.trunc(paper), MIN_PAPER_COLUMNS, MAX_PAPER_COLUMNS) : (rolls[paper] ?? 48);

/** The width that can be printed on, in millimetres. It is less than the roll's. */
export const thermalContentMm = (paper: ThermalPaper): number => Math.round(paperColumns(paper) * MM_PER_COLUMN);
