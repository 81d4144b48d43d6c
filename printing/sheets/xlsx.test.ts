/*
 * Checks the XLSX writer from outside: the bytes it makes are opened with ExcelJS, and the cells,
 * sheet names and column widths are compared with the input. The last test reads the archive's own
 * headers instead, because a lenient reader might not notice a wrong checksum.
 */
import { crc32 } from 'node:zlib';
import ExcelJS from 'exceljs';
import { expect, test } from 'vitest';
import { type SheetRows, xlsxBytes } from './xlsx';

async function readBack(name: string, rows: SheetRows) {
  // `slice()` copies the bytes into a buffer of exactly their length, as a view's own buffer may
  // be larger.
  const book = await new ExcelJS.Workbook().xlsx.load(xlsxBytes(name, rows).slice().buffer);
  const cells: Record<string, unknown> = {};
  // Blank cells are skipped, so they must be absent from the expected cells.
  book.worksheets[0]?.eachRow((row) =>
    row.eachCell(({ address, value }) => Object.assign(cells, { [address]: value })),
  );
  return { names: book.worksheets.map((sheet) => sheet.name), cells };
}

test('a spreadsheet reader finds numbers as numbers, and every text as it was written', async () => {
  // Index 26 is the first column with two letters, AA.
  const wide = [...new Array<null>(26).fill(null), 'far'];
  const rows = [[2.5, 'x & y', 'चावल', '=1+1'], [], ['', '3', -0, ' <"a"> '], wide];
  expect(await readBack('Stock: A/B', rows)).toEqual({
    names: ['Stock  A B'],
    cells: { A1: 2.5, B1: 'x & y', C1: 'चावल', D1: '=1+1', B3: '3', C3: 0, D3: ' <"a"> ', AA4: 'far' },
  });
});

test('each column is as wide as its content, up to a limit, and a title widens no column', async () => {
  const rows = [
    ['A title that is longer than any of the cells below it'],
    ['Period', 'from the first of April to the last day of March'],
    ['Date', 'Amount', 'Note', '#'],
    ['15/06/2025', 46_000_000.75, 'x'.repeat(200), 1],
  ];
  const book = await new ExcelJS.Workbook().xlsx.load(xlsxBytes('S', rows).slice().buffer);
  // 10 + 2 for the date, 11 + 2 for 46000000.75, the upper limit, then the lower limit.
  expect(book.worksheets[0]?.columns.map(({ width }) => width)).toEqual([12, 13, 50, 8]);
});

test('characters that XML forbids are dropped, and the workbook still opens', async () => {
  // The name is blank once its brackets and asterisk become spaces, hence `Sheet1`. The lone
  // surrogate becomes U+FFFD in the UTF-8 encoding.
  expect(await readBack('\u0001 [*] ', [['a\u0000\u001bb\uffff\tc\nd', 'half \ud83d']])).toEqual({
    names: ['Sheet1'],
    cells: { A1: 'ab\tc\nd', B1: 'half \ufffd' },
  });
});

test('a long name is cut before it is escaped', async () => {
  expect((await readBack('&'.repeat(40), [])).names).toEqual(['&'.repeat(31)]);
});

test('every entry of the archive carries the checksum of its bytes', () => {
  const file = Buffer.from(xlsxBytes('Stock', [['चावल', 1]]));
  let at = 0;
  let entries = 0;
  for (; file.readUInt32LE(at) === 0x04034b50; entries += 1) {
    // A local header has 30 fixed bytes and then the name. This assumes entries without an extra
    // field.
    const start = at + 30 + file.readUInt16LE(at + 26);
    const end = start + file.readUInt32LE(at + 18);
    expect(file.readUInt32LE(at + 14)).toBe(crc32(file.subarray(start, end)));
    at = end;
  }
  // Four fixed parts and one sheet. The end record must point to where the entries stopped.
  expect([entries, file.readUInt32LE(file.length - 6)]).toEqual([5, at]);
});
