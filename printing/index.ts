export { joinBytes } from './bytes/joinBytes';
export { storedZip, type ZipEntry } from './bytes/storedZip';
export { esc } from './html/esc';
export { htmlDocument, joined, markup, textLines } from './html/markup';
export { type Orientation, PAGE_TYPE, type Paper, pageRules, paperMm, paperSize } from './html/paper';
export { type QrMatrix, qrMatrix, qrSvg } from './html/qr';
export { BOLD_WIDTH, textWidth, wordWidth } from './html/textWidth';
export { CODE128_QUIET, code128Modules, code128Values, isCode128Text } from './labels/code128';
export { type CustomLabelSize, MIN_LABEL_MM, parseCustomSizes, readCustomSize } from './labels/customSizes';
export { EAN13_QUIET, ean13CheckDigit, ean13Modules, isEan13 } from './labels/ean13';
export { type BarcodeSymbol, encodeBarcode, modulesWithQuiet } from './labels/encodeBarcode';
export { CHAR_WIDTH, type FittedText, fitText, MIN_TEXT_SCALE } from './labels/fitText';
export { buildLabelSheet, type LabelSheet, oncePerLabel, type PlacedLabel } from './labels/labelSheet';
export {
  A4_MM,
  customLabelSize,
  defaultLabelSizeId,
  type LabelPageSize,
  type LabelPrinterKind,
  type LabelSize,
  labelGrid,
  labelPage,
  labelPresets,
  labelSizeName,
  labelSizesFor,
  labelsPerPage,
  ROLL_GAP_MM,
  resolveLabelSize,
} from './labels/labelSizes';
export { labelSvg } from './labels/labelSvg';
export { renderLabelsHtml } from './labels/labelsHtml';
export {
  type LabelBarcodeBox,
  type LabelBox,
  type LabelContent,
  type LabelLayout,
  type LabelTextBox,
  labelRows,
  layoutLabel,
} from './labels/layoutLabel';
export { exactly, roundedTo, roundMm } from './labels/lengths';
export { renderTspl, tsplBytes } from './labels/tspl';
export { fitFont, tsplText } from './labels/tsplText';
export { widthsToModules } from './labels/widthsToModules';
export { clamp } from './model/clamp';
export {
  amountColumnKeys,
  availableColumnKeys,
  type ColumnKey,
  defaultColumnKeys,
  type ItemDetailKey,
  numericColumns,
  reservedColumnKeys,
  thermalColumnKeys,
  thermalDetailOrder,
} from './model/columns';
export { documentFacts, type FactPaper, type PrintFact } from './model/documentFacts';
export {
  accentHex,
  defaultPage,
  type HtmlTheme,
  htmlThemes,
  namePx,
  type PageAccent,
  type PageOptions,
  type PrintSize,
  textPx,
} from './model/pageOptions';
export type { PaymentLabelKey, PaymentPrintDoc, PaymentPrintModel, PrintSettledBill } from './model/paymentPrintModel';
export { hasAmount, isZeroAmount, noRupee, percentText, rs } from './model/printedAmount';
export { englishColumnLabels, englishLabels, type PrintLabels } from './model/printLabels';
export type {
  ItemDetailLabels,
  PrintBank,
  PrintBlock,
  PrintColumn,
  PrintCompany,
  PrintDoc,
  PrintFooter,
  PrintLine,
  PrintModel,
  PrintParty,
  PrintSignature,
  PrintTaxMode,
  PrintTaxRow,
  PrintTotals,
} from './model/printModel';
export { captioned, type PrintPair, pairText, present } from './model/printPair';
export { defaultReceiptOptions, type ReceiptOptions, type ReceiptTheme, receiptThemes } from './model/receiptOptions';
export { time12 } from './model/time12';
export {
  amountRows,
  hasTaxSummary,
  showsCgst,
  showsIgst,
  type TotalsRow,
  taxTotalsRows,
  totalsRows,
} from './model/totalsRows';
export { type UpiPayment, upiPayload } from './model/upiPayload';
export { baseCss } from './pages/baseCss';
export {
  acknowledgement,
  bankBlock,
  productBlocks,
  receivedDelivered,
  signatureBlock,
  termsBlock,
  totalsBox,
} from './pages/footBlocks';
export { gstTheme } from './pages/gstTheme';
export {
  cancelledStamp,
  companyBlock,
  factsBlock,
  kv,
  mutedCaption,
  pages,
  partiesBlock,
  partyLines,
} from './pages/headBlocks';
export { itemTable } from './pages/itemTable';
export { accentHeadCss, colouredHeadCss, modernTheme, remarkLine, wordsLine } from './pages/modernTheme';
export { renderPaymentHtml } from './pages/paymentPage';
export { renderHtml } from './pages/renderHtml';
export { halfRate, taxSummary } from './pages/taxSummary';
export { itemTableLook, TEXT_COLUMN_PX, taxTableLook, typeThatFits } from './pages/typeThatFits';
export { buildReceipt, composeReceipt, lineDetails } from './receipts/buildReceipt';
export { Emitter, encodeLatin1 } from './receipts/emitter';
export { type EscPosOptions, EscPosRenderer } from './receipts/escPos';
export { foldReceipt, hasOtherScript, latin } from './receipts/latin';
export { buildPaymentReceipt, composePaymentReceipt, type PaymentReceiptOptions } from './receipts/paymentReceipt';
export { PrinterService, PrinterUnavailable } from './receipts/printerService';
export { receiptLayout, wrapped } from './receipts/receiptLayout';
export {
  MAX_FEED_LINES,
  type ReceiptColumns,
  type ReceiptLine,
  type ReceiptModel,
  type ReceiptQr,
  type ReceiptTotal,
  standingLines,
} from './receipts/receiptModel';
export { paperColumns, type ThermalPaper, thermalContentMm } from './receipts/thermalPaper';
export { wrap } from './receipts/wrap';
export {
  type ReportPage,
  type ReportPageColumn,
  type ReportRowStyle,
  type ReportSection,
  renderReportHtml,
} from './reports/reportPage';
export { columnsFor, sampleItemDetails, sampleModel } from './sample/sampleModel';
export { type NamedSheet, type SheetCell, type SheetRows, XLSX_MIME, xlsxBytes, xlsxSheetsBytes } from './sheets/xlsx';
export { renderReceiptPageHtml } from './thermal/receiptPage';
export {
  figureText,
  keyValueRows,
  ROLL_EDGE_MM,
  RULE_LINE,
  rollPage,
  shopName,
  type ThermalPageOptions,
  twoSided,
} from './thermal/rollPage';
export { thermalHead } from './thermal/thermalHead';
export { isCompactTheme, thermalItems } from './thermal/thermalItems';
export { renderThermalHtml } from './thermal/thermalPage';
