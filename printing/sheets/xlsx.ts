import { storedZip } from '../bytes/storedZip';
import { esc } from '../html/esc';

export const XLSX_MIME = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Null and the empty text give a blank cell. A text stays a text, even if it looks like a formula. */
export type SheetCell = string | number | null;
export type SheetRows = readonly (readonly SheetCell[])[];

const MAX_SHEET_NAME = 31;

const SCHEMAS = 'http://schemas.openxmlformats.org';
const MAIN = `${SCHEMAS}/spreadsheetml/2006/main`;
const RELATIONS = `${SCHEMAS}/officeDocument/2006/relationships`;
const SPREADSHEET = 'application/vnd.openxmlformats-officedocument.spreadsheetml';
const DECLARATION = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';

/** If a text holds one of these characters, spreadsheet programs refuse the whole file. */
// biome-ignore lint/suspicious/noControlCharactersInRegex: they are what XML forbids
const forbidden = /[\u0000-\u0008\u000b\u000c\u000e-\u001f\ufffe\uffff]/g;
const xml = (text: string) => esc(text.replace(forbidden, ''));

function sheetName(name: string): string {
  const allowed = name.replace(forbidden, '').replace(/[[\]:*?/\\]/g, ' ');
  return (allowed.trim() || 'Sheet1').slice(0, MAX_SHEET_NAME);
}

const columnLetters = (index: number): string =>
  index < 0 ? '' : columnLetters(Math.floor(index / 26) - 1) + String.fromCharCode(65 + (index % 26));

function rowXml(cells: readonly SheetCell[], index: number): string {
  const cellTags = cells.map((cell, column) => {
    if (cell === null || cell === '') return '';
    const place = `${columnLetters(column)}${index + 1}`;
    return typeof cell === 'number'
      ? `<c r="${place}"><v>${cell}</v></c>`
      : `<c r="${place}" t="inlineStr"><is><t xml:space="preserve">${xml(cell)}</t></is></c>`;
  });
  return `<row r="${index + 1}">${cellTags.join('')}</row>`;
}

const relationship = (type: string, target: string, index = 0) =>
  `<Relationship Id="rId${index + 1}" Type="${RELATIONS}/${type}" Target="${target}"/>`;

const relationships = (list: readonly string[]) =>
  `<Relationships xmlns="${SCHEMAS}/package/2006/relationships">${list.join('')}</Relationships>`;

const contentTypes = (paths: readonly string[]) =>
  `<Types xmlns="${SCHEMAS}/package/2006/content-types">` +
  '<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>' +
  '<Default Extension="xml" ContentType="application/xml"/>' +
  `<Override PartName="/xl/workbook.xml" ContentType="${SPREADSHEET}.sheet.main+xml"/>` +
  paths.map((path) => `<Override PartName="/xl/${path}" ContentType="${SPREADSHEET}.worksheet+xml"/>`).join('') +
  '</Types>';

/** The widest column, in digits. Without a limit, one long note would push the next columns off the screen. */
const MAX_WIDTH = 50;
const MIN_WIDTH = 8;
/**
 * Added to the length of each value. The width of a column is counted in digits, but capitals are wider than digits,
 * and the borders of a cell need room, too.
 */
const SPARE_WIDTH = 2;

/**
 * Whether a text can run over the blank cells to its right, so that its column need not be wider. This applies to a
 * title, and to a value beside its name at the head of a sheet.
 */
const runsOver = (cells: readonly SheetCell[], at: number, columns: number) =>
  typeof cells[at] === 'string' && at === cells.length - 1 && at < 2 && at < columns - 1;

/**
 * Sets the width of each column. In columns of the default width, long numbers could be shown rounded and long texts
 * cut off.
 */
function columnsXml(rows: SheetRows): string {
  const columns = rows.reduce((most, cells) => Math.max(most, cells.length), 0);
  const widths = new Array<number>(columns).fill(MIN_WIDTH);
  for (const cells of rows) {
    cells.forEach((cell, at) => {
      const length = cell === null ? 0 : `${cell}`.length + SPARE_WIDTH;
      if (length > (widths[at] ?? 0) && !runsOver(cells, at, columns)) widths[at] = length;
    });
  }
  const columnTags = widths.map((length, at) => {
    const width = Math.min(length, MAX_WIDTH);
    return `<col min="${at + 1}" max="${at + 1}" width="${width}" customWidth="1"/>`;
  });
  return columnTags.length > 0 ? `<cols>${columnTags.join('')}</cols>` : '';
}

function sheetXml(rows: SheetRows): string {
  const data = rows.length > 0 ? `<sheetData>${rows.map(rowXml).join('')}</sheetData>` : '<sheetData/>';
  return `<worksheet xmlns="${MAIN}">${columnsXml(rows)}${data}</worksheet>`;
}

export interface NamedSheet {
  /** Must be unique in the workbook. */
  readonly name: string;
  readonly rows: SheetRows;
}

const sheetPath = (_: NamedSheet, index: number) => `worksheets/sheet${index + 1}.xml`;

/** A workbook (XLSX) of several sheets. It sets the widths of the columns, and has no other styles. */
export function xlsxSheetsBytes(sheets: readonly NamedSheet[]): Uint8Array {
  const paths = sheets.map(sheetPath);
  const listed = sheets.map(
    ({ name }, index) => `<sheet name="${xml(sheetName(name))}" sheetId="${index + 1}" r:id="rId${index + 1}"/>`,
  );
  const files: Readonly<Record<string, string>> = {
    '[Content_Types].xml': contentTypes(paths),
    '_rels/.rels': relationships([relationship('officeDocument', 'xl/workbook.xml')]),
    'xl/workbook.xml': `<workbook xmlns="${MAIN}" xmlns:r="${RELATIONS}"><sheets>${listed.join('')}</sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': relationships(paths.map((path, index) => relationship('worksheet', path, index))),
    ...Object.fromEntries(sheets.map((sheet, index) => [`xl/${sheetPath(sheet, index)}`, sheetXml(sheet.rows)])),
  };
  const encoder = new TextEncoder();
  return storedZip(Object.entries(files).map(([name, text]) => ({ name, data: encoder.encode(DECLARATION + text) })));
}

/** A workbook (XLSX) of one sheet. */
export const xlsxBytes = (name: string, rows: SheetRows): Uint8Array => xlsxSheetsBytes([{ name, rows }]);
