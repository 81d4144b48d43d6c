import { storedZip } from '../bytes/storedZip';

export const XLSX_MIME = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Null and the empty text are blank. A text is never taken for a formula. */
export type SheetCell = string | number | null;
export type SheetRows = readonly (readonly SheetCell[])[];

const MAX_SHEET_NAME = 31;

const SCHEMAS = 'http://schemas.openxmlformats.org';
const MAIN = `${SCHEMAS}/spreadsheetml/2006/main`;
const RELATIONS = `${SCHEMAS}/officeDocument/2006/relationships`;
const SPREADSHEET = 'application/vnd.openxmlformats-officedocument.spreadsheetml';
const DECLARATION = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';

/** One of these anywhere, and spreadsheet programs refuse the whole file. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what XML forbids
const forbidden = /[\u0000-\u0008\u000b\u000c\u000e-\u001f\ufffe\uffff]/g;
const entities: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

const xml = (text: string) => text.replace(forbidden, '').replace(/[&<>"]/g, (sign) => entities[sign] ?? sign);

function sheetName(name: string): string {
  const plain = name.replace(forbidden, '').replace(/[[\]:*?/\\]/g, ' ');
  return (plain.trim() || 'Sheet1').slice(0, MAX_SHEET_NAME);
}

const columnLetters = (index: number): string =>
  index < 0 ? '' : columnLetters(Math.floor(index / 26) - 1) + String.fromCharCode(65 + (index % 26));

function rowXml(cells: readonly SheetCell[], index: number): string {
  const written = cells.map((cell, column) => {
    if (cell === null || cell === '') return '';
    const place = `${columnLetters(column)}${index + 1}`;
    return typeof cell === 'number'
      ? `<c r="${place}"><v>${cell}</v></c>`
      : `<c r="${place}" t="inlineStr"><is><t xml:space="preserve">${xml(cell)}</t></is></c>`;
  });
  return `<row r="${index + 1}">${written.join('')}</row>`;
}

const relationship = (type: string, target: string) =>
  `<Relationships xmlns="${SCHEMAS}/package/2006/relationships">` +
  `<Relationship Id="rId1" Type="${RELATIONS}/${type}" Target="${target}"/></Relationships>`;

const contentTypes =
  `<Types xmlns="${SCHEMAS}/package/2006/content-types">` +
  '<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>' +
  '<Default Extension="xml" ContentType="application/xml"/>' +
  `<Override PartName="/xl/workbook.xml" ContentType="${SPREADSHEET}.sheet.main+xml"/>` +
  `<Override PartName="/xl/worksheets/sheet1.xml" ContentType="${SPREADSHEET}.worksheet+xml"/></Types>`;

/** A workbook of one sheet, without styles. */
export function xlsxBytes(name: string, rows: SheetRows): Uint8Array {
  const sheet = `<sheet name="${xml(sheetName(name))}" sheetId="1" r:id="rId1"/>`;
  const data = rows.length > 0 ? `<sheetData>${rows.map(rowXml).join('')}</sheetData>` : '<sheetData/>';
  const files = {
    '[Content_Types].xml': contentTypes,
    '_rels/.rels': relationship('officeDocument', 'xl/workbook.xml'),
    'xl/workbook.xml': `<workbook xmlns="${MAIN}" xmlns:r="${RELATIONS}"><sheets>${sheet}</sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': relationship('worksheet', 'worksheets/sheet1.xml'),
    'xl/worksheets/sheet1.xml': `<worksheet xmlns="${MAIN}">${data}</worksheet>`,
  };
  const encoder = new TextEncoder();
  return storedZip(Object.entries(files).map(([name, text]) => ({ name, data: encoder.encode(DECLARATION + text) })));
}
