export {
  AI_VAD_SILENCE_MAX_MS,
  AI_VAD_SILENCE_MIN_MS,
  type AiPreferences,
  aiPreferenceColumns,
  clampVadSilenceMs,
  DEFAULT_AI_PREFERENCES,
  mapAiPreferences,
} from './assistant/aiPreferences';
export { type AiAlias, AiRepository, type AiScope, type AliasPick } from './assistant/aiRepository';
export { invoiceNumbersQuery, mapDocNumbers, paymentNumbersQuery } from './assistant/docNumbers';
export { compareHabits, decayedWeight, type HabitRank } from './assistant/habits';
export { mapRecordNames, recordNamesQuery } from './assistant/recordNames';
export {
  AccountInUseError,
  type AccountOpeningInput,
  type AccountOpeningState,
  type AccountRecord,
  AccountRepository,
  type AccountSaveInput,
  type BankBalance,
  type PartyBalance,
} from './cashbank/accountRepository';
export { BANK_BALANCE_SQL } from './cashbank/bankBalance';
export {
  type BankPrintFirms,
  editedPrintFirms,
  mapPrintFirms,
  printFirmsQuery,
  type StoredBankPrintRow,
  writePrintFirms,
} from './cashbank/bankPrintFirms';
export {
  type BankAccount,
  type BankAccountRow,
  type BankFields,
  BankInUseError,
  type BankOpeningInput,
  BankOpeningSource,
  type BankOpeningState,
  BankRepository,
  type BankSaveInput,
  type CashTransfer,
} from './cashbank/bankRepository';
export {
  type BankTxnFilter,
  type BankTxnRow,
  isReadWhole,
  mapBankTransactions,
  mapBankTransactionWindow,
  txnCountQuery,
  txnKindsQuery,
  txnWindowQuery,
} from './cashbank/bankTransactions';
export { type Cheque, ChequeRepository } from './cashbank/chequeRepository';
export {
  type ExpenseItem,
  type ExpenseItemFields,
  ExpenseItemRepository,
  type ExpenseItemSaveInput,
} from './cashbank/expenseItemRepository';
export {
  allSources,
  bankScope,
  cashScope,
  isOpening,
  latestSources,
  type MoneyScope,
  searchedSources,
  sourceDate,
  sourceRecords,
} from './cashbank/moneySources';
export {
  type Branch,
  COMPANY_WITH_DEFAULT_FIRM_SQL,
  type Company,
  CompanyRepository,
  type GodownInput,
} from './company/companyRepository';
export { type CustomValueInput, writeCustomValue } from './company/customValue';
export { type FirmInput, type FirmRecord, FirmRepository } from './company/firmRepository';
export { HelpRepository, type HelpTopic } from './company/helpRepository';
export { type CustomRoleSummary, type MyRole, RoleQueries } from './company/roleQueries';
export { SettingsRepository } from './company/settingsRepository';
export { mapTaxChoices, memberRatesSql, type TaxChoice, taxChoicesQuery } from './company/taxChoices';
export {
  type TaxGroupMember,
  type TaxGroupSummary,
  type TaxRate,
  TaxRepository,
  type TaxUsage,
} from './company/taxRepository';
export {
  type AgreedLine,
  type AgreedTerms,
  agreedLineOf,
  agreedTermsJson,
  agreedTermsOf,
  type RoundingRule,
} from './documents/agreedTerms';
export { type BillLeft, billLeft, billLinesOf, chargesLeft } from './documents/billLeft';
export {
  goodsLeftOf,
  goodsLineOf,
  goodsOf,
  goodsOn,
  mapReturns,
  type ReturnRow,
  returnedGoodsOf,
  returnedLinesQuery,
  returnsQuery,
} from './documents/billReturns';
export {
  billedByLine,
  billSourceQuery,
  discountTaken,
  inUnit,
  type LineUnit,
  lineUnitOf,
  type RemainingLine,
  remainingLines,
  remainingLinesOfAll,
  sourceState,
  sourceStates,
} from './documents/conversionSource';
export {
  addDocPrefix,
  type DocPrefixInput,
  type DocPrefixRow,
  docPrefixesQuery,
  mapDocPrefixes,
  type PrefixOwner,
  selectDocPrefix,
} from './documents/docPrefixes';
export { type DocTerm, type DocTermInput, docTermsQuery, mapDocTerms, saveDocTerm } from './documents/docTerms';
export { type DocumentFields, documentFields } from './documents/documentFields';
export {
  billWhen,
  documentFactsOf,
  mapTies,
  readFacts,
  readReturns,
  readTies,
  returnFactsOf,
  tiesQuery,
} from './documents/documentTies';
export {
  type Field,
  type FieldKind,
  type FieldTable,
  type FieldValues,
  field,
  readFields,
  storedDecimal,
  writeFields,
} from './documents/fields';
export {
  type Invoice,
  type InvoiceRevision,
  type InvoiceSnapshot,
  type InvoiceTax,
  invoiceQuery,
  invoicesByIdQuery,
  mapInvoice,
  mapInvoiceOrNull,
  mapRevisions,
  mapTaxes,
  revisionsQuery,
  taxesQuery,
} from './documents/invoice';
export {
  filterDay,
  type InvoiceListFilter,
  invoiceConditions,
  invoiceListStatuses,
  invoicesFrom,
} from './documents/invoiceFilter';
export {
  type InvoiceLine,
  lineSourcesQuery,
  linesQuery,
  mapLine,
  mapLineSources,
  mapLines,
  parseTaxComponent,
  type TaxComponent,
  taxComponentsOf,
} from './documents/invoiceLine';
export {
  type InvoiceListRow,
  type InvoiceSettlement,
  type InvoiceTotals,
  invoicesCountQuery,
  invoicesQuery,
  invoiceTotalsQuery,
  mapInvoiceListRow,
  mapInvoiceTotals,
  mapInvoiceWindow,
  mapSettlement,
  partyOpenQuery,
  settlementQuery,
} from './documents/invoiceList';
export { type InvoiceCustomValues, InvoiceRepository } from './documents/invoiceRepository';
export { type LineFields, lineFields } from './documents/lineFields';
export {
  advanceOnQuery,
  type BillLinkRow,
  billLinksQuery,
  billOfNumberQuery,
  type DuplicateBillInput,
  type DuplicateBillRow,
  duplicateSupplierBillQuery,
  type LinkCandidate,
  type LinkCandidateInput,
  linkCandidatesQuery,
  mapBillLinks,
  mapDuplicateBills,
  mapLinkCandidates,
  mapOpenTypes,
  mapSourceLinks,
  mapWaitingAdvances,
  openTypesQuery,
  type SourceLinkRow,
  sourceLinksQuery,
  type WaitingAdvance,
  waitingAdvancesQuery,
} from './documents/linkedDocuments';
export { mapSeries, type NumberSeriesRow, seriesQuery } from './documents/numberSeries';
export { schemeAsBilled } from './documents/schemeAsBilled';
export {
  advanceGoneSql,
  invoiceSettleSql,
  invoiceStatusSql,
  manyBalancesSql,
  openOnDaySql,
  openWithoutSql,
  pastDueSql,
  takenOnDocumentSql,
} from './documents/settlement';
export {
  type CreateOptions,
  cancelReason,
  type FinalizerContext,
  type FinalizerParts,
  firmOf,
  liveInvoice,
  minorUnits,
  type OperationOptions,
  operationContext,
  type Seller,
  sellerOf,
} from './finalizer/context';
export { amendInvoice } from './finalizer/documents/amend';
export { assertMayBecome, assertMayEnd, type FormerDocument } from './finalizer/documents/changeCheck';
export {
  batchesOn,
  type ComputedDocument,
  compute,
  factorOf,
  lineDiscount,
  stockItemOf,
} from './finalizer/documents/compute';
export { writeBackAdvance, writeConversion } from './finalizer/documents/conversion';
export { finalizeInTx, headerRow } from './finalizer/documents/document';
export {
  assertRefInvoice,
  assertValidSource,
  checkDocument,
  checkMoneyTexts,
  expenseNumberOf,
  sourceTypeRe,
} from './finalizer/documents/documentChecks';
export {
  type BillLinkInput,
  type ConversionInput,
  type DocumentInput,
  type LineInput,
  type LineItc,
  lineItcChoices,
  type PaymentLinkInput,
} from './finalizer/documents/documentInput';
export { itcOf, writeLines } from './finalizer/documents/documentLines';
export { finalizeInvoice, inputFromRows } from './finalizer/documents/draft';
export { cancelInvoice, deleteInvoice } from './finalizer/documents/endDocument';
export {
  type LoyaltyUse,
  loyaltyRules,
  loyaltyUse,
  type PointEntry,
  partyPoints,
  pointEntries,
  reverseLoyalty,
  settleLoyalty,
} from './finalizer/documents/loyalty';
export { correctPurchased } from './finalizer/documents/purchasedBatches';
export { unreturnedOfBill } from './finalizer/documents/returnLimit';
export { buyerOf, buyerOn, type Terms, termsAsBilled, termsOfReturn, termsOfToday } from './finalizer/documents/terms';
export {
  FinalizeException,
  type Refusal,
  type RefusalCode,
  type ShortLine,
  StockTransferException,
} from './finalizer/failures';
export {
  type AmendOptions,
  assertVersion,
  type FilledFrom,
  isOvertaken,
  storedVersion,
  versionOf,
} from './finalizer/filledFrom';
export { Finalizer } from './finalizer/finalizer';
export { kindOf, type PaymentKindRules, paymentKinds, posts, title, transferNarrations } from './finalizer/kinds';
export { applyAdvance, applyTrim, linkPayments, moveExtraToAdvance } from './finalizer/links/advances';
export { type BillState, billStates } from './finalizer/links/billState';
export { anyLinkCount, assertOrderAdvanceKept, linkCount, sourcesAdvance } from './finalizer/links/linkCounts';
export {
  addBillLinks,
  amountText,
  assertFitsTotal,
  changedBillLinks,
  checkLinkTargets,
  isOnCredit,
  type LinkedPayment,
  paymentLinks,
  unlinkBill,
  writeBillLinks,
  writeLinks,
} from './finalizer/links/links';
export {
  isOtherSole,
  NUMBERING_DEVICES_SQL,
  type NumberingDevice,
  noteShared,
  numberingDevices,
  type OfflineNumbering,
  offlineMode,
  ownNumbering,
  toNumberingDeviceRow,
} from './finalizer/numbering/numberingDevices';
export {
  fiscalYearOf,
  keepsNumber,
  moveNumber,
  type NumberedPlace,
  type NumberRequest,
  numberedAt,
  previewNumber,
  selectedPrefix,
  sharedCursors,
  takeNumber,
} from './finalizer/numbering/numbers';
export {
  isNumberUsed,
  type NumberSpace,
  nextUnused,
  recordsOf,
  seriesOfNumber,
} from './finalizer/numbering/usedNumbers';
export { assertChequeOpen, assertChequesKept } from './finalizer/payments/cheques';
export type { PaymentInput } from './finalizer/payments/paymentInput';
export {
  amendPayment,
  cancelPayment,
  deletePayment,
  finalizePayment,
  paymentPosting,
  setPaymentLinks,
} from './finalizer/payments/payments';
export {
  advanceOf,
  inputBillRows,
  inputPaymentRows,
  modeTakesBank,
  parseReceivedSplit,
  paymentBank,
  paymentMode,
  postedRow,
  receiptModes,
  receivedBank,
  receivedMode,
  receivedOf,
  splitJson,
  splitRowsSql,
  storedBillRows,
  storedPaymentRows,
  sumOf,
} from './finalizer/payments/splits';
export { ledgerPosting, type Postable, post, reversePostings, serialPostings, writePosting } from './finalizer/posting';
export type {
  FinalizeResult,
  NumberIssue,
  NumberPreview,
  PaymentResult,
  RowWriter,
  SeriesKey,
  SharedCursor,
  SplitRow,
  StoredSplitRow,
  TakenNumber,
} from './finalizer/records';
export {
  assertOpenDates,
  assertUnlocked,
  readSettings,
  type Settings,
  settingBool,
  settingMinor,
  settingString,
  settingValue,
} from './finalizer/settings';
export { postingOfPayment, postingOfTransfer, postingsOfDocument, type StoredPosting } from './finalizer/storedPosting';
export {
  deleteStockTransfer,
  type StockTransferOptions,
  saveStockTransfer,
} from './finalizer/transfers/stockTransfers';
export type {
  CashTransferInput,
  ChequeKey,
  StockTransferInput,
  StockTransferLine,
  TransferUnit,
} from './finalizer/transfers/transferInput';
export { amendTransfer, deleteTransfer, saveTransfer } from './finalizer/transfers/transfers';
export { type Item, type ItemListRow, mapItem, mapItemListRow } from './items/item';
export { type CategoriesEdit, editCategories, mainCategoryFirst, writeCategoryLinks } from './items/itemCategories';
export { assignNextCode } from './items/itemCodes';
export { itemCountsQuery, mapCounts } from './items/itemCounts';
export {
  ItemImageRepository,
  type ItemPicture,
  MAX_ITEM_IMAGES,
  PERMANENT_UPLOAD_ERRORS,
  type PictureUpload,
  type PreparedPicture,
} from './items/itemImageRepository';
export { type ItemFilter, itemsByCodeQuery, itemsByIdQuery, itemsCountQuery, itemsQuery } from './items/itemList';
export {
  type ItemDisplayFields,
  itemDisplayFieldsQuery,
  mapItemDisplayFields,
  mapUnitChoices,
  twoUnitsOf,
  type UnitChoice,
  unitChoicesQuery,
} from './items/itemLookups';
export { type HsnUse, type ItemGstFields, ItemRepository, type PricesWithTax } from './items/itemRepository';
export { type ItemSaveInput, saveItem } from './items/itemSave';
export { itemsWithoutRateQuery, mapItemNames } from './items/itemsWithoutRate';
export { mainCategoryNameSql, mainCategorySql } from './items/mainCategory';
export {
  type Category,
  type CategoryInput,
  type CustomFieldDef,
  type CustomFieldInput,
  type CustomValues,
  MasterRepository,
  type Unit,
  type UnitInput,
} from './items/masterRepository';
export { type SalePriceUpdate, setSalePrices } from './items/salePrices';
export {
  type UnitConversionInput,
  type UnitConversionPair,
  UnitConversionRepository,
} from './items/unitConversionRepository';
export { isRecordSent, readUpload, type WaitingPicture, waitingPictures } from './items/uploadQueue';
export { claimedTax } from './ledger/claimedTax';
export {
  type EndEffects,
  endEffectsQuery,
  type MovedMoney,
  mapEndEffects,
  type StayingPayment,
} from './ledger/endEffects';
export {
  type JournalInput,
  type JournalLineInput,
  journalLineInput,
  type WriteContext,
  writeJournal,
} from './ledger/journalWriter';
export { LedgerQueries, type RejectedDocument, type StockPlace } from './ledger/ledgerQueries';
export {
  accountOpeningRules,
  mapOpeningLines,
  mapOpeningState,
  type OpeningInput,
  type OpeningRules,
  type OpeningState,
  openingLinesQuery,
  restateOpening,
} from './ledger/openingRestate';
export { PostingRepository } from './ledger/postingRepository';
export {
  companyPointRowsQuery,
  invoiceEarnedQuery,
  type LoyaltyCards,
  type LoyaltyHistoryRow,
  type LoyaltyPartyFilter,
  type LoyaltyPartyRow,
  type LoyaltyTxn,
  loyaltyBalanceQuery,
  loyaltyCardsQuery,
  loyaltyPartiesCountQuery,
  loyaltyPartiesQuery,
  mapLoyaltyCards,
  mapLoyaltyHistory,
  mapLoyaltyParties,
  mapLoyaltyTransactions,
  mapPointRows,
  mapRedeemed,
  mapRowsByParty,
  partyTransactionsQuery,
  type RecentLoyalty,
  type RedeemedSale,
  recentLoyaltyQuery,
  redeemedSalesQuery,
} from './parties/loyaltyQueries';
export { type LoyaltyAdjustInput, LoyaltyNoteRequiredError, LoyaltyRepository } from './parties/loyaltyRepository';
export {
  type AddressInput,
  type AddressListEdit,
  addressJson,
  editedAddresses,
  type PartyAddress,
  type StoredAddress,
  toAddress,
} from './parties/partyAddress';
export { PARTY_BALANCE_SQL } from './parties/partyBalance';
export {
  createPartyGroup,
  deletePartyGroup,
  mapPartyGroups,
  type PartyGroup,
  type PartyGroupInput,
  partyGroupNamed,
  partyGroupNamesQuery,
  partyGroupsQuery,
  reorderPartyGroups,
} from './parties/partyGroups';
export {
  mapParties,
  mapParty,
  mapPartyOrNull,
  mapPartyTotals,
  mapPartyWindow,
  type Party,
  type PartyFilter,
  type PartyListRow,
  type PartyTotals,
  partiesCountQuery,
  partiesQuery,
  partyNamesQuery,
  partyQuery,
  partySearch,
  partyTotalsQuery,
} from './parties/partyList';
export { type PartyRate, type PartyRateOwner, PartyRateRepository, type RateSide } from './parties/partyRateRepository';
export {
  type PartyDuplicate,
  type PartyDuplicateInput,
  PartyInUseError,
  type PartyOpeningInput,
  type PartyOpeningState,
  PartyRepository,
  type PartySaveInput,
} from './parties/partyRepository';
export {
  PartyTransactions,
  type PartyTxnOptions,
  type PartyTxnRow,
  partyTxnStatuses,
} from './parties/partyTransactions';
export {
  type BillReceiptRow,
  billReceiptsQuery,
  linkedHere,
  linksQuery,
  mapBillReceipts,
  mapLinks,
  mapOpenBills,
  mapUnused,
  type OpenBillRow,
  openBillsQuery,
  ownLinks,
  type PaymentLinkRow,
  unusedByPartyQuery,
} from './payments/allocations';
export {
  type BillDiscounts,
  billDiscountsQuery,
  discountsInCreditQuery,
  mapBillDiscounts,
  mapDiscounts,
  type PaymentDiscount,
} from './payments/discounts';
export { mapPartyAccount, partyAccountQuery } from './payments/partyAccount';
export { mapPayment, mapPaymentOrNull, type Payment, type PaymentKind, paymentQuery } from './payments/payment';
export {
  mapPaymentListRow,
  mapPaymentTotals,
  mapPaymentWindow,
  type PaymentListFilter,
  type PaymentListRow,
  type PaymentTotals,
  paymentConditions,
  paymentsCountQuery,
  paymentsFrom,
  paymentsQuery,
  paymentTotalsQuery,
} from './payments/paymentList';
export { PaymentRepository } from './payments/paymentRepository';
export { paymentUnusedSql, unusedOnDaySql } from './payments/unused';
export {
  type AssetInput,
  type AssetKind,
  type CompanyAsset,
  type PrintCustomValue,
  type PrintItemDetail,
  PrintingRepository,
} from './printing/printingRepository';
export { rollBackBillLink, rollBackChange, rollBackDocument, rollBackDocumentLink } from './rejections/documents';
export { buildDraftFromRejected, type Draft, draftIdOf, insertStatement } from './rejections/draftFromRejected';
export { joinReason, keepRefused } from './rejections/kept';
export { rollBackPartyOpening, rollBackPayment, rollBackTransfer } from './rejections/money';
export {
  customValueRows,
  type Notice,
  noticeOfBillLink,
  noticeOfMissing,
  noticeOfPartyOpening,
  noticeOfRecord,
  noticeOfStock,
  type RecordTable,
  readRecord,
  recordTables,
} from './rejections/noticeContents';
export {
  customValuesOfRefused,
  isRecreatedDraft,
  keptRows,
  mapOpenNotices,
  markTold,
  noticeOfDraft,
  type OpenNotice,
  openNoticeQuery,
  openNoticesQuery,
  recreateAsDraft,
  removeNoticesOfDrafts,
  resolveCopied,
  resolveNotice,
} from './rejections/notices';
export { isChangeRejection, nameFromPayload, opFromPayload, stockOpsFromPayload } from './rejections/payload';
export {
  doneTwiceReasons,
  NEEDS_REFUSED,
  needsAttention,
  OTHER_RECORD,
  onlyInforms,
  type RefusalReason,
  type RejectionReason,
  rejectionReasons,
} from './rejections/reasons';
export { type RefusedRecord, refusedNamesQuery, refusedRecord } from './rejections/refusedRecord';
export { RejectionHandler } from './rejections/rejectionHandler';
export { addNotice, type RollBack, removeEntries, removeRows, type Which } from './rejections/rollBack';
export { type SettledAgain, settledAgain } from './rejections/settledAgain';
export { rollBackStockEvent, rollBackStockTransfer } from './rejections/stock';
export { forgetOthersReports, type ReportCopy, readReportCopy, writeReportCopy } from './reports/reportCache';
export { accountsTables } from './schema/accounts';
export { assistantTables } from './schema/assistant';
export { type ColumnForm, CompanyTable, rowMeta } from './schema/columns';
export { companyTables } from './schema/company';
export { documentsTables } from './schema/documents';
export { itemsTables } from './schema/items';
export { localTables } from './schema/local';
export { partiesTables } from './schema/parties';
export { paymentsTables } from './schema/payments';
export { AppSchema, columnForm, type TableName, tableColumns } from './schema/schema';
export { stockTables } from './schema/stock';
export { syncTables } from './schema/sync';
export { taxesTables } from './schema/taxes';
export {
  type BatchSerialLine,
  type BatchSerialProblem,
  batchFields,
  batchSnapshot,
  type LineBatch,
  lineBatchId,
  namedBatch,
  parseBatchSnapshot,
  parseSerialNos,
  type ResolvedBatchSerial,
  resolveBatchSerials,
  storedBatch,
} from './stock/batches';
export {
  BatchSerialRepository,
  type BatchStock,
  batchDetails,
  type ItemTracking,
  type LastBill,
  readTrackedOpening,
  type SerialStock,
  type TrackedOpening,
} from './stock/batchSerialRepository';
export {
  type BatchToEnsure,
  ensureBatch,
  ensureBatches,
  ensureSerial,
  ensureSerials,
  type SerialMovement,
  type SerialMovementSource,
  serialReversal,
  writeSerialMovements,
} from './stock/batchWriters';
export { correctBatches, type ReceivingEntry } from './stock/correctedBatches';
export { branchStockQuery, type GodownStock, mapBranchStock } from './stock/godownStock';
export { type GodownMove, ItemCost, type ItemCostData } from './stock/itemCost';
export { ItemTransactions, type ItemTxnOptions, type ItemTxnRow } from './stock/itemTransactions';
export { onHandSql, packedQuery, wholePiecesSql } from './stock/onHand';
export { withPresentBatches } from './stock/presentBatches';
export { soleOpening } from './stock/soleOpening';
export { type StockMovementInput, writeStockMovements } from './stock/stockMovements';
export {
  godownMovesQuery,
  type ItemMovement,
  itemsMovesQuery,
  type MovementsRange,
  mapLowest,
  mapLowestByItem,
  mapMovements,
  mapReserved,
  movementsQuery,
  type ReservedLine,
  type ReservedStock,
  reservedQuery,
  UNEXPLAINED,
} from './stock/stockQueries';
export {
  type BatchQuantity,
  type OpeningStockInput,
  type StockAdjustmentInput,
  StockRepository,
  type TrackedStockEntry,
} from './stock/stockRepository';
export {
  type StockTransferFilter,
  type StockTransferListRow,
  StockTransferRepository,
  type StockTransferView,
  type StockTransferViewLine,
  type TransferItemOption,
} from './stock/stockTransferRepository';
export { Hlc, mapMeta, type RowMeta } from './store/clock';
export {
  type ColumnFilter,
  type ColumnFilterOptions,
  type ColumnFilters,
  columnFilterSql,
  isNumberText,
} from './store/columnFilter';
export type {
  CompanyDatabase,
  DbReader,
  DbTransaction,
  QueuedChange,
  QueuedTransaction,
  Row,
  SqlValue,
  SyncConnector,
  SyncCredentials,
  SyncStatus,
} from './store/database';
export { columnsOf, type FieldColumns, flag, trimmed } from './store/fieldColumns';
export { type IndiaTime, indiaTime } from './store/indiaTime';
export { jsonList, jsonTexts, readJson } from './store/jsonText';
export { assertLiveRow, RecordGoneError } from './store/liveRow';
export { nowIso } from './store/nowIso';
export { pastOf } from './store/pastOf';
export { readQuery } from './store/readQuery';
export { Repository } from './store/repository';
export { bool, day, dec, int, minor, num, realDec, str, text } from './store/rowReaders';
export {
  deleteRow,
  followRows,
  insertStamp,
  ownerOf,
  type RowOwner,
  type Stamps,
  updateRow,
  updateRows,
  updateStamp,
} from './store/rowStamp';
export { partiesNamed, phoneDigitsSql, phonePattern, plainPattern, searchAmount, searchPattern } from './store/search';
export { mapServiceTime, serviceTimeQuery } from './store/serviceTime';
export {
  assertColumns,
  type ColumnRecord,
  insertRows,
  insertSql,
  joinSql,
  raw,
  type SqlQuery,
  sql,
  sqlCodes,
  sqlInt,
  sqlList,
  updateSql,
} from './store/sql';
export { lastOperation, rowsAfter, type SyncedRow, syncedThrough } from './store/syncedThrough';
export { watchQuery } from './store/watchQuery';
export { mapRowCount, mapRowWindow, type RowWindow, windowSize } from './store/window';
export { type Author, currentAuthor, noteAuthor, type Origin, originOf } from './unsent/authors';
export { forgetSetAside, requeue, rowsSetAside, setAside } from './unsent/setAside';
export {
  type AwayWork,
  awayQuery,
  handoverDueQuery,
  mapAway,
  mapUnsent,
  queueQuery,
  unsentOfQuery,
  unsentPeople,
} from './unsent/waiting';
