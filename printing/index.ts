export { esc } from './html/esc';
export { htmlDocument, markup } from './html/markup';
export { type Orientation, PAGE_TYPE, type Paper, pageRules, paperMm, paperSize } from './html/paper';
export type { PrintPair } from './model/printPair';
export {
  type ReportPage,
  type ReportPageColumn,
  type ReportRowStyle,
  type ReportSection,
  renderReportHtml,
} from './reports/reportPage';
export { joinBytes } from './sheets/joinBytes';
export { storedZip, type ZipEntry } from './sheets/storedZip';
export { type SheetCell, type SheetRows, XLSX_MIME, xlsxBytes } from './sheets/xlsx';
