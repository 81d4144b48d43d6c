export { Accounts } from './accounts';
export {
  Allocation,
  type AllocationProblem,
  type AllocationRow,
  type BillBalance,
  type BillPaymentLink,
  type BillSettlement,
} from './allocation';
export { AmountWords, type AmountWordsOptions, type CurrencyWords, type NumberingSystem } from './amountInWords';
export { ArgumentError } from './argumentError';
export {
  BankPrint,
  type BankPrintFlags,
  BankPrintKind,
  type BankPrintRow,
  type BankPrintSelection,
  bankPrintKinds,
} from './bankPrint';
export { type BatchDateForm, expiresOn, isExpired, storedDate } from './batchDate';
export {
  BATCH_NO_MAX,
  BATCH_SERIAL_NAMESPACE,
  type BatchFields,
  type BatchQty,
  BatchSerial,
  ID_FIELD_SEPARATOR,
  SERIAL_NO_MAX,
  type SerialMove,
  type TrackedLine,
  type TrackedMove,
} from './batchSerial';
export { type BillLinkProblem, type BillLinkRow, BillLinks, type BillSide } from './billLinks';
export { type BillNumberParts, BillNumbers } from './billNumber';
export { Buyer, type BuyerSnapshot } from './buyer';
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
} from './chart';
export { compareText } from './compareText';
export { Conversion, type ConversionOptions, type ConversionState } from './conversion';
export { isDateShaped } from './dateShape';
export { Decimal, fixedString, quotient, sum, toDecimal, unsignedZero, zero } from './decimal';
export { assertDeviceLetter, deviceLetter, letterIndex } from './deviceLetter';
export { BILL_OF_SUPPLY, DefaultDocTitles, docTitle, type TitleInput } from './documentTitle';
export { DocType, type DocTypeSpec, DocTypeSpecs, parseDocType } from './documentTypes';
export {
  type PermissionGroup,
  productOwnerOnly,
  productPermissionGroupKeys,
  productPermissionGroups,
  productPermissionKeys,
  productRoleTemplates,
  type RoleTemplate,
} from './editionPermissions';
export { type FieldProblem, letterCount } from './fieldProblem';
export { Fifo, type FifoEvent, type FifoResult } from './fifo';
export { type CostPart, Pool, type StockValue } from './fifoPool';
export { FirmLinkKind, Firms } from './firmLinks';
export {
  FirmBusinessType,
  type FirmFields,
  type FirmProblemCode,
  firmBusinessTypes,
  firmLimits,
  validateFirm,
} from './firmValidation';
export { fiscalYear } from './fiscalYear';
export { fold } from './fold';
export { composedCharacters, foldedLetters } from './foldTables';
export { Fx, type FxInput, type FxResult, FxSide } from './fx';
export {
  GODOWN_NAME_MAX,
  type GodownFields,
  type GodownProblemCode,
  GodownType,
  godownTypeChoices,
  validateGodown,
} from './godownValidation';
export { Gst } from './gst';
export { GstCalculationError } from './gstCalculationError';
export { allocateDiscount, discountFromPct } from './gstDiscount';
export { type GstDocInput, GstDocResult, type GstLineInput, type GstLineResult, type TaxAmounts } from './gstDocument';
export { type GstinProblem, gstinCheckChar, validateGstin } from './gstin';
export { computeLine, type LineSetting, paysIgst } from './gstLine';
export {
  firmStateFor,
  type GstSides,
  purchaseRegistration,
  sides,
  stateOfSupplyPrefill,
  supplierIssued,
} from './gstSides';
export {
  GstRegistration,
  LineKind,
  parseGstRegistration,
  parseLineKind,
  parseSupplyType,
  parseTaxCode,
  parseTaxComponentKind,
  SupplyType,
  TaxCode,
  TaxComponentKind,
  TaxMode,
} from './gstTerms';
export { formatIndian, groupIndian, groupWestern } from './indianFormat';
export { type BlockedTax, blockedItc, itcClaimable } from './inputTaxCredit';
export { ItemCode } from './itemCode';
export { type ItemFields, ItemProblem, type ItemProblemCode, ItemValidation } from './itemValidation';
export { Builder } from './journalBuilder';
export { JournalLine, type JournalLineFields, sortedLines } from './journalLine';
export { post } from './journalPosting';
export { Ledger } from './ledger';
export { Loyalty, type LoyaltyBalance, type LoyaltyEntry, type LoyaltyRules, parsePoints, pointsText } from './loyalty';
export { memberOf } from './memberOf';
export { Money, type MoneyOptions } from './money';
export {
  type ChequeAccount,
  groupRows,
  type MoneyRow,
  noAdvance,
  paymentRows,
  receiptAccount,
  settledOnBill,
} from './moneyRows';
export { type FirmMoveInput, type FirmMoveResult, Numbering, type NumberTemplate, type SeriesRef } from './numbering';
export { assertCounter, NumberingError, NumberingException } from './numberingException';
export {
  docTypeCode,
  initials,
  maxPrefixLength,
  type PrefixSuggestion,
  prefixSuggestions,
  validatePrefix,
} from './numberPrefix';
export {
  AccountOpening,
  AccountOpeningError,
  AccountOpeningSource,
  type AccountSide,
  type OpeningErrorCode,
  type OpeningValue,
  PartyOpening,
  PartyOpeningError,
  PartyOpeningSource,
} from './openingBalance';
export {
  GstType,
  normalisePhone,
  OpeningSide,
  type PartyFields,
  PartyKind,
  type PartyProblemCode,
  partyLimits,
  sideConflictsWithKind,
  validateParty,
} from './partyValidation';
export { periodChange } from './periodChange';
export { allPermissions, OWNER_ONLY, Perm, permissionGroups } from './permissions';
export { plainDecimal } from './plainDecimal';
export {
  ADVANCE_MODE,
  type CompleteTotals,
  completeTotals,
  PaymentMode,
  PostingDocType,
  PostingError,
  type PostingInput,
  type PostingResult,
  type PostingStockLine,
  type PostingTotals,
  parsePaymentMode,
  parsePostingDocType,
  type ReceiptSplit,
  type StockMove,
} from './posting';
export { DiscountType, type PriceInput, PriceSource, Pricing, parseDiscountType, taxFactor } from './pricing';
export { reversal } from './reversal';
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
} from './roles';
export { Rounding } from './rounding';
export { parseRoundOffMode, RoundOffMode, roundOffMultiples, roundTotal } from './roundOff';
export { serialCapacity, serialCount } from './serialCapacity';
export { lostDeviceSkip, type NumberRange, type TypedNumberResult, typedNumber } from './seriesCounter';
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
export { saleDefs } from './settings/sale';
export { parseSettingType, type SettingDef, SettingType, settingsOf } from './settings/settingDef';
export { type SettingGroup, settingGroups } from './settings/settingGroups';
export { tallyDefs } from './settings/tally';
export { taxDefs } from './settings/tax';
export { thermalDefs } from './settings/thermal';
export { txnDefs } from './settings/txn';
export { SettingsRegistry, type SettingValue, type SettingValues } from './settingsRegistry';
export { smaller } from './smaller';
export { gstStateName, gstStates, isGstStateCode } from './stateCodes';
export {
  type EntryKind,
  listFor,
  type PickList,
  StockEntryKind,
  stockSign,
  type TrackedRow,
  visibleRows,
} from './stockEntry';
export {
  checkStockTransfer,
  type LineProblem,
  StockTransferSource,
  type TransferCheckInput,
  type TransferCheckLine,
  type TransferProblemCode,
} from './stockTransferCheck';
export {
  AdjustmentAccounts,
  ChequeAccounts,
  Transfer,
  TransferError,
  type TransferErrorCode,
  TransferKind,
  type TransferPostingInput,
  type TransferSide,
  TransferSource,
  transferKinds,
} from './transfer';
export { UnitConversion } from './unitConversion';
export { Uqc, uqcCodes } from './uqc';
export { uuidv5 } from './uuidv5';
export { wholeMinor } from './wholeMinor';
export { type SavedLine, youSaved } from './youSaved';
