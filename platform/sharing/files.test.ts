/*
 * Checks how the paper size and margins are read from a page's CSS, and how file names are
 * cleaned. Each test runs a table of inputs and compares all results at once.
 */
import { expect, test } from 'vitest';
import { labelPage, pageMargins } from '../printers/labelPage';
import { safeFileName } from './safeFileName';

// Sizes are in points, 72 to an inch, and rounded: 50 mm / 25.4 × 72 = 141.7, which gives 142. The
// result is empty if `size` is not the first declaration, has a space before the unit or names a
// format.
test('the paper is read where the page declares it first', () => {
  const cases = [
    ['<style>@page{size:50mm 25mm}</style>', { width: 142, height: 71 }],
    ['@page { size: 210mm 297mm; margin: 0 }', { width: 595, height: 842 }],
    ['@page{size:50.8mm 25.4mm}', { width: 144, height: 72 }],
    ['@page { margin: 0; size: 50mm 25mm }', {}],
    ['@page{size:50 mm 25mm}', {}],
    ['@page{size:A4}', {}],
  ] as const;
  expect(cases.map(([html]) => labelPage(html))).toEqual(cases.map(([, size]) => size));
});

test('the margins are read from the page, and not from its contents', () => {
  const cases = [
    ['@page{size:A4 portrait;margin:50mm 10mm 12mm 10mm;@top-center{content:""}}', [142, 28, 34, 28]],
    ['@page{size:A4 landscape;margin:10mm;@top-center{content:""}}', [28, 28, 28, 28]],
    ['@page{size:50mm 25mm;margin:0}', [0, 0, 0, 0]],
    ['@page{size:A4}p{margin:3mm}', []],
  ] as const;
  // Without margins the fallback gives an empty list, as for the last page, whose only margin
  // belongs to a paragraph.
  expect(cases.map(([html]) => Object.values(pageMargins(html).margins ?? {}))).toEqual(
    cases.map(([, sides]) => sides),
  );
});

// Slashes become `_` first, then dots at the start are removed, so `../../databases` turns into
// `_.._databases`. If nothing is left, the name is `file`. The long name keeps 80 letters of three
// bytes each plus `.pdf`, which makes 244 bytes and stays below Android's limit of 255.
test('a file name keeps all characters that cannot lead out of its folder', () => {
  const cases = [
    ['Bill 24-25 #7.pdf', 'Bill 24-25 #7.pdf'],
    ['शर्मा स्टोर्स.xlsx', 'शर्मा स्टोर्स.xlsx'],
    ['INV/24-25/007.pdf', 'INV_24-25_007.pdf'],
    ['../../databases/garvel.db', '_.._databases_garvel.db'],
    ['..', 'file'],
    ['', 'file'],
    [`${'स'.repeat(300)}.pdf`, `${'स'.repeat(80)}.pdf`],
  ] as const;
  expect(cases.map(([name]) => safeFileName(name))).toEqual(cases.map(([, safe]) => safe));
});
