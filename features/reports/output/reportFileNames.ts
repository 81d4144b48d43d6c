import type { ReportParams } from '@/core/api/reports';

/**
 * Turns a text into a part of a file name. Hindi vowel signs are kept: Unicode counts them as marks (`\p{M}`), not as
 * letters.
 */
export const fileSlug = (text: string): string =>
  text.replace(/[^\p{L}\p{M}\p{N}]+/gu, '_').replace(/^_|_$/g, '') || 'report';

const monthPart = (date = '') => (date.length < 7 ? '' : `${date.slice(5, 7)}_${date.slice(2, 4)}`);
const dayPart = (date: string) => `${date.slice(8, 10)}_${monthPart(date)}`;

/** File name for reports whose Excel file has a title of its own, e.g. "GSTR9 Report_01_04_25_to_31_03_26". */
export const vyaparFileStem = (title: string, from: string, to: string): string =>
  `${title}_${dayPart(from)}_to_${dayPart(to)}`;

export const gstFileStem = ({ from, to }: ReportParams): string =>
  `GSTR1_Report_${monthPart(from)}_to_${monthPart(to)}`;
