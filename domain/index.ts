export { floatSamples, int16FromBytes, rms, STT_RATE } from './assistant/sound';
export { MAX_BACKUP_BYTES } from './company/backupLimit';
export { BankPrint, type BankPrintFlags, BankPrintKind, type BankPrintRow, bankPrintKinds } from './company/bankPrint';
export {
  type PermissionGroup,
  productOwnerOnly,
  productPermissionGroupKeys,
  productPermissionGroups,
  productPermissionKeys,
  productRoleTemplates,
} from './company/editionPermissions';
export { FirmLinkKind, Firms } from './company/firmLinks';
export {
  FirmBusinessType,
  type FirmFields,
  type FirmProblemCode,
  firmBusinessTypes,
  firmLimits,
  validateFirm,
} from './company/firmValidation';
export { allPermissions, bookRights, OWNER_ONLY, Perm, permissionGroups } from './company/permissions';
export {
  customRolePermissions,
  hasPermission,
  isSystemRole,
  legacyRoleMap,
  memberPermissions,
  normalizeCustomPermissions,
  normalizeRole,
  Role,
  roleOrder,
  roleTemplates,
  systemRolePermissions,
} from './company/roles';
export { type AgreedGoods, keepsReturnedGoods, returnedLines, unknownSerials } from './documents/agreedGoods';
export {
  Allocation,
  type AllocationRow,
  type BillBalance,
  type BillPaymentLink,
  type BillSettlement,
} from './documents/allocation';
export { type BillLinkRow, BillLinks, type BillSide } from './documents/billLinks';
export { changedLinks } from './documents/changedLinks';
export { Conversion, type ConversionOptions, type ConversionState } from './documents/conversion';
export { bringsGoods, DocTypeSets, moneyWay, pricedAtCost, takesMoney, takesPoints } from './documents/docTypeSets';
export {
  type ChangeRefusal,
  changeRefusal,
  type DocumentFacts,
  type DocumentTies,
  noTies,
} from './documents/documentChange';
export { BILL_OF_SUPPLY, DefaultDocTitles, docTitle, type TitleInput } from './documents/documentTitle';
export {
  type ClosedState,
  DocType,
  type DocTypeSpec,
  DocTypeSpecs,
  type PostedDocType,
  parseDocType,
  type SourceRule,
} from './documents/documentTypes';
export { type GoodsLeft, type GoodsLine, goodsLeft, inBase, netPrice, nothingLeft } from './documents/goodsLeft';
export { REFERENCE_MAX, SUPPLIER_BILL_NO_MAX } from './documents/referenceLimits';
export { sameChargeName } from './documents/sameChargeName';
export { settledByBill } from './documents/settledByBill';
export { totalQuantity } from './documents/totalQuantity';
export { type UsualRounding, usualRounding } from './documents/usualRounding';
export { type SavedLine, youSaved } from './documents/youSaved';
export { Buyer, type BuyerSnapshot, hasGstin } from './gst/buyer';
export { Gst } from './gst/gst';
export { GstCalculationError, type GstRefusal } from './gst/gstCalculationError';
export { allocateDiscount, discountFromPct, pctFromDiscount } from './gst/gstDiscount';
export {
  type GstDocInput,
  GstDocResult,
  type GstLineInput,
  type GstLineResult,
  type TaxAmounts,
} from './gst/gstDocument';
export { gstinCheckChar, stateFromGstin, validateGstin } from './gst/gstin';
export { combinedRate, computeLine, includedRate, paysIgst, type TaxedLine } from './gst/gstLine';
export {
  firmStateFor,
  type GstSides,
  purchaseRegistration,
  sides,
  stateOfSupplyPrefill,
  supplierIssued,
} from './gst/gstSides';
export {
  GstRegistration,
  LineKind,
  parseGstRegistration,
  parseLineKind,
  parseSupplyType,
  parseTaxCode,
  parseTaxComponentKind,
  registrationOf,
  SupplyType,
  TaxCode,
  TaxComponentKind,
  TaxMode,
} from './gst/gstTerms';
export { gstUnits } from './gst/gstUnits';
export { type BlockedTax, blockedItc, itcClaimable } from './gst/inputTaxCredit';
export { DiscountType, type PriceInput, PriceSource, Pricing, parseDiscountType, taxFactor } from './gst/pricing';
export { gstStateName, gstStates, isGstStateCode } from './gst/stateCodes';
export { registrationAsBilled, wasTaxed } from './gst/taxedBefore';
export { Uqc, uqcCodes } from './gst/uqc';
export { ItemCode } from './items/itemCode';
export { type ItemFields, ItemProblem, ItemValidation, isItemCode } from './items/itemValidation';
export { isPackOf } from './items/packUnits';
export {
  inPriceMode,
  type MasterPrice,
  offOnBill,
  type PricedLine,
  type PriceList,
  priceInList,
  priceOnBill,
} from './items/priceOnBill';
export { factorOrOne, UnitConversion } from './items/unitConversion';
export { Accounts } from './ledger/accounts';
export {
  buildChart,
  type ChartAccount,
  ChartGroups,
  type ChartInput,
  type ChartNode,
  type ChartRow,
  ChartSection,
  chartSections,
  flattenChart,
  sectionOf,
} from './ledger/chart';
export { Builder } from './ledger/journalBuilder';
export { JournalLine, sortedLines } from './ledger/journalLine';
export { post } from './ledger/journalPosting';
export { Ledger } from './ledger/ledger';
export {
  type ChequeAccount,
  groupRows,
  type MoneyRow,
  noAdvance,
  paymentRows,
  receiptAccount,
  settledOnBill,
} from './ledger/moneyRows';
export {
  AccountOpening,
  AccountOpeningError,
  AccountOpeningSource,
  type AccountSide,
  type OpeningValue,
  PartyOpening,
  PartyOpeningError,
  PartyOpeningSource,
} from './ledger/openingBalance';
export {
  ADVANCE_MODE,
  type CompleteTotals,
  completeTotals,
  PaymentMode,
  PostingDocType,
  PostingError,
  type PostingInput,
  type PostingRefusal,
  type PostingResult,
  type PostingStockLine,
  type PostingTotals,
  parsePaymentMode,
  parsePostingDocType,
  type ReceiptSplit,
  type StockMove,
} from './ledger/posting';
export { reversal } from './ledger/reversal';
export { type EntryKind, listFor, type PickList, StockEntryKind, stockSign, visibleRows } from './ledger/stockEntry';
export {
  AdjustmentAccounts,
  ChequeAccounts,
  Transfer,
  TransferError,
  type TransferErrorCode,
  TransferKind,
  type TransferPostingInput,
  TransferSource,
  transferKinds,
} from './ledger/transfer';
export { AmountWords } from './money/amountInWords';
export { Decimal, fixedString, quotient, sum, toDecimal, unsignedZero, zero } from './money/decimal';
export { Fx, FxSide } from './money/fx';
export { formatIndian, groupIndian, groupWestern } from './money/indianFormat';
export { larger } from './money/larger';
export { Money } from './money/money';
export { mostMinor } from './money/mostMinor';
export { type CurrencyWords, type NumberWords, numberWords, type WordsLanguage } from './money/numberWords';
export { paiseToRupees, roundToPaisa, rupeesToPaise } from './money/paise';
export { periodChange } from './money/periodChange';
export { plainDecimal } from './money/plainDecimal';
export { Rounding } from './money/rounding';
export { parseRoundOffMode, RoundOffMode, roundOffMultiples, roundTotal } from './money/roundOff';
export { smaller } from './money/smaller';
export { unitPricePlaces } from './money/unitPrice';
export { wholeMinor } from './money/wholeMinor';
export { type BillNumberParts, BillNumbers } from './numbering/billNumber';
export { assertDeviceLetter, deviceLetter, letterIndex } from './numbering/deviceLetter';
export { fiscalYear } from './numbering/fiscalYear';
export {
  type FirmMoveInput,
  type FirmMoveResult,
  Numbering,
  type NumberTemplate,
  type SeriesRef,
} from './numbering/numbering';
export { assertCounter, NumberingError, NumberingException } from './numbering/numberingException';
export {
  docTypeCode,
  initials,
  maxPrefixLength,
  type PrefixSuggestion,
  prefixSuggestions,
  validatePrefix,
} from './numbering/numberPrefix';
export { lostDeviceSkip, type NumberRange, type TypedNumberResult, typedNumber } from './numbering/seriesCounter';
export {
  type KeptPoints,
  Loyalty,
  type LoyaltyBalance,
  type LoyaltyEntry,
  type LoyaltyRules,
  noLoyalty,
  noPointsKept,
  parsePoints,
  pointsText,
} from './parties/loyalty';
export {
  GstType,
  isPincodeOrBlank,
  normalisePhone,
  OpeningSide,
  type PartyFields,
  PartyKind,
  type PartyProblemCode,
  partyLimits,
  sideConflictsWithKind,
  validateParty,
} from './parties/partyValidation';
export { agedItems, type OpenItem } from './payments/agedItems';
export { chequesKept, type MoneyAt } from './payments/chequesKept';
export {
  accountPlaces,
  discountLeftMinor,
  type FirmAccount,
  type OpenSide,
  offsetMinor,
  owedAt,
  owesOldBalance,
  type PartyAccount,
  refundedMinor,
  type Standing,
  spareMinor,
  standingOf,
  unrefundedMinor,
  usableMinor,
  type Way,
} from './payments/partyAccount';
export {
  accountOfMode,
  DISCOUNT_MODE,
  isReceiptMode,
  modeOfWhole,
  type ReceiptMode,
  receiptModeTable,
  reportModes,
} from './payments/receiptModes';
export { accountReports } from './reports/catalogue/accounts';
export { expenseReports } from './reports/catalogue/expenses';
export { gstReports } from './reports/catalogue/gst';
export { gstr9Report } from './reports/catalogue/gstr9';
export { moneyBookReports, paymentReports } from './reports/catalogue/money';
export { orderReports } from './reports/catalogue/orders';
export {
  asOnParam,
  categoryParam,
  firmParam,
  fromParam,
  godownParam,
  itemParam,
  partyGroupParam,
  partyParam,
  toParam,
  userParam,
} from './reports/catalogue/params';
export { partyReports } from './reports/catalogue/parties';
export { purchaseReports } from './reports/catalogue/purchases';
export {
  agingColumns,
  agingSummary,
  registerPrintOptions,
  registerStatusParam,
  registerTailColumns,
} from './reports/catalogue/registers';
export { salesReports } from './reports/catalogue/sales';
export { stockReports } from './reports/catalogue/stock';
export { taxReports } from './reports/catalogue/taxes';
export { type GstPaise, gstHeads, gstOf, type PaiseLine, paiseLines } from './reports/paiseLines';
export { rankableTypes, rankColumns } from './reports/rankColumns';
export { reportCatalogue, reportsById } from './reports/reportCatalogue';
export type {
  ReportCatalogue,
  ReportColumnDef,
  ReportDef,
  ReportExcelDef,
  ReportExportKind,
  ReportGroupDef,
  ReportParamDef,
  ReportParamType,
  ReportPrintOptionDef,
  ReportSectionDef,
  ReportSummaryDef,
  ReportValueType,
} from './reports/reportDef';
export {
  type Gstr1Section,
  gstr1HsnLists,
  gstr1Records,
  gstr1SectionOf,
  gstr1Sections,
  type HsnRecord,
  hsnRecords,
  type IssuedSeries,
  issuedSeries,
  nilSupplyType,
} from './reports/returns/gstr1';
export { gstr1File, gstr1Tables } from './reports/returns/gstr1File';
export { claimedOn, creditSourceOf, gstr3bSections, underReverseCharge } from './reports/returns/gstr3b';
export { gstr9Sections } from './reports/returns/gstr9';
export { type PlaceTerms, ReturnCheck, UNKNOWN_RATE_CODE } from './reports/returns/returnCheck';
export {
  addTaxed,
  type ChargedLine,
  hasGstRate,
  isExportBill,
  isInterState,
  isOutward,
  isReturnNote,
  isToRegistered,
  type ReturnBill,
  type ReturnLine,
  returnLinesOf,
  type SupplyKind,
  supplyPlaceOf,
  type TaxedPaise,
} from './reports/returns/returnLines';
export { rupeesNumber, rupeesText } from './reports/rupees';
export { appearanceDefs } from './settings/appearance';
export { barcodeDefs } from './settings/barcode';
export { generalDefs } from './settings/general';
export { godownDefs } from './settings/godown';
export { itemDefs } from './settings/item';
export { itemFieldsDefs } from './settings/itemFields';
export { loyaltyDefs } from './settings/loyalty';
export { partyDefs } from './settings/party';
export { printDefs } from './settings/print';
export { productSettingDefs, productSettingGroups } from './settings/product';
export { purchaseDefs } from './settings/purchase';
export { MAX_PAPER_COLUMNS, MIN_PAPER_COLUMNS } from './settings/receiptWidth';
export { saleDefs } from './settings/sale';
export { parseSettingType, type SettingDef, SettingType, settingsOf } from './settings/settingDef';
export { type SettingGroup, settingGroups } from './settings/settingGroups';
export { SettingsRegistry, type SettingValue, type SettingValues } from './settings/settingsRegistry';
export { tallyDefs } from './settings/tally';
export { taxDefs } from './settings/tax';
export { thermalDefs } from './settings/thermal';
export { txnDefs } from './settings/txn';
export { ArgumentError } from './shared/argumentError';
export { compareText } from './shared/compareText';
export { isDateShaped, isRealDay } from './shared/dateShape';
export { daysBetween } from './shared/daysBetween';
export { type FieldProblem, letterCount } from './shared/fieldProblem';
export { finds } from './shared/finds';
export { type FormerValues, rememberValues, valuesOn } from './shared/formerValues';
export { groupedBy } from './shared/groupedBy';
export { isJsonObject } from './shared/isJsonObject';
export { memberOf } from './shared/memberOf';
export { mergedList } from './shared/mergedList';
export { type BatchDateForm, expiresOn, isExpired, storedDate } from './stock/batchDate';
export {
  BATCH_NO_MAX,
  BATCH_SERIAL_NAMESPACE,
  type BatchFields,
  BatchSerial,
  batchDetails,
  ID_FIELD_SEPARATOR,
  SERIAL_NO_MAX,
  type SerialMove,
} from './stock/batchSerial';
export { countedStock, lostDigit, stockTrace, wholePiecesIn } from './stock/countedStock';
export { Fifo, type FifoEvent, type FifoResult } from './stock/fifo';
export { type CostPart, Pool, type StockValue } from './stock/fifoPool';
export { fold } from './stock/fold';
export { composedCharacters, foldedLetters } from './stock/foldTables';
export {
  GODOWN_NAME_MAX,
  type GodownFields,
  type GodownProblemCode,
  GodownType,
  godownTypeChoices,
  validateGodown,
} from './stock/godownValidation';
export { batchesMeant, isNumberAlone, type KnownBatch, mayBeBatch, sameBatch } from './stock/meantBatch';
export { type NamedGoods, openingChange } from './stock/openingChange';
export { serialCapacity, serialCount } from './stock/serialCapacity';
export {
  checkStockTransfer,
  type LineProblem,
  StockTransferSource,
  type TransferCheckInput,
  type TransferCheckLine,
  type TransferProblemCode,
} from './stock/stockTransferCheck';
export { uuidv5 } from './stock/uuidv5';
