export { useActivityScreen, useRecordHistory } from './activity/billingActivity';
export { billingActivityLabels } from './activity/billingActivityLabels';
export {
  type AnswerOptions,
  type AnswerPlace,
  argsFor,
  useCardUpdates,
  useNewest,
} from './assistant/answer/useAnswerCard';
export { useCardState } from './assistant/answer/useCardState';
export { type Habit, type Learning, useLearning } from './assistant/answer/useLearning';
export {
  billingCapabilities,
  billingCapabilityGuides,
  recordOpenCapability,
  reportRunCapability,
} from './assistant/billingCapabilities';
export {
  type CardFacts,
  type CompareFact,
  type CompareFactsState,
  compareFacts,
  createCompareFacts,
} from './assistant/compareFacts';
export { answerValue, compareView } from './assistant/compareView';
export { SPOKEN_NAME_MAX, spokenNameSchema, trimmedText, vocabularyOf } from './assistant/intentSchema';
export { foldName } from './assistant/names/foldName';
export {
  type AnswerOption,
  type AnswerPrompt,
  choicePrompt,
  nameOptions,
  searchPrompt,
} from './assistant/names/namePrompts';
export {
  type LearnedName,
  type NameCandidate,
  type NameResolution,
  type NameTarget,
  resolveName,
} from './assistant/names/resolveName';
export { searchNames } from './assistant/names/searchNames';
export { aliasOfPick, type ChosenName, chosenName, type NameChoice, settleName } from './assistant/names/settleName';
export { similarityTo, trigramSimilarity } from './assistant/names/trigramSimilarity';
export { type NameLists, useNameLists } from './assistant/names/useNameLists';
export { type MicPrompt, useMicPrompt } from './assistant/overlay/useMicPrompt';
export { type PhoneAssistantModel, usePhoneAssistant } from './assistant/overlay/usePhoneAssistant';
export { loadCashBankCard } from './assistant/record/cards/cashBankCard';
export { loadDocumentCard } from './assistant/record/cards/documentCard';
export { askedFigure, askLabels, dotted, moneyFigure, promoteAsk } from './assistant/record/cards/figures';
export { loadItemCard } from './assistant/record/cards/itemCard';
export { loadRecordCard } from './assistant/record/cards/loadRecordCard';
export { loadDuesCard, loadLoyaltyCard, loadPartyCard } from './assistant/record/cards/partyCards';
export {
  foundCard,
  type MaybeMetric,
  type RecordCard,
  type RecordLoadContext,
  type RecordLoadResult,
  recordGone,
} from './assistant/record/cards/recordCard';
export { lastDigits, matchDocNumber } from './assistant/record/matchDocNumber';
export {
  docTypeNav,
  isPaymentType,
  type RecordDocType,
  recordDocLabel,
  recordDocPath,
  recordDocTypes,
} from './assistant/record/recordDocTypes';
export { recordOpenGuide } from './assistant/record/recordOpenGuide';
export {
  nameRequired,
  RECORD_OPEN,
  type RecordAsk,
  type RecordKind,
  type RecordNameField,
  type RecordOpenArgs,
  recordAskGroups,
  recordAsks,
  recordKinds,
  recordNameKind,
  recordOpenSchema,
  recordScreens,
} from './assistant/record/recordOpenSchema';
export {
  pendingChoice,
  pickRecordDocType,
  pickRecordName,
  pickRecordScreen,
  planRecord,
  type RecordPlan,
  type RecordQuestion,
  type RecordTarget,
  recordIntent,
  recordPickAlias,
  requiredName,
} from './assistant/record/recordPlan';
export { type RecordQuestionView, recordQuestionView } from './assistant/record/recordQuestionView';
export { isInReach, type RecordReach, recordReach } from './assistant/record/recordReach';
export { type RecordAnswerModel, useRecordAnswer } from './assistant/record/useRecordAnswer';
export { fitReportIntent } from './assistant/report/fitReportIntent';
export {
  type NameField,
  nameFieldOf,
  nameFields,
  nameParamOf,
  nameParamType,
  paramTypeSlots,
} from './assistant/report/nameFields';
export {
  asOfDay,
  chosenIds,
  editQuestion,
  periodLabel,
  type QuestionEdit,
  questionEdited,
  questionFilters,
  questionIntent,
  questionLink,
  questionParams,
  questionPreset,
  type ReportQuestion,
  type TopQuestion,
} from './assistant/report/plannedQuestion';
export {
  type ChoiceChip,
  comparableFact,
  type ReadyReport,
  type ReportCardView,
  reportCardView,
} from './assistant/report/reportCardView';
export { answerMetrics, type ReportMetric, rankRows, TOP_ROWS } from './assistant/report/reportFigures';
export {
  choiceOf,
  fieldsToRead,
  habitAskKey,
  type MissingParam,
  missingParams,
  type PlanningInputs,
  periodOf,
  pickAlias,
  pickEnum,
  pickName,
  planReportAnswer,
  type ReportPlan,
  usualAsk,
} from './assistant/report/reportPlan';
export { optionText, type ParamPrompt, paramPrompt } from './assistant/report/reportPrompts';
export { reportRunGuide, reportRunRules } from './assistant/report/reportRunGuide';
export {
  paramsOfType,
  REPORT_RUN,
  type ReportRunArgs,
  reportRunAsks,
  reportRunPeriods,
  reportRunReportIds,
  reportRunSchema,
  reportRunStatuses,
  reportRunToggles,
  reportRunTopColumns,
} from './assistant/report/reportRunSchema';
export {
  type CardRun,
  RANKED_ROWS,
  type ReportRunState,
  reportErrorMessage,
  runForCard,
} from './assistant/report/runForCard';
export { useCardComparison } from './assistant/report/useCardComparison';
export { type ReportAnswerModel, useReportAnswer } from './assistant/report/useReportAnswer';
export { useReportPlan } from './assistant/report/useReportPlan';
export { type ComparedFact, type Comparison, reportCompare } from './assistant/reportCompare';
export {
  AssistantSettingsError,
  assistantSettingsAccess,
  assistantSettingsActions,
} from './assistant/settings/assistantSettingsActions';
export {
  type CreditsView,
  creditsText,
  creditsView,
  LOW_CREDIT_UNITS,
  type Unanswered,
  unanswered,
} from './assistant/settings/credits';
export { aliasKindLabel, type LearnedNameRow, learnedNameRows } from './assistant/settings/learnedNames';
export {
  RETENTION_MAX_DAYS,
  RETENTION_MIN_DAYS,
  RETENTION_PRESETS,
  retentionOptions,
  retentionValid,
  VAD_SILENCE_PRESETS,
  vadSilenceOptions,
} from './assistant/settings/presets';
export { type AssistantSettingsModel, useAssistantSettings } from './assistant/settings/useAssistantSettings';
export {
  AI_VOICE_LANGUAGES,
  aiLanguageLabel,
  type LanguageRow,
  languageRows,
  moveLanguage,
  toggleLanguage,
  type VoiceLanguage,
  voiceLanguages,
} from './assistant/settings/voiceLanguages';
export {
  BANK_NAME_MAX,
  type BankEditorForm,
  type BankTextField,
  bankToEditor,
  emptyBankEditor,
  hasBankDetails,
  openingMinor,
  validateBankEditor,
} from './cashbank/banks/bankForm';
export { type LastPaymentType, useLastPaymentType } from './cashbank/banks/lastPaymentType';
export { type PrintedBanks, printedBanksFor } from './cashbank/banks/printedBanks';
export { type BankAccountRow, useBankAccounts } from './cashbank/banks/useBankAccounts';
export { type BankEditor, type BankPrintSwitch, useBankEditor } from './cashbank/banks/useBankEditor';
export { bankBadges, useBanksScreen } from './cashbank/banks/useBanksScreen';
export { type CashBankTab, cashBankTabOf, cashBankTabs, useCashBankTab } from './cashbank/cashBankTabs';
export {
  type AccountEditorForm,
  accountToEditor,
  emptyAccountEditor,
  openingAmountMinor,
  validateAccountEditor,
} from './cashbank/chart/accountForm';
export { accountNameError, byName } from './cashbank/chart/accountNames';
export { type GroupOption, groupOptions, type LedgerOption, ledgerOptionsUnder } from './cashbank/chart/accountOptions';
export {
  type ChartBalance,
  type ChartFilter,
  type ChartRow,
  chartBalance,
  chartFilters,
  chartRows,
  costRevealingKeys,
  defaultExpanded,
  expandableKeys,
  sectionLabel,
} from './cashbank/chart/chartRows';
export { ledgerRefusal } from './cashbank/chart/ledgerRefusal';
export { accountName, accountWords, namedAccount, useNamedAccounts } from './cashbank/chart/systemAccounts';
export { type AccountEditor, useAccountEditor } from './cashbank/chart/useAccountEditor';
export { useChartOfAccounts } from './cashbank/chart/useChartOfAccounts';
export { chequeStatus, chequeTypeLabel, keyOf, reopenText, undoCorrectionText } from './cashbank/cheques/chequeText';
export { POST_DATED_KEY, usePostDatedCheques } from './cashbank/cheques/postDatedCheques';
export { type Cheque, type ChequesModel, useCheques } from './cashbank/cheques/useCheques';
export {
  type ExpenseCategory,
  type ExpenseCategoryForm,
  ExpenseGroups,
  type ExpenseType,
  emptyExpenseCategory,
  expenseCategories,
  expenseTypeLabel,
  expenseTypeOf,
  featureExpenseCategoryCodes,
  LOYALTY_REDEEMED_CODE,
  validateExpenseCategory,
} from './cashbank/expenses/expenseCategories';
export {
  type ExpenseItemForm,
  emptyExpenseItem,
  expenseItemFields,
  expenseItemToForm,
  validateExpenseItem,
} from './cashbank/expenses/expenseItemForm';
export {
  type ExpenseBillRow,
  expenseBillRow,
  expenseTotals,
  type LoyaltyRedeemedRow,
  loyaltyRedeemedRow,
} from './cashbank/expenses/expenseRows';
export { useExpenseCategoryEditor } from './cashbank/expenses/useExpenseCategoryEditor';
export { type SavedExpenseItem, useExpenseItemEditor } from './cashbank/expenses/useExpenseItemEditor';
export { type Expenses, useExpenses } from './cashbank/expenses/useExpenses';
export { tallyFailure, tallyOutcome, tallySetupFailures, tallyTestOutcome } from './cashbank/tally/tallyOutcomes';
export { useSaleTally } from './cashbank/tally/useSaleTally';
export { useTallyLink } from './cashbank/tally/useTallyLink';
export { useTallyTest } from './cashbank/tally/useTallyTest';
export { lockedRowMenu, type TxnRowMenu, txnRowMenu } from './cashbank/transactions/txnRowMenu';
export {
  type BankTxnRow,
  bankTxnLabel,
  bankTxnName,
  isTransferRow,
  orderLabel,
  type TxnScope,
  transferRowLabel,
  transferRowName,
  txnKindLabel,
  txnRowText,
  txnWhen,
} from './cashbank/transactions/txnText';
export { useCashInHand } from './cashbank/transactions/useCashInHand';
export {
  type TxnColumnId,
  type TxnFilters,
  txnFilterColumns,
  useTxnFilters,
} from './cashbank/transactions/useTxnFilters';
export { type TxnList, useTxnList } from './cashbank/transactions/useTxnList';
export { type StoredTransferView, storedTransferView } from './cashbank/transfers/storedTransferView';
export {
  documentDeletePerm,
  type TransferAccess,
  transferAccess,
  useTransferAccess,
} from './cashbank/transfers/transferAccess';
export {
  emptyTransferForm,
  TRANSFER_DESCRIPTION_MAX,
  type TransferForm,
  type TransferTarget,
  toTransferInput,
  transferBankFields,
  transferDateError,
  transferToForm,
  updatedCash,
  validateTransfer,
} from './cashbank/transfers/transferForm';
export {
  depositWithdrawMenu,
  dialogKindOf,
  type TransferDialogKind,
  transferDialogTitle,
  transferKindOf,
} from './cashbank/transfers/transferKinds';
export { useDeleteTransfer } from './cashbank/transfers/useDeleteTransfer';
export { type TransferDialog, useTransferDialog } from './cashbank/transfers/useTransferDialog';
export { useCloseWhenGone } from './cashbank/useCloseWhenGone';
export { useHsnSearch } from './cashbank/useHsnSearch';
export { utcToday } from './cashbank/utcToday';
export {
  type ConvertTarget,
  convertPath,
  convertTargets,
  fromParams,
  returnPath,
  returnTypeOf,
} from './documents/convert/convertPath';
export {
  isQuotation,
  type SourceLine,
  type SourceRowView,
  sourceRow,
  sourceState,
} from './documents/convert/sourceRow';
export { type BulkConvert, useBulkConvert } from './documents/convert/useBulkConvert';
export { type ReturnGoods, useReturnGoods } from './documents/convert/useReturnGoods';
export { type EditorActions, editorActions } from './documents/editor/actions/editorActions';
export { handScanner } from './documents/editor/actions/handScanner';
export { fieldSetter, headerActions } from './documents/editor/actions/headerActions';
export { lineActions, trackingActions } from './documents/editor/actions/lineActions';
export { discountAction, moneyActions } from './documents/editor/actions/moneyActions';
export {
  applyPartyRates,
  askForTracking,
  chosenTax,
  fillLine,
  openTrackDialog,
  pickActions,
  readPartyRates,
} from './documents/editor/actions/pickActions';
export { type ScanOutcome, scanActions } from './documents/editor/actions/scanActions';
export { secondUnitAction } from './documents/editor/actions/secondUnitAction';
export type { ConvertSources, EditorOptions, EditorPrefill, EditorTarget } from './documents/editor/editorTarget';
export { invoiceInBaseCurrency, lineInBaseCurrency } from './documents/editor/loading/baseCurrency';
export {
  billedPointsOf,
  editorFromInvoice,
  type FromInvoiceOptions,
  paidRowsOf,
  pointsOf,
} from './documents/editor/loading/editorFromInvoice';
export {
  asksPartial,
  billingOf,
  completedInPart,
  conversionReduced,
  type EditorSource,
  editorFromSources,
  type FromSourcesOptions,
} from './documents/editor/loading/editorFromSources';
export { followClock } from './documents/editor/loading/followClock';
export { inPieces } from './documents/editor/loading/inPieces';
export { isEditable } from './documents/editor/loading/isEditable';
export { itemIdsOf, readBilledItems, withItemFacts, withStockHints } from './documents/editor/loading/itemFacts';
export {
  asCharged,
  itemDisplayOf,
  itemPickFor,
  withoutCost,
  withUsedDetails,
} from './documents/editor/loading/itemPickFor';
export { godownOf, itemsOfCode, noteInactive } from './documents/editor/loading/itemsOfCode';
export { loadDocument } from './documents/editor/loading/loadDocument';
export { dayAndTime, newDocument, withDefaults } from './documents/editor/loading/newDocument';
export { type PartyRates, partyRatesOf, ratedPrice, rateSideOf } from './documents/editor/loading/partyRates';
export { pickerPrice } from './documents/editor/loading/pickerPrice';
export {
  buildItemPick,
  type ItemPick,
  type ItemPickOptions,
  lineTrackingOf,
  type PartyPick,
  partyPick,
} from './documents/editor/loading/picks';
export { openSourcesOf, readSources } from './documents/editor/loading/readSources';
export { restoreEditor } from './documents/editor/loading/restoreEditor';
export { roundedToday } from './documents/editor/loading/roundedToday';
export { onlyStillThere } from './documents/editor/loading/stillThere';
export { stockGodownOf, stockPlaceOf } from './documents/editor/loading/stockPlace';
export {
  type StoredDocument,
  stockWithOwn,
  storedDocumentOf,
  takenFrom,
} from './documents/editor/loading/storedDocument';
export { knownCharge, taxedToday, taxOfChoice } from './documents/editor/loading/taxedToday';
export { useLoading } from './documents/editor/loading/useLoading';
export { withComputedAgain } from './documents/editor/model/computedAgain';
export {
  dispatchEdit,
  firmLocked,
  modeLockReason,
  partyLockReason,
  withTermOf,
} from './documents/editor/model/editorDispatch';
export {
  type EditorFigures,
  editorChecks,
  editorFigures,
  keptPointsOf,
  linkedOn,
  loyaltyApplies,
} from './documents/editor/model/editorFigures';
export {
  createOpenEditor,
  type EditorSession,
  type EditorSurroundings,
  type OpenEditor,
  type OpenedDocument,
  openDocument,
  openedAs,
} from './documents/editor/model/editorSession';
export {
  atListPrices,
  billPricingOf,
  issuingFirm,
  roundingToday,
  termsInEffect,
  totalsSettingsOf,
} from './documents/editor/model/issuingFirm';
export { withKeptFields } from './documents/editor/model/keptFields';
export { KeyPause } from './documents/editor/model/keyPause';
export { mayLinkPayments, paymentsAgain } from './documents/editor/model/paymentsAgain';
export { type PlaceMove, placeMoveOf, usePlaceMove } from './documents/editor/model/placeMove';
export { noScans, type ScanResults, unbilledGoods, withBilledCodes } from './documents/editor/model/scanResults';
export { unlinkedDiscounts } from './documents/editor/model/unlinkedDiscounts';
export { type EditorSetup, useEditorSetup } from './documents/editor/model/useEditorSetup';
export { WorkQueue } from './documents/editor/model/workQueue';
export type {
  BatchApplyOptions,
  EditorAction,
  EditorCases,
  ExpenseItemPick,
  HeaderAction,
  LineAction,
  LineListAction,
  PaidRowAction,
} from './documents/editor/reducer/editorAction';
export { headerCases } from './documents/editor/reducer/headerCases';
export { changeLines, lineCases } from './documents/editor/reducer/lineCases';
export { lineListCases, newLineOf } from './documents/editor/reducer/lineListCases';
export {
  type BillPricing,
  listedLine,
  pricedLineOf,
  pricesOf,
  syncDiscount,
  withBatch,
  withSecondUnit,
  withUnit,
} from './documents/editor/reducer/linePrices';
export { commonReference, paidRowCases } from './documents/editor/reducer/paidRowCases';
export {
  costTextOf,
  itemTaxFields,
  priceListOf,
  retailOnly,
  taxChoiceFields,
  unitOffOf,
  withExpenseItem,
  withItem,
} from './documents/editor/reducer/pickedLine';
export { addPrefillLine, reduceEditor, reduceEditorAll } from './documents/editor/reducer/reduceEditor';
export {
  type BillToReturn,
  editorFromReturn,
  followingLinks,
  linkToBill,
  storedReturn,
} from './documents/editor/returns/editorFromReturn';
export {
  goodsKey,
  isAboveBillTotal,
  keepsItsGoods,
  linesAboveBilled,
  linesBeyondTheirPrice,
  linesNotBilled,
  returnedParts,
  returnsTheRest,
} from './documents/editor/returns/leftOfBill';
export { linesBelowReturned, linesWithReturns, type ReturnedLine } from './documents/editor/returns/returnedGoods';
export {
  offEach,
  type ReturnableLine,
  type ReturningBill,
  returningBillOf,
  withDiscountPerUnit,
} from './documents/editor/returns/returningBill';
export { type Shares, sharesOf, withReturnShares } from './documents/editor/returns/shares';
export { billedItemIds, isBilledBy, maySupplyTo, sameGoods, tiedToBill } from './documents/editor/returns/tiedToBill';
export { type DoubtfulSerial, doubtfulSerials } from './documents/editor/saving/doubtfulSerials';
export {
  type EditorSaveResult,
  type SaveAnswers,
  type SaveQuestion,
  saveErrorOf,
} from './documents/editor/saving/editorSaveResult';
export { runFollowUps } from './documents/editor/saving/followUps';
export { nameBatches } from './documents/editor/saving/nameBatches';
export { figuresOf, mergesSameItem, persist } from './documents/editor/saving/persist';
export { saveActions, switchSetting } from './documents/editor/saving/saveActions';
export {
  cannotSaveReason,
  nextSaveQuestion,
  saveQuestionTitles,
  silenceLowStock,
} from './documents/editor/saving/saveQuestions';
export { blankLine, type EditorLine } from './documents/editor/state/editorLine';
export {
  addressText,
  advanceOnBill,
  docFirmLocked,
  editorTitle,
  findByScannedCode,
  firmPickerShown,
  gstSides,
  type IssuingFirm,
  isAdvanceRow,
  isIntraState,
  legacyPaidRows,
  loyaltyPointsOf,
  needsParty,
  paidAboveTotalText,
  paidAsWhole,
  paidInFull,
  paidOnBill,
  paysOut,
  paysWhole,
  purchaseTaxFree,
  sells,
  takesPoints,
  takesReceived,
  takesShipping,
  takesWholeTotal,
  taxModeOf,
  withoutUnusedMoney,
} from './documents/editor/state/editorRules';
export {
  type BilledPoints,
  type BillLinkEntry,
  type BlankEditorOptions,
  blankEditor,
  type EditorConversion,
  type EditorState,
  type EditorTerms,
  SHIPPING_ADDRESS_MAX,
  snapshotEditor,
  termsOfToday,
} from './documents/editor/state/editorState';
export {
  blankFields,
  enteredFields,
  type FormFields,
  filledFields,
  type NumberTexts,
} from './documents/editor/state/formFields';
export { nextLineKey, reserveLineKey } from './documents/editor/state/lineKey';
export {
  batchesBeside,
  bearsGst,
  countsAs,
  factorIn,
  findLine,
  isGstCode,
  isLiveLine,
  isWipedCharge,
  lineNumbers,
  lineTaxes,
  lineTaxRate,
  perLine,
  qtyOfSerials,
  serialsBeside,
  withOwnSerials,
  withQuickLine,
} from './documents/editor/state/lineNumbers';
export {
  discountText,
  gstRateText,
  inPaise,
  lineQtyText,
  paiseAsRupees,
  shownPrice,
  shownRupees,
  shownUnitPrice,
  twoPlaces,
  twoPlacesOrBlank,
  unitPriceText,
} from './documents/editor/state/numberTexts';
export { blankPaidRow, type PaidRow, TYPED_REFERENCE_MAX } from './documents/editor/state/paidRow';
export { isSameContent, sameEditor } from './documents/editor/state/sameEditor';
export { switchedGst } from './documents/editor/state/switchedGst';
export {
  batchOrNone,
  notInStockFields,
  storedBatchesOf,
  takesStoredBatch,
  typedOf,
  withTypedCell,
} from './documents/editor/state/typedBatch';
export { type BilledItem, billedItems, linesBeyondStock, lowStockItems } from './documents/editor/totals/billedStock';
export {
  type ComputedTotals,
  computeTotals,
  type EditorTotals,
  type LineTotal,
  movedRoundOff,
  type TotalsErrorId,
  type TotalsSettings,
  totalsFields,
  typedRoundOff,
} from './documents/editor/totals/computeTotals';
export { linesWithSpareDecimals } from './documents/editor/totals/qtyDecimals';
export {
  billLinksInput,
  type DocumentInputOptions,
  receivedRowsInput,
  toDocumentInput,
  toLineInput,
} from './documents/editor/totals/toDocumentInput';
export {
  type EditorCheck,
  type EditorErrors,
  type EditorField,
  editorCheckOf,
  type LineField,
  lineErrors,
  lineFields,
  type PaidRowField,
  receivedCheck,
  totalReceived,
  type ValidateEditorOptions,
  validateEditor,
} from './documents/editor/totals/validateEditor';
export { type DocumentEditor, documentEditorShortcuts, useDocumentEditor } from './documents/editor/useDocumentEditor';
export { type EditorDrawing, errorReaders } from './documents/editor/view/editorDrawing';
export { type EditorFields, editorFields, type FieldFacts } from './documents/editor/view/editorFields';
export { formGroups } from './documents/editor/view/formGroups';
export { type LineColumns, lineColumnsOf, type ShownColumns } from './documents/editor/view/lineColumns';
export {
  chargeRows,
  creditWarningOf,
  lacksGstin,
  loyaltyGroup,
  moneyDates,
  receivedGroup,
  roundOffGroup,
  summaryGroup,
} from './documents/editor/view/moneyGroups';
export { type UnitNote, unitNoteOf } from './documents/editor/view/unitNote';
export { useEditorFigures } from './documents/editor/view/useEditorFigures';
export { type EditorRecords, useEditorRecords } from './documents/editor/view/useEditorRecords';
export { useEditorSearches } from './documents/editor/view/useEditorSearches';
export { useBatchSerial, useLineChoices } from './documents/editor/view/useLineChoices';
export {
  type LineView,
  lineIsTaxed,
  lineTotalsByKey,
  lineViewsOf,
  useLineViews,
} from './documents/editor/view/useLineViews';
export { useNamesakes } from './documents/editor/view/useNamesakes';
export { useUnchanged } from './documents/editor/view/useUnchanged';
export { docTypeLabels, familyLabels } from './documents/labels';
export {
  linkCandidateTypes,
  linkDuringLabel,
  linkRowError,
  linkTypeLabel,
  matchesLinkSearch,
} from './documents/links/linkAmounts';
export {
  type LinkCandidateRow,
  type LinkPaymentArgs,
  type LinkPaymentModel,
  useLinkPayment,
} from './documents/links/useLinkPayment';
export { type ChangeView, type ComparisonPeriod, changeView, previousPeriod } from './documents/list/comparison';
export {
  type HubTab,
  purchasesHubTabOf,
  salesHubTabOf,
  useHubTab,
  usePurchasesHub,
  useSalesHub,
} from './documents/list/hubs';
export {
  type ChangeList,
  listCommandsFor,
  purchasesListCommands,
  type SalesListState,
  salesListCommands,
  useListState,
} from './documents/list/listStore';
export { type DocRowTexts, docRowTexts, type ListedDocument } from './documents/list/rowTexts';
export {
  billNoOf,
  isTableDocType,
  type SaleRowCells,
  type SalesColumnId,
  salesColumnLabel,
  salesFilterColumns,
  salesRowCells,
  salesTableColumns,
} from './documents/list/salesColumns';
export { type SalesExportInput, salesExportPreset } from './documents/list/salesExportPreset';
export { useListEditors } from './documents/list/useListEditors';
export { useListFilter } from './documents/list/useListFilter';
export { useListSelection } from './documents/list/useListSelection';
export { useListTotals } from './documents/list/useListTotals';
export {
  purchasesListShortcuts,
  type SalesList,
  type SalesListArgs,
  salesListShortcuts,
  usePurchasesList,
  useSalesList,
} from './documents/list/useSalesList';
export { useSalesListExport, useSalesListExportAllowed } from './documents/list/useSalesListExport';
export { useSourceRows } from './documents/list/useSourceRows';
export {
  fromFailedHandOut,
  fromHandOut,
  type NumberGap,
  type NumberNotice,
  type NumberRefusal,
  type NumberTake,
  type OfflineFacts,
  offlineNotice,
  offlinePath,
  offlineRefusal,
  parseTyped,
} from './documents/numbering/numberTake';
export { ownerKey, type PrefixChoice, prefixInEffect, type SeriesOwner } from './documents/numbering/prefixInEffect';
export {
  type BillNumbering,
  type NumberBox,
  type NumberedRecord,
  useBillNumbering,
} from './documents/numbering/useBillNumbering';
export { useEachMinute } from './documents/numbering/useEachMinute';
export {
  type DeviceRemoval,
  deviceTime,
  LOST_DEVICE_SKIP_MAX,
  type NumberingDevices,
  type NumberingDeviceView,
  parseSkip,
  useNumberingDevices,
} from './documents/numbering/useNumberingDevices';
export {
  answeredInTime,
  HAND_OUT_TIMEOUT_MS,
  HandOutTimeout,
  PROBE_INTERVAL_MS,
  useReachable,
} from './documents/numbering/useReachable';
export {
  type DocTermDraft,
  TERMS_BODY_MAX,
  TERMS_TITLE_MAX,
  termsFor,
  validateDocTerm,
} from './documents/settings/docTermRules';
export {
  newPrefixProblem,
  PREFIX_MAX,
  PREFIX_TYPES,
  type PrefixTypeRow,
  prefixTypeRows,
  SUGGESTION_HINT,
} from './documents/settings/prefixRules';
export { useAdditionalChargesSettings } from './documents/settings/useAdditionalChargesSettings';
export { useDocTerms } from './documents/settings/useDocTerms';
export { useListWrite } from './documents/settings/useListWrite';
export {
  TERM_NAME_MAX,
  usePaymentTermsSettings,
  validatePaymentTerm,
} from './documents/settings/usePaymentTermsSettings';
export { positionOf, useStoredList, withEdit } from './documents/settings/useStoredList';
export { useTransactionPrefixes } from './documents/settings/useTransactionPrefixes';
export { useDocAccess } from './documents/useDocAccess';
export { type DocumentRules, useDocumentRules } from './documents/useDocumentRules';
export { endFailure } from './documents/view/endFailure';
export {
  type RevisionLine,
  revisionView,
  type SaleViewLine,
  type SaleViewRecord,
  saleViewRecord,
} from './documents/view/saleViewRecord';
export { storedPrintPath, storedViewPath } from './documents/view/storedPaths';
export { type DocRowAction, type DocRowMenuItem, useDocRowMenu } from './documents/view/useDocRowMenu';
export {
  type DocRef,
  type EndResult,
  type SaleActions,
  type SaleActionsOptions,
  useSaleActions,
} from './documents/view/useSaleActions';
export { type SaleCommands, type SaleCommandsOptions, useSaleCommands } from './documents/view/useSaleCommands';
export { type SaleViewModel, useSaleView } from './documents/view/useSaleView';
export { useStoredDocument, type WatchedDocument } from './documents/view/useStoredDocument';
export { dashboardQueries } from './home/dashboardQueries';
export {
  type DashboardFigures,
  type DashboardStat,
  dashboardStats,
  minorToAmount,
  pendingTone,
  statColumns,
} from './home/dashboardStats';
export { greetingFor, useGreeting } from './home/greeting';
export { type DashboardLink, type DashboardModel, type QuickAction, useDashboard } from './home/useDashboard';
export { type HealthRecord, useHealth } from './home/useHealth';
export {
  adjustmentErrors,
  adjustmentToWrite,
  adjustmentUnits,
  blankAdjustment,
  changeAdjustment,
  type StockAdjustment,
  type StockAdjustValues,
  signedDelta,
} from './items/actions/stockAdjustment';
export { useItemActions } from './items/actions/useItemActions';
export { type ItemCommands, useItemCommands } from './items/actions/useItemCommands';
export { type StockAdjustForm, useStockAdjustForm } from './items/actions/useStockAdjustForm';
export { bookedPrice, type GstScheme, noGst } from './items/bookedPrice';
export { customFieldDisplay, type ShownCustomField } from './items/detail/customFieldDisplay';
export { fifoStockValue, godownsInUse, reservedByGodown, reservedIn, valuationDay } from './items/detail/itemStock';
export {
  type ItemTxnText,
  type ItemTxnTextOptions,
  itemTxnPath,
  itemTxnSheetRows,
  itemTxnTarget,
  itemTxnText,
  itemTxnTypeLabel,
} from './items/detail/itemTxnText';
export { marginOf, marginOfItem } from './items/detail/margin';
export { movementLabel, movementText } from './items/detail/movementText';
export { type ItemDetail, useItemDetail } from './items/detail/useItemDetail';
export { type ItemTransactionList, type ListedItemTxn, useItemTransactions } from './items/detail/useItemTransactions';
export {
  changeItemForm,
  fieldsWithDependents,
  pricingFromMrp,
  withCategory,
  withItemKind,
  withTracking,
} from './items/editor/changeItemForm';
export { counterPrice, type PriceField, priceInclusiveField, withoutTax } from './items/editor/counterPrice';
export { duplicateFields, formCustomValues, formToFields, itemChanges } from './items/editor/itemColumns';
export {
  ITEM_HELP_PREFIX,
  type ItemField,
  type ItemSection,
  itemFieldMeta,
  itemFieldSection,
} from './items/editor/itemFieldMeta';
export {
  blankItemForm,
  conversionOf,
  type ItemForm,
  itemToForm,
  keepsStock,
  kindOfItem,
  namedOpening,
  openingBatchOf,
  secondaryOf,
  serialFactorOf,
  withOpeningExcess,
  withRoomForNames,
} from './items/editor/itemForm';
export { mapItemTaxOptions, withItemTax } from './items/editor/itemTaxOptions';
export { loadItemForm, loadOpening } from './items/editor/loadItemForm';
export { piecesInStock, withOpeningNames } from './items/editor/openingNames';
export {
  changesLockedStock,
  costHints,
  isLockedAndUnchanged,
  movedSince,
  type OpeningStockRecord,
  openingStockToRecord,
  usualCost,
  withOpeningOf,
} from './items/editor/openingStock';
export { recountOf, recountsPacks } from './items/editor/recount';
export { type ItemFormTab, itemFormTabs, shownItemFields, tabOfErrors } from './items/editor/shownItemFields';
export { bothWays, factorInvertedFor, factorOf, offeredFactors, typedFactor } from './items/editor/unitFactor';
export { useImmediateWrites } from './items/editor/useImmediateWrites';
export { useItemChoices } from './items/editor/useItemChoices';
export { type ItemEditor, itemEditorShortcuts, useItemEditor } from './items/editor/useItemEditor';
export { useItemFieldTexts } from './items/editor/useItemFieldTexts';
export { type ItemEditorTarget, useItemForm } from './items/editor/useItemForm';
export { useOpeningTracking } from './items/editor/useOpeningTracking';
export { useStoredItemForm } from './items/editor/useStoredItemForm';
export { type ItemFormCheck, type ItemFormKey, validateItemForm } from './items/editor/validateItemForm';
export { writeItemForm } from './items/editor/writeItemForm';
export {
  defaultItemsFilter,
  effectiveItemsFilter,
  effectiveSort,
  type ItemsFilter,
  type ItemsTab,
  isFilterActive,
  isItemListTab,
  itemsTabs,
  kindForTab,
  sortOptions,
  stockFilterOptions,
} from './items/hub/itemsFilter';
export {
  type ItemsHubState,
  itemsHubCommands,
  itemsHubShortcuts,
  itemsHubStore,
  useItemsHubState,
} from './items/hub/itemsHubStore';
export { chosenGodown, useItemsGodown } from './items/hub/useItemsGodown';
export { type ItemsHub, type ListedItem, useItemsHub } from './items/hub/useItemsHub';
export { itemEditorPath } from './items/itemEditorPath';
export { itemFieldLabels, useItemFieldLabels } from './items/itemFieldLabels';
export { type MasterResult, removeMaster } from './items/masters/masterResult';
export { type Category, useCategories } from './items/masters/useCategories';
export { useRemoveMaster } from './items/masters/useRemoveMaster';
export { type Unit, useUnits } from './items/masters/useUnits';
export {
  UNIT_CODE_MAX,
  type UnitDraft,
  unitCodeOf,
  unitDecimalOptions,
  validateUnit,
} from './items/masters/validateUnit';
export {
  commitPictures,
  draftPictures,
  hasPictureChanges,
  noPictureChanges,
  type PictureDraft,
  withoutPicture,
  withPicture,
} from './items/pictures/pictureDraft';
export { imageDataUri, type PictureView, toView } from './items/pictures/pictureView';
export {
  checkPrepared,
  MAX_FULL_BYTES,
  MAX_PICK_BYTES,
  MAX_THUMB_CHARS,
  PrepareError,
  pickPhotos,
  prepareImage,
} from './items/pictures/prepareImage';
export { type ItemImageDraft, useItemImageDraft } from './items/pictures/useItemImageDraft';
export { useImageUsage, useItemImages, usePictureSrc, usePicturesAccess } from './items/pictures/useItemImages';
export { canCreateKind, type ItemKind, newItemKind, parseSellKind, type SellKind } from './items/sellKind';
export { stockStatus, stockStatusBadge, withoutStock } from './items/stockStatus';
export { type QtyFormat, useQtyFormat } from './items/useQtyFormat';
export { type BalanceView, balanceView, rupees } from './parties/balanceView';
export { openingView, partyFacts } from './parties/detail/partyFacts';
export { type PartyActions, usePartyActions } from './parties/detail/usePartyActions';
export { type PartyDetailView, usePartyDetail } from './parties/detail/usePartyDetail';
export { usePartyStatementExport } from './parties/detail/usePartyStatementExport';
export { type PartyTransactionList, usePartyTransactions } from './parties/detail/usePartyTransactions';
export {
  type PartyEditorTarget,
  partyEditorShortcuts,
  partyEditorTabs,
  useOpenNewPartyTab,
  usePartyEditorTabs,
} from './parties/editor/partyEditorTabs';
export { canAddShipping, partyEdits } from './parties/editor/partyEdits';
export { type PartyField, partyFieldMeta, partyFieldSection } from './parties/editor/partyFieldMeta';
export {
  type AddressForm,
  blankAddress,
  blankPartyForm,
  openingSidesFor,
  type PartyForm,
  partyLimits,
  partyToForm,
  withPartyField,
} from './parties/editor/partyForm';
export { type PartyErrorKey, partySaveErrors, validatePartyForm } from './parties/editor/partyFormCheck';
export { partyChanges, partyCustomValues, partyFormToFields, partyOpeningInput } from './parties/editor/partyFormSave';
export { useDuplicateWarning } from './parties/editor/useDuplicateWarning';
export { type PartyEditor, usePartyEditor } from './parties/editor/usePartyEditor';
export { useStoredPartyForm } from './parties/editor/useStoredPartyForm';
export { failedWrite } from './parties/failedWrite';
export { GROUP_NAME_MAX, validateGroupName } from './parties/groups/groupName';
export { useGroupEditor } from './parties/groups/useGroupEditor';
export { type PartyGroups, usePartyGroups } from './parties/groups/usePartyGroups';
export {
  defaultPartiesFilter,
  isPartiesFilterActive,
  kindFilterOptions,
  type PartiesFilter,
  type PartiesTab,
  partiesTabs,
  partySortOptions,
  statusFilterOptions,
} from './parties/list/partiesFilter';
export {
  type PartiesHubState,
  partiesHubCommands,
  partiesHubStore,
  usePartiesHubState,
} from './parties/list/partiesHubStore';
export { type PartiesHub, partiesHubShortcuts, usePartiesHub } from './parties/list/usePartiesHub';
export { loyaltyKeys, loyaltyRules } from './parties/loyalty/loyaltyRules';
export {
  availableByParty,
  type LoyaltyTxnRow,
  matchesLoyaltyTxn,
  partyLoyaltyTxns,
} from './parties/loyalty/loyaltyTxns';
export {
  checkLoyaltyWizard,
  earnExample,
  type LoyaltyField,
  type LoyaltyStep,
  type LoyaltyWizardValues,
  loyaltyStepFields,
  redeemExample,
  stepErrors,
  wizardFromSettings,
} from './parties/loyalty/loyaltyWizard';
export { useAvailablePoints } from './parties/loyalty/useAvailablePoints';
export {
  type LoyaltyAdjust,
  type LoyaltyAdjustValues,
  type NamedParty,
  useLoyaltyAdjust,
} from './parties/loyalty/useLoyaltyAdjust';
export { type LoyaltyPage, type LoyaltyPartyRow, useLoyaltyPage } from './parties/loyalty/useLoyaltyPage';
export { type LoyaltyParty, type LoyaltyTxnView, useLoyaltyParty } from './parties/loyalty/useLoyaltyParty';
export { useLoyaltySettings } from './parties/loyalty/useLoyaltySettings';
export { type LoyaltySetup, useLoyaltySetup } from './parties/loyalty/useLoyaltySetup';
export { usePointsShare } from './parties/loyalty/usePointsShare';
export { addressLine, dialable } from './parties/partyContact';
export { partyEditorPath } from './parties/partyEditorPath';
export { gstTypeLabel, gstTypeOptions, initials, kindLabel, partyKindOptions } from './parties/partyLabels';
export type { LoyaltyHistoryRow, PartyDuplicate, PartyGroup, PartyListRow, PartyTxnRow } from './parties/partyRecords';
export { type PartySettings, usePartySettings } from './parties/partySettings';
export { useLiveParty } from './parties/useLiveParty';
export { editorFromPayment } from './payments/editor/editorFromPayment';
export { aboveOwed, billsElsewhere, isOpenElsewhere, owedView } from './payments/editor/owedView';
export {
  type BillSummaryRow,
  countedMinor,
  linkedTotalMinor,
  type PaymentSummary,
  receivedMinor,
  rowCap,
  settlesMinor,
  summarizePayment,
  toMinor,
} from './payments/editor/paymentAmounts';
export { restorePayment, snapshotPayment } from './payments/editor/paymentDraft';
export { partyNameOf, paymentForm, readPaymentForm } from './payments/editor/paymentForm';
export { paymentFormActions } from './payments/editor/paymentFormActions';
export { paymentSaveActions } from './payments/editor/paymentSaveActions';
export {
  billsAtHand,
  fillPayment,
  followBills,
  followDay,
  freshPaymentSession,
  type OpenPayment,
  openPayment,
  type PaymentEditorOptions,
  type PaymentSession,
  type PaymentSurroundings,
  paymentBillsQuery,
  paymentChanged,
  seedPayment,
  settlePresetBill,
} from './payments/editor/paymentSession';
export {
  bankOfMode,
  blankPayment,
  fixedLinks,
  type PaymentEditorState,
  type PaymentEditorTarget,
  type PaymentSeed,
  paymentChequeLock,
  paymentFirm,
  paymentTitle,
} from './payments/editor/paymentState';
export { type PaymentEditorAction, reducePayment } from './payments/editor/reducePayment';
export { paymentLinksInput, toPaymentInput } from './payments/editor/toPaymentInput';
export { type PaymentEditorModel, paymentEditorShortcuts, usePaymentEditor } from './payments/editor/usePaymentEditor';
export { usePaymentBills, usePaymentLoading, usePaymentSeeding } from './payments/editor/usePaymentSeeding';
export { useShownBills } from './payments/editor/useShownBills';
export {
  type PaymentCheck,
  type PaymentErrorKey,
  type PaymentRowField,
  validatePayment,
} from './payments/editor/validatePayment';
export { finalizeMessage } from './payments/finalizeMessage';
export {
  type PaymentsListState,
  paymentsListCommands,
  paymentsListCommandsFor,
  usePaymentsListState,
} from './payments/list/paymentsListStore';
export {
  type ListedPayment,
  type PaymentsList,
  paymentRowTexts,
  paymentsListShortcuts,
  paymentsOutListShortcuts,
  usePaymentsList,
} from './payments/list/usePaymentsList';
export { type PaymentLabels, paymentLabels } from './payments/paymentLabels';
export { type PaymentAccess, usePaymentAccess } from './payments/usePaymentAccess';
export {
  type PaymentActions,
  type PaymentActionsOptions,
  type PaymentCommandResult,
  type PaymentRef,
  usePaymentActions,
} from './payments/usePaymentActions';
export { type PaymentView, paymentViewRecord } from './payments/view/paymentViewRecord';
export { type PaymentViewModel, usePaymentView } from './payments/view/usePaymentView';
export { dataUri, type FirmPictures, mapFirmAssets, useFirmAssets } from './printing/firmAssets';
export {
  type BarcodeField,
  type BarcodeFieldContext,
  barcodeAmount,
  barcodeBatchFields,
  barcodeFieldName,
  barcodeFields,
  barcodeFieldText,
  barcodeFieldValue,
} from './printing/labels/barcodeFields';
export {
  BARCODE_SLOTS,
  type BarcodeForm,
  type BarcodeFormAction,
  type BarcodeLines,
  type BarcodePick,
  type BarcodeSlot,
  barcodeFormLabel,
  barcodeLastLinesOf,
  barcodePendingPick,
  blankBarcodeForm,
  defaultBarcodeLines,
  parseBarcodeLastLines,
  pickForField,
  reduceBarcodeForm,
} from './printing/labels/barcodeForm';
export { assignBarcodeCode, type BarcodeItem, barcodeItemOf } from './printing/labels/barcodeItem';
export {
  type BarcodeBrand,
  type BarcodeOutput,
  barcodeBrandLabel,
  barcodeFileBase,
  barcodePrinterBrands,
  generateBarcodeOutput,
  takesTspl,
} from './printing/labels/barcodeOutput';
export {
  type BarcodeBatchSelect,
  barcodeBatchRows,
  barcodeSerialRows,
  initBarcodeBatchSelect,
} from './printing/labels/barcodePicks';
export {
  addBarcodeRow,
  type BarcodeCell,
  type BarcodeFormError,
  type BarcodeRow,
  barcodeLabelCount,
  barcodeLabelSheet,
  barcodeRowError,
  barcodeSlotCells,
  deleteBarcodeRow,
  editBarcodeRow,
  totalBarcodeLabels,
} from './printing/labels/barcodeRows';
export {
  addBarcodeCustomSize,
  type BarcodeSettings,
  barcodeFieldSetting,
  barcodeSettings,
  type CustomSizeDraft,
  draftLabelSides,
  isBadMm,
  usedBarcodeFields,
} from './printing/labels/barcodeSettings';
export { barcodeCaptions, captionsInEnglish } from './printing/labels/captionsInEnglish';
export { formSampleLabel, type LabelPicture, labelPicture, sizeSampleLabel } from './printing/labels/labelPictures';
export { labelPrice, type PricedItem } from './printing/labels/labelPrice';
export { BARCODE_LAST_LINES_KEY, lastLinesRecord } from './printing/labels/lastLines';
export {
  type LabelsRefused,
  type LabelsResult,
  labelsActionResult,
  labelsRefused,
  MAX_PAGE_LABELS,
  sendLabels,
} from './printing/labels/sendLabels';
export { useBarcodeForm } from './printing/labels/useBarcodeForm';
export {
  type BarcodeGeneratorModel,
  barcodeShortcuts,
  useBarcodeGenerator,
} from './printing/labels/useBarcodeGenerator';
export { useBarcodePicks } from './printing/labels/useBarcodePicks';
export { useBarcodeSettings } from './printing/labels/useBarcodeSettings';
export { useLabelOutput } from './printing/labels/useLabelOutput';
export { useLabelPrinter } from './printing/labels/useLabelPrinter';
export { documentLabels, extraFacts } from './printing/model/documentCaptions';
export { printedItems } from './printing/model/documentLines';
export { documentPrintModel } from './printing/model/documentModel';
export {
  type DocumentRecords,
  printsPoints,
  useDocumentRecords,
  usePrintedParty,
} from './printing/model/documentRecords';
export { printTotals, splitRowLabel } from './printing/model/documentSums';
export { documentTaxMinor, printTaxMode, printTaxRows } from './printing/model/documentTaxes';
export {
  addressLines,
  blankPrintParty,
  type FirmPrintHeader,
  type FirmPrintLook,
  firmHeader,
  firmPrintLook,
  printBank,
  printCompany,
  printParty,
  printSignature,
  printUpi,
} from './printing/model/firmLook';
export {
  type BatchPrintValues,
  batchPrintValues,
  itemDetailLabels,
  serialDetails,
  withBatchColumns,
  withItemDetails,
} from './printing/model/itemDetails';
export { ownFields } from './printing/model/ownFields';
export { type PaymentRecords, paymentPrintModel } from './printing/model/paymentModel';
export {
  inEnglish,
  type Printable,
  printableDocument,
  printablePayment,
  type ShareFacts,
} from './printing/model/printable';
export { printedHeading, printedTitle, titleOrOwnWord } from './printing/model/printedTitle';
export {
  type AmountStyle,
  amountTexts,
  paymentModeLabelId,
  printDate,
  printDecimal,
  printedLines,
  printMinor,
  printRate,
  printState,
  rawAmount,
} from './printing/model/printFormats';
export { type PrintShop, printingFirm, usePrintShop } from './printing/model/printShop';
export { useSampleModel, useSamplePrintModel } from './printing/model/sampleBill';
export { useGathered } from './printing/model/useGathered';
export { type PrintModelOptions, usePaymentPrintModel, usePrintModel } from './printing/model/usePrintModel';
export { datedName } from './printing/output/datedName';
export { type PrintablePage, printPage, savePagePdf, shareChannels, sharePage } from './printing/output/pageOutput';
export {
  failureText,
  outcomeOf,
  type PrintOutcome,
  type PrintRefusal,
  printFailed,
  printRefused,
} from './printing/output/printOutcome';
export { printsReceiptAsPage, receiptRenderer, sendReceipt } from './printing/output/receiptOutput';
export { saveWorkbook, type Workbook, workbookName } from './printing/output/saveWorkbook';
export { printResult, useOutcome } from './printing/output/useOutcome';
export { deviceRecord, useDeviceRecord } from './printing/printer/deviceRecord';
export {
  type PrinterSettings,
  type PrinterTestResult,
  printerRecord,
  usePrinterSettings,
} from './printing/printer/usePrinterSettings';
export { useSystemPrinters } from './printing/printer/useSystemPrinters';
export { useThermalPage } from './printing/printer/useThermalPage';
export { type PrintJob, printJobOf, type ShareTo } from './printing/printJob';
export {
  type ColumnSetting,
  columnLabelId,
  parseColumnSetting,
  resolveColumns,
  serializeColumnSetting,
} from './printing/settings/columnSetting';
export {
  assetMaxPx,
  decodedSize,
  MAX_ASSET_BYTES,
  type PickedPicture,
  type PictureResult,
  useCompanyAssets,
  useFirmPictures,
} from './printing/settings/companyAssets';
export {
  accentHex,
  type HtmlTheme,
  htmlThemes,
  type PageAccent,
  pageAccents,
  pagePapers,
} from './printing/settings/pageLooks';
export {
  copyLabels,
  htmlThemeFrom,
  itemDetailsOn,
  type PrintingType,
  pageOptionsFrom,
  parseDocTitles,
  printItemDetailKeys,
  printingTypeFrom,
  receiptOptionsFrom,
  receiptThemeFrom,
  settingChoice,
  thermalItemDetailKeys,
  thermalTextSizeFrom,
} from './printing/settings/printOptions';
export {
  type PrintLayout,
  type PrintSettings,
  printLayoutOf,
  usePrintSettings,
} from './printing/settings/printSettings';
export { type PrintActionName, type PrintActions, type PrintedKind, usePrintActions } from './printing/usePrintActions';
export { type PrintPreview, usePrintPreview } from './printing/usePrintPreview';
export { useQuickPrint } from './printing/useQuickPrint';
export {
  blockers,
  countRows,
  defaultStartDate,
  fileSize,
  type ImportUserDraft,
  importRoles,
  MAX_BACKUP_BYTES,
  stageOf,
  userDrafts,
  userProblem,
} from './reports/backup/importRules';
export { useImportJob } from './reports/backup/useImportJob';
export { type BackupFile, useVyaparImport } from './reports/backup/useVyaparImport';
export {
  type GstErrorField,
  type GstErrorTab,
  gstErrorCount,
  gstErrorField,
  gstErrorsOf,
  gstErrorsPath,
  gstErrorTabLabels,
  gstErrorTabs,
  gstErrorText,
  gstInvoicePath,
  isGstErrorTab,
  needsLook,
} from './reports/gst/gstErrors';
export {
  type FirmFix,
  type FixesToWrite,
  fixesLeft,
  type GstFixes,
  type ItemFix,
  noGstFixes,
  writeBusinessFixes,
  writeItemFixes,
} from './reports/gst/gstFixes';
export {
  gstinFixProblem,
  hsnFixProblem,
  type ReviewFirmRow,
  type ReviewItemRow,
  reviewFirmRow,
  reviewInvoiceRow,
  reviewItemRow,
  reviewPartyRow,
} from './reports/gst/gstReviewRows';
export {
  BAND_MARKER,
  FIVE_CRORE_MINOR,
  type TurnoverBand,
  turnoverBandOf,
  turnoverBands,
  turnoverForBand,
} from './reports/gst/turnoverBands';
export { type GstReviewTarget, useGstCheck } from './reports/gst/useGstCheck';
export { type GstErrorReviewModel, useGstErrorReview } from './reports/gst/useGstErrorReview';
export { type GstErrorsBarModel, useGstErrorsBar } from './reports/gst/useGstErrorsBar';
export { useSavedFixes } from './reports/gst/useSavedFixes';
export { type ReportAccess, reportAccess, useReportAccess, useReportAllowed } from './reports/home/reportAccess';
export { searchReports } from './reports/home/searchReports';
export { type ReportCard, type ReportCardGroup, useReportsHome } from './reports/home/useReportsHome';
export { breakupText, type ExpandedColumn, expandBreakupColumns } from './reports/model/breakupColumns';
export {
  type CellContext,
  type CellView,
  cellAlign,
  cellView,
  isZeroText,
  lineText,
  payTypesText,
  qtyText,
  reportModeText,
} from './reports/model/cellView';
export { exportValueLabels, workbookValueLabels } from './reports/model/exportValueLabels';
export { groupReportRows, type ReportRowGroup } from './reports/model/groupReportRows';
export { gst3bLineLabels, gstLineLabel, gstSectionLabels, gstSectionNotes } from './reports/model/gstLabels';
export {
  catalogueLabel,
  firmFilterNoAll,
  hasParam,
  isStatement,
  paramIds,
  reportCatalogue,
  reportDef,
  reportDefs,
  reportExcelTitle,
  reportExports,
  reportFirmShown,
  reportGroupBy,
  reportGroups,
  reportMonthly,
  reportParam,
  reportSections,
  reportYearly,
} from './reports/model/reportDefs';
export {
  type NamedChoice,
  namedOption,
  reportFilterColumn,
  reportFilterKind,
  withChosenValues,
} from './reports/model/reportFilters';
export {
  accountTypeLabels,
  CANCELLED_ENDING,
  categoryTypeLabels,
  detailColumnLabels,
  fixedCategoryLabels,
  fixedNameLabels,
  type LabelTable,
  type ReportStatus,
  reportDocTypeLabel,
  reportDocTypeText,
  reportStatuses,
  statusLabel,
} from './reports/model/reportLabels';
export {
  linkQuery,
  type ReportLinkPreset,
  type ReportLinkState,
  reportLink,
  reportOpenFromSearch,
} from './reports/model/reportLink';
export { buildReportParams, paramDefaults, type ReportParamInput } from './reports/model/reportParams';
export {
  dateText,
  type FinancialYear,
  financialYears,
  fyOf,
  fyStartOf,
  isReportPeriod,
  monthEnd,
  type ReportPeriod,
  type ReportRange,
  rangeText,
  reportPeriodBounds,
  reportPeriods,
  shiftPeriod,
  yearOf,
} from './reports/model/reportPeriods';
export {
  paramInView,
  reportAllViews,
  reportViewLabel,
  reportViews,
  shownMetrics,
  viewColumns,
} from './reports/model/reportViews';
export { bankTxnText, rowCell } from './reports/model/rowCell';
export { type CodePopup, canOpenRow, codePopup, rowTarget, sectionDrill } from './reports/model/rowTarget';
export { entryFor, valueRecord, valueRecords, valueText } from './reports/model/rowValues';
export { type StatementRowView, statementRow } from './reports/model/statementRow';
export { exportWorkbook, workbookRequest } from './reports/output/exportWorkbook';
export { type GstFormat, gstExportBlock, saveGstFiles } from './reports/output/gstFiles';
export { headLines } from './reports/output/headLines';
export {
  type OutputJob,
  outputFailed,
  outputRefused,
  type ReportFileResult,
  reportFileMessage,
} from './reports/output/outputJob';
export { chosenPrintOptions, printedReport, reportTimeText } from './reports/output/printedReport';
export { optedColumn, type ReportPrintOption, reportPrintOptions } from './reports/output/printOptions';
export { printReport } from './reports/output/printReport';
export { fileSlug, gstFileStem, vyaparFileStem } from './reports/output/reportFileNames';
export { type LazyExport, useLazyExport } from './reports/output/useLazyExport';
export { type ReportAction, type ReportActionKind, useReportAction } from './reports/output/useReportAction';
export { useReportOutput } from './reports/output/useReportOutput';
export { firmChoice } from './reports/run/firmChoice';
export { periodChoice, reportDateLabel } from './reports/run/periodChoice';
export {
  chosenFy,
  chosenRange,
  openingChoices,
  type ReportCalendar,
  type ReportChoices,
  type ReportPreset,
  shifted,
  withRange,
} from './reports/run/reportChoices';
export {
  columnFilled,
  type FilledSection,
  filledSections,
  reportSummary,
  type SummaryFigure,
  sectionParts,
  startsUnfolded,
} from './reports/run/reportContent';
export {
  type ControlChoices,
  controlValueText,
  type ReportControl,
  reportControls,
} from './reports/run/reportControls';
export { reportQueryOptions } from './reports/run/reportQueryOptions';
export {
  defaultFirmId,
  openingParams,
  type ReportRequest,
  type ReportSetting,
  reportQuestion,
} from './reports/run/reportQuestion';
export { reportSubtitle, type SubtitleParts } from './reports/run/reportSubtitle';
export {
  firstPageTimes,
  isWholeFirstPage,
  REPORT_PAGE_ROWS,
  readStoredReport,
  reportCacheKey,
  reportQueryKey,
  type StoredReport,
  storeReport,
} from './reports/run/storedCopy';
export { useAfterUpload } from './reports/run/useAfterUpload';
export { type ReportModel, useReport } from './reports/run/useReport';
export { useReportDrill } from './reports/run/useReportDrill';
export { useReportPages } from './reports/run/useReportPages';
export { useReportPick } from './reports/run/useReportPick';
export { useReportRecords } from './reports/run/useReportRecords';
export { useReportRows } from './reports/run/useReportRows';
export { useReportSetting } from './reports/run/useReportSetting';
export { shownTitles, storedTitles } from './settings/printing/docTitles';
export { pickAndResize } from './settings/printing/pickAndResize';
export {
  arrangedColumns,
  filledTitles,
  pageBlocks,
  receiptBlocks,
  typedPaperColumns,
  withMoved,
} from './settings/printing/printChoices';
export { type PictureKind, usePicturePick } from './settings/printing/usePicturePick';
export { useSamplePage, useSampleReceipt } from './settings/printing/useSamples';
export {
  parseTaxPercent,
  type TaxGroupRow,
  type TaxRateRow,
  type TaxRateType,
  taxGroupRows,
  taxRateOrder,
  taxRateRows,
  taxRateTypes,
} from './settings/taxes/taxRows';
export {
  type TaxDeleteConfirm,
  type TaxDialog,
  type TaxKind,
  type TaxSettings,
  useTaxSettings,
} from './settings/taxes/useTaxSettings';
export { type SaveValue, useAskedValue } from './settings/useAskedValue';
export { useCompositionScheme } from './settings/useCompositionScheme';
export { useRegistrySettings } from './settings/useRegistrySettings';
export { useSavedText } from './settings/useSavedText';
export { useSettingsPage } from './settings/useSettingsPage';
export {
  type CustomFieldRule,
  type CustomFieldShape,
  type CustomKey,
  type CustomValue,
  customFieldErrors,
  customKey,
  customValuesToStore,
  customValueText,
  filledCustomFields,
} from './shared/customFields/customValues';
export { useCustomFieldDefs, useFilledCustomFields } from './shared/customFields/useCustomFields';
export { type AdditionalCharge, CHARGE_NAME_MAX, parseCharges, validateCharge } from './shared/documents/charges';
export {
  amendPermOf,
  type DocFamily,
  type DocRights,
  docFamily,
  docFamilyOf,
  docRights,
  type FamilyInfo,
  familyInfo,
  isReturn,
  mayPrintDocument,
  maySeePrices,
  maySeeSettledBills,
  moneyFamilyOf,
  paymentTypeOf,
  pricedAtCost,
  supplierIssued,
} from './shared/documents/docFamily';
export type { DocRowTarget } from './shared/documents/docRowTarget';
export { documentPath, documentPrintPath } from './shared/documents/documentPath';
export {
  billTotalsRows,
  holdsTaxes,
  lineAmountWithTax,
  taxComponentRows,
  taxInPaise,
} from './shared/documents/documentTotals';
export { freeGoodsText } from './shared/documents/freeGoods';
export { type Levy, lacksLevyName, leviesOf, levyRateOf, levyText, withLevyNames } from './shared/documents/levies';
export {
  gstRateOfChoice,
  isSlab,
  type LineTax,
  lineTaxOf,
  noTax,
  taxChoiceIdOf,
  taxChoiceOptions,
  taxOfItem,
  taxRefOf,
  taxText,
} from './shared/documents/lineTax';
export {
  dueDateFor,
  type PaymentTerm,
  parsePaymentTerms,
  TERM_DAYS_MAX,
  termForDueDate,
} from './shared/documents/paymentTerms';
export { type SaleSettings, saleSettingsOf, useSaleSettings } from './shared/documents/saleSettings';
export {
  isOpenReturn,
  openReturn,
  rowPartyLabel,
  type SaleStatus,
  type StatusView,
  saleStatus,
} from './shared/documents/saleStatus';
export {
  defaultSalesFilter,
  filterInUse,
  isSalesFilterActive,
  type SalesFilter,
  saleStatusOptions,
  salesSortOptions,
} from './shared/documents/salesFilter';
export { readStoredList, storedName } from './shared/documents/storedList';
export { useBilledLines } from './shared/documents/useBilledLines';
export { useWithoutRate } from './shared/documents/useWithoutRate';
export { afterCommit } from './shared/editing/afterCommit';
export { changedOpening } from './shared/editing/changedOpening';
export { type EndNote, endNotes } from './shared/editing/endNotes';
export { useLockedDay } from './shared/editing/lockedDay';
export { openingLocked, useOpeningLock } from './shared/editing/openingLock';
export type { Overtaken } from './shared/editing/overtaken';
export {
  attempt,
  type CommandResult,
  type MessageOf,
  messageOfRefusal,
  notPermitted,
  overtaken,
  refusal,
  type SaveRefusal,
  type SaveResult,
  saveFailure,
  silentRefusal,
  type UserMessage,
} from './shared/editing/saveResult';
export { type ActionResult, showResult, useAction } from './shared/editing/useAction';
export { useDropQuestion } from './shared/editing/useDropQuestion';
export { type EditorExit, useEditorExit } from './shared/editing/useEditorExit';
export { useEnding } from './shared/editing/useEnding';
export { type EndNotesRead, useEndNotes } from './shared/editing/useEndNotes';
export { CANCEL_REASON_MAX, useEndQuestions } from './shared/editing/useEndQuestions';
export { type FieldErrors, useForm } from './shared/editing/useForm';
export { useGoBack } from './shared/editing/useGoBack';
export { useHelpTexts } from './shared/editing/useHelpTexts';
export { useLeaveGuard } from './shared/editing/useLeaveGuard';
export { useRecordEditor } from './shared/editing/useRecordEditor';
export { useNavigate, useRecordRoute, useReplace, useRouteParams } from './shared/editing/useRoute';
export { createSave, useSave } from './shared/editing/useSave';
export {
  appEditorTabs,
  editorTabsOf,
  itemEditorTabs,
  paymentEditorTabs,
  saleEditorTabs,
  useAppEditorTabs,
  useItemEditorTabs,
  useOpenNewItemTab,
  useOpenNewPaymentTab,
  useOpenNewSaleTab,
  useOpenPrefilledSaleTab,
  useSaleEditorTabs,
  useTabOpener,
} from './shared/editorTabs/appEditorTabs';
export { createEditorTabs } from './shared/editorTabs/createEditorTabs';
export { docTabLabel } from './shared/editorTabs/docTabLabel';
export {
  clampDockWidth,
  clampEditorTabLimit,
  defaultTabMode,
  editorDockWidth,
  editorTabLimit,
  editorTabsEnabled,
  editorTabsShortcuts,
  tabModeFor,
} from './shared/editorTabs/editorTabRules';
export {
  closeEditorTab,
  cycleEditorTab,
  type EditorTab,
  type EditorTabPatch,
  type EditorTabsState,
  type EditorTabTarget,
  emptyEditorTabs,
  emptyTabs,
  type OpenResult,
  openEditorTab,
  patchEditorTab,
  retargetEditorTab,
} from './shared/editorTabs/editorTabs';
export {
  type ColumnFilter,
  type ColumnFilterDraft,
  describeFilter,
  draftError,
  draftOf,
  type FilterColumn,
  type FilterOp,
  type FilterOption,
  filterOf,
  filterOps,
  filtersParam,
} from './shared/lists/columnFilters';
export {
  type FirmOption,
  firmFilterShown,
  firmInitial,
  firmMarks,
  useFirmFilter,
  useFirmOptions,
} from './shared/lists/firmFilter';
export {
  addDays,
  type DateRange,
  EARLIEST_DAY,
  type PeriodId,
  periodBounds,
  periodOptions,
  periodToReveal,
} from './shared/lists/periods';
export { moveSelection, neighbourAfterRemoval, presentationOf } from './shared/lists/selection';
export { useColumnFilterForm, useColumnFilters } from './shared/lists/useColumnFilters';
export { useCompanyState } from './shared/lists/useCompanyState';
export { PICK_ROWS, usePickSearch } from './shared/lists/usePickSearch';
export { type RowSelection, type SelectableList, useRowSelection } from './shared/lists/useRowSelection';
export { useSettled } from './shared/lists/useSettled';
export { useWindowedList } from './shared/lists/useWindowedList';
export {
  partyTxnColumns,
  partyTxnFilterColumns,
  partyTxnStatus,
  partyTxnText,
  partyTxnTime,
  partyTxnTypeLabel,
  partyTxnTypes,
} from './shared/parties/partyTransactions';
export { usePartySearch } from './shared/parties/usePartySearch';
export { type PickedParty, useReadParty } from './shared/parties/useReadParty';
export {
  availableColumnKeys,
  EXPIRED_BATCH_HINT,
  ITEMS_PAGE,
  ITEMS_WINDOW,
  isoDate,
  itemsWindowStart,
  MAX_ITEM_IMAGES,
  navIds,
  REFERENCE_MAX,
  rankableTypes,
  rankColumns,
  reservedColumnKeys,
  SCAN_MAX_GAP_MS,
  SCAN_MIN_CHARS,
  type ScanBurst,
  type ScreenTarget,
  SHORT_CONFIRM_HINT,
  SUPPLIER_BILL_NO_MAX,
  sameChargeName,
  scanKey,
  scannedCode,
  screenTargets,
  serialCapacity,
  stateFromGstin,
  thermalColumnKeys,
  useAboutSettings,
  useBusinessSettings,
  useHelpTopics,
  useKeyboardSettings,
} from './shared/passedOn';
export { addedLater, refundedLater } from './shared/payments/addedLater';
export { lastBanks } from './shared/payments/lastBanks';
export {
  isReceiptMode,
  modesWithoutBank,
  type PaymentType,
  paidMode,
  paymentTypesOf,
  paymentTypesText,
  type ReceiptMode,
  type ReceiptModeOption,
  receiptModeOption,
  receiptModeOptions,
} from './shared/payments/paymentModes';
export { paymentPaths } from './shared/payments/paymentPaths';
export { defaultPaymentsFilter, isPaymentsFilterActive, type PaymentsFilter } from './shared/payments/paymentsFilter';
export { receiptStatus } from './shared/payments/receiptStatus';
export { type AmountView, absAmount, amountIfAny, amountView, decimalView, minorText } from './shared/values/amounts';
export { dmyDate } from './shared/values/dmyDate';
export { momentText } from './shared/values/momentText';
export { countedPaise, paiseText, toBookedPaise, toInt, toPaise } from './shared/values/paiseText';
export {
  amountFieldText,
  amountOrZero,
  isBadAmount,
  nonZero,
  parseAmount,
  readAmount,
  ungrouped,
} from './shared/values/parseAmount';
export { plainText } from './shared/values/plainText';
export { exceedsPlaces, formatQty, largerFirst, limitQtyText, qtyPlaces } from './shared/values/quantities';
export { billingModule, type ShellModule, useBillingModule } from './shell/billingModule';
export { moreBadge, type PhoneTab, phoneTabs } from './shell/phoneTabs';
export { type UpdateNotice, updateNotice, useUpdateNotice } from './shell/updateNotice';
export { ShellProvider, useShell } from './shell/useShell';
export {
  blankGodown,
  type GodownInput,
  godownErrorIds,
  godownInputOf,
  godownTypeLabel,
} from './stock/godowns/godownInput';
export { branchLimit, useBranches } from './stock/godowns/useBranches';
export { BRANCHES_MOVED_HINT, useBranchesMovedHint } from './stock/godowns/useBranchesMovedHint';
export { type GodownEditor, useGodownEditor } from './stock/godowns/useGodownEditor';
export { type GodownRow, useGodownManagement } from './stock/godowns/useGodownManagement';
export { parseQty } from './stock/parseQty';
export {
  type BatchCells,
  type BatchField,
  type BatchView,
  batchCells,
  batchFacts,
  batchViews,
  expiredBatches,
  expiredBatchLines,
  isMrp,
  labelledBatchCells,
  savedLineTracking,
  showMrp,
} from './stock/tracking/batchCells';
export {
  batchDatePickedText,
  batchDatePickMode,
  batchDateSelected,
  formatBatchDate,
  parseBatchDate,
} from './stock/tracking/batchDates';
export {
  type BatchDialogAction,
  type BatchDialogState,
  type BatchRow,
  batchDialogContent,
  batchDialogTotal,
  batchRowEditable,
  blankBatchRow,
  initBatchDialog,
  namesBatch,
  type PickedBatch,
  reduceBatchDialog,
  visibleBatchRows,
} from './stock/tracking/batchDialogState';
export { batchMrpDiscount, batchSalePrice, type MrpPricing } from './stock/tracking/batchPrice';
export { batchGap, numberedUnits, serialGap, unitsWithoutSerial } from './stock/tracking/missingSerials';
export { type BatchPick, type BatchRowErrors, saveBatchDialog } from './stock/tracking/saveBatchDialog';
export { groupScannedSerials, scanTokens } from './stock/tracking/scannedSerials';
export {
  initSerialDialog,
  listedSerials,
  notInStockWarning,
  reduceSerialDialog,
  type SerialDialogAction,
  type SerialDialogStart,
  type SerialDialogState,
  type SerialWarning,
  serialWarnings,
} from './stock/tracking/serialDialogState';
export { stepQty } from './stock/tracking/stepQty';
export {
  type TrackDialogCallbacks,
  type TrackDialogRequest,
  trackDialogShortcuts,
  useDialogState,
} from './stock/tracking/trackDialog';
export {
  type BatchSerialSettings,
  batchColumns,
  batchSerialSettings,
  type Tracking,
  trackingChoices,
  trackingOf,
  trackKindTitle,
} from './stock/tracking/trackingSettings';
export { type BatchDialog, useBatchDialog } from './stock/tracking/useBatchDialog';
export { useBatchSerialSettings } from './stock/tracking/useBatchSerialSettings';
export { type TrackedItem, useItemBatchesSerials } from './stock/tracking/useItemBatchesSerials';
export { type SerialDialog, useSerialDialog } from './stock/tracking/useSerialDialog';
export {
  addTransferRow,
  movableQty,
  type PickedLine,
  type TransferDraftRow,
  type TransferErrors,
  transferErrorsOf,
  transferLinesOf,
} from './stock/transfers/transferDraft';
export { transferHtml, transferWorkbook } from './stock/transfers/transferPapers';
export { transferQty, transferQtyIn, transferStock } from './stock/transfers/transferQty';
export { refusalOf, stockTransferErrorIds } from './stock/transfers/transferRefusals';
export { transferWay } from './stock/transfers/transferWay';
export { type StockTransferForm, useStockTransferForm } from './stock/transfers/useStockTransferForm';
export {
  type StockTransferList,
  type StockTransferListRow,
  useStockTransfers,
} from './stock/transfers/useStockTransfers';
export { useStockTransferView } from './stock/transfers/useStockTransferView';
export { type TransferDeletion, useTransferDeletion } from './stock/transfers/useTransferDeletion';
export { useTransferGate } from './stock/transfers/useTransferGate';
export { useTransferPicker } from './stock/transfers/useTransferPicker';
export { type TransferChannel, useTransferShare } from './stock/transfers/useTransferShare';
