export {
  type ActivityChange,
  type ActivityLabels,
  activityFieldLabels,
  type ChangeOptions,
  describeChanges,
  loggedAmount,
  valueText,
} from './activity/activityChanges';
export { type ActivityDay, groupByDay } from './activity/activityDays';
export { type ActivityKind, activityKinds } from './activity/activityKinds';
export { type ActivitySentence, activitySentence, type SentenceParts } from './activity/activitySentence';
export { type ActivityView, type DescribeOptions, describeActivity } from './activity/describeActivity';
export { firstPayloadText, type Payload, payloadNumber, payloadOf, payloadText } from './activity/payload';
export { type ActivityScreenModel, useActivityScreen } from './activity/useActivityScreen';
export { useDescriber } from './activity/useDescriber';
export { useFreshLog, useLogRights } from './activity/useFreshLog';
export { type RecordHistoryModel, useRecordHistory } from './activity/useRecordHistory';
export { type AppUpdateInfo, accountCalls } from './api/account';
export { type ActivityEntry, activityCalls, toActivityEntry } from './api/activity';
export { apiPath, queryString } from './api/apiPath';
export { type AiSession, type AiSettings, type AiUsage, assistantCalls } from './api/assistant';
export {
  ApiClient,
  type ApiOptions,
  type ApiRequest,
  CLIENT_ERRORS_PATH,
  PUBLIC_PATHS,
  type ServerErrorInfo,
  type UpdateRequiredInfo,
} from './api/client';
export {
  type ApiBranch,
  type ApiCompany,
  companyCalls,
  type GstRegistration,
  type Org,
  toBranch,
  toCompany,
  toOrg,
} from './api/companies';
export { type ClientErrorEntry, diagnosticsCalls } from './api/diagnostics';
export {
  ApiError,
  type FieldError,
  NetworkError,
  NoPermissionError,
  type ProblemDocument,
  SessionExpiredError,
} from './api/errors';
export { GarvelApi } from './api/garvelApi';
export { type GstErrorReview, gstReviewCalls } from './api/gstReview';
export { type HsnCode, hsnCalls } from './api/hsnCodes';
export { type ImageUsage, imageCalls } from './api/images';
export { type ImportJob, importCalls, toImportJob } from './api/imports';
export { type BillNumberResult, type NumberingDevice, numberingCalls, toNumberingDevice } from './api/numbering';
export {
  type AccountType,
  type DeviceInfo,
  deviceToWire,
  type Me,
  type Membership,
  optionalText,
  type TokenPair,
  toMe,
  toTokenPair,
  type User,
  type WireMe,
  type WireTokens,
} from './api/records';
export { type ReportParams, type ReportResult, type ReportRow, reportCalls, toReportResult } from './api/reports';
export { retryUnlessOffline, serviceFailure } from './api/serviceReads';
export { syncCalls, type UploadOp } from './api/sync';
export { type TallyPushResult, type TallyTestResult, tallyCalls } from './api/tally';
export {
  type CustomRole,
  type Invitation,
  type InvitationPreview,
  type Member,
  roleBody,
  teamCalls,
  toCustomRole,
  toInvitation,
  toMember,
} from './api/team';
export { type RefusedAction, refusedAction, toUserError, type UserError } from './api/userError';
export {
  useApi,
  useAppUpdate,
  useCoreEffect,
  useCurrentMembership,
  useErrorReporter,
  useLocale,
  useObservable,
  useOnlyReads,
  usePlatform,
  usePrefs,
  useSession,
  useUpdateWatcher,
} from './app/accessors';
export { type AppUpdateState, appPlatformOf, createUpdateStore } from './app/appUpdate';
export { CoreProvider } from './app/context';
export { CoreContext, useCoreInternal } from './app/coreContext';
export { describeError, textOf } from './app/describeError';
export { createErrorReporter, type ErrorReport, type ErrorReporter, noopErrorReporter } from './app/errorReporter';
export { quitPrompt, useQuitPrompt } from './app/quitPrompt';
export { type CoreServices, createCoreServices, waitHydrated } from './app/services';
export type { AssistantAnswerProps, AssistantAnswers } from './assistant/answerProps';
export type { AnswerMetric, AnswerValue, CompareDirection, ComparisonView } from './assistant/answerViews';
export { type AssistantState, type AssistantStore, createAssistantStore } from './assistant/assistantStore';
export { type AssistantCapability, capabilityMaxPerTurn, createCapabilityRegistry } from './assistant/capabilities';
export { answersOutcome, patchedCard, speakNow, spokenSummary } from './assistant/cards';
export {
  type AssistantTrouble,
  assistantErrorStatus,
  assistantTrouble,
  callGateway,
  GatewayError,
  gatewayAddress,
  isRenewable,
  spentSessionCodes,
} from './assistant/gateway';
export {
  type AnswerCard,
  type AssistantIntent,
  type AssistantStatus,
  type AssistantTurn,
  type CardEndReason,
  type CardPatch,
  type CardReason,
  type OutcomeKind,
  readIntents,
  type ThreadMessage,
  type TurnOutcome,
  type TurnReply,
  type TurnRequest,
} from './assistant/turn';
export { useAiPreferences } from './assistant/useAiPreferences';
export { useAiRepository } from './assistant/useAiRepository';
export { type AssistantModel, useAssistant } from './assistant/useAssistant';
export {
  addDays,
  addMonths,
  type CalendarCell,
  dayCells,
  isoDate,
  isoOf,
  monthCells,
  moveFocus,
  type PickerMode,
  parseIsoDate,
  pickedIso,
  todayIso,
} from './calendar/calendar';
export { useToday, watchClock } from './calendar/clock';
export { type DatePicker, useDatePicker } from './calendar/datePicker';
export { shownDay, storedDay } from './calendar/typedDay';
export { AccentMirror, companyAccent, useCompanyAccent } from './company/accent';
export {
  CompanyContext,
  type CompanyData,
  type CompanyScope,
  useCompanyData,
  useCompanyScope,
} from './company/companyContext';
export { CompanyFiles } from './company/files';
export { useFirmEditor, withFirmField } from './company/firmEditor';
export { useFirmSettings } from './company/firmSettings';
export {
  firmBusinessTypeLabel,
  firmDefaultInEffect,
  firmErrorIds,
  firmErrors,
  firmInputOf,
  gstinChange,
  MULTI_FIRM,
  useDefaultFirmHeader,
  useFirms,
  useMultiFirm,
} from './company/firms';
export { ITEMS_PAGE, ITEMS_WINDOW, itemsWindowStart, useListWindow } from './company/listWindow';
export { LiveQueries, nothingYet, queryKey, restingQuery } from './company/liveQueries';
export { normalizeRole, useCan, usePermissions } from './company/permissions';
export { CompanyDataProvider } from './company/provider';
export { type CompanyRepos, createRepos } from './company/repos';
export { type CompanySession, openCompany } from './company/session';
export { takeOver } from './company/takeOver';
export { allReads, type ReadState, type RepoQuery, useRecordQuery, useRepoQuery } from './company/useRepoQuery';
export { isDesktop } from './device/isDesktop';
export { usesMacKeys } from './device/macKeys';
export type {
  AppUpdater,
  AudioCapture,
  CompanyDatabase,
  DbTransaction,
  EncodedPhoto,
  FetchInit,
  FetchResponse,
  KeyValueStore,
  MicPermission,
  MissingParts,
  Observable,
  OpenPhoto,
  PhotoFormat,
  PhotoSize,
  PhotoSource,
  PickedPhoto,
  Platform,
  PlatformAudio,
  PlatformFetch,
  PlatformFiles,
  PlatformKind,
  PlatformPhotos,
  PlatformPrint,
  PlatformScanner,
  PlatformSpeech,
  PlatformWebSocket,
  PrinterTarget,
  PrinterTransport,
  PrintOptions,
  QueuedTransaction,
  QuitPromptText,
  SavedFile,
  ScannerPermission,
  ShareChannel,
  ShareRequest,
  SocketHandle,
  SocketHandlers,
  SyncConnector,
  SyncCredentials,
  SyncStatus,
} from './device/platform';
export { SilentPrinterError } from './device/silentPrinterError';
export { isStorageFull } from './device/storageFull';
export { useForgotPasswordForm, useResetPasswordForm, useSignInForm, useSignUpForm } from './forms/accountForms';
export {
  forgotPasswordRules,
  PASSWORD_MAX,
  PASSWORD_MIN,
  requiredText,
  resetPasswordRules,
  signInRules,
  signUpRules,
} from './forms/accountRules';
export { changedColumns } from './forms/changedColumns';
export { useCompanyPicker } from './forms/companyPicker';
export {
  type ControlChanges,
  changeControl,
  changeRememberedForms,
  forgetForms,
  noControlChanges,
} from './forms/controlChanges';
export { gstRegistrations, newCompanyRules, useNewCompanyForm } from './forms/newCompany';
export { oneAtATime, useOneAtATime } from './forms/oneAtATime';
export { formErrors, useSchemaForm } from './forms/schemaForm';
export { useSignupOpen, useSiteName } from './forms/serviceAnswers';
export { useSubmission } from './forms/submission';
export { typedGstin } from './forms/typedGstin';
export { type CodeId, codeId } from './messages/codeId';
export { english } from './messages/english';
export { faults } from './messages/faults';
export { type Catalogue, createFormatter } from './messages/formatter';
export { stateName, stateOptions, unitName, unitOption, unitWords } from './messages/gstNames';
export { hindi } from './messages/hindi';
export { chooseLocale } from './messages/locale';
export { defaultLocale, isLocale, type Locale, locales } from './messages/locales';
export { descriptions, messages, missingKeys } from './messages/messages';
export { MessagesProvider } from './messages/provider';
export { deletingWords, type RefusalWords, refusalCode, refusalMessage, refusalWords } from './messages/refusals';
export {
  type Formatter,
  FormatterContext,
  type MessageId,
  type PlainMessageId,
  type T,
  useFormatter,
  useT,
  type Value,
  type Values,
} from './messages/useT';
export type { ValuesIn } from './messages/valuesIn';
export {
  activeDestination,
  doesWork,
  type PermissionTest,
  visibleDestinations,
  withProductDestinations,
} from './navigation/destinationRules';
export { type Destination, type DestinationTab, destinations } from './navigation/destinations';
export { docPaths } from './navigation/docPaths';
export { guardRedirect, inviteAfterSignIn } from './navigation/guard';
export { InFrontContext, useInFront } from './navigation/inFront';
export {
  dropQuestion,
  isAnythingUnsaved,
  type LeaveQuestions,
  LeaveQuestionsContext,
  latestQuestion,
  mayDropUnsaved,
  registerUnsaved,
} from './navigation/leaveQuestions';
export { paths } from './navigation/paths';
export { navIds, type ScreenTarget, screenTargets } from './navigation/screenTargets';
export {
  clampEditorTabLimit,
  cleanPreferences,
  type EditorTabMode,
  editorTabLimit,
  type PaymentTypeChoice,
  type Preferences,
  preferenceDefaults,
  preferenceFields,
} from './preferences/preferenceRules';
export { createPrefsStore, type PrefsState } from './preferences/preferences';
export {
  EXPIRED_BATCH_HINT,
  isStoppedQuestion,
  SHORT_CONFIRM_HINT,
  stoppableQuestions,
} from './preferences/stoppedQuestions';
export { checkManifest } from './products/checkManifest';
export {
  documentEditorSectionsOf,
  homeCardsOf,
  partyDetailTabsOf,
  printBlocksOf,
  sourceLabelOf,
  useDocumentEditorSections,
  useHomeCards,
  usePartyDetailTabs,
  usePrintBlocks,
  useSourceLabel,
} from './products/contributions';
export { dorna } from './products/dorna';
export { kelvara } from './products/kelvara';
export { defineProduct, type ProductManifest } from './products/manifest';
export { ProductProvider, useProduct } from './products/productProvider';
export {
  type CameraScannerOptions,
  type ScannedCode,
  useCameraScanner,
  useScannerAvailable,
} from './scanner/cameraScanner';
export { type CodeScanner, codeScanner, SLOW_GAP_MS, useCodeScanner } from './scanner/codeScanner';
export {
  insertedText,
  SCAN_MAX_GAP_MS,
  SCAN_MIN_CHARS,
  type ScanBurst,
  scanKey,
  scannedCode,
} from './scanner/scanBurst';
export { SCAN_FORMATS, SCAN_REPEAT_MS, scanDeduper, scannerView, shouldAskPermission } from './scanner/scanner';
export { type InvitationState, useInvitation } from './session/invitation';
export { createSenders, type KeptSession, type Sender, type Senders } from './session/senders';
export {
  BOOT_WAIT_MS,
  createSessionStore,
  currentMembership,
  PROFILE_KEY,
  type SessionState,
  signedOut,
  type UnsentWork,
} from './session/session';
export { ACCESS_TOKEN_KEY, MemoryTokenStore, secureTokenStore, type TokenStore } from './session/tokenStore';
export { accentOptions, languageOptions, themeModeOptions } from './settings/appearanceOptions';
export { coerceSettingValue, LOCK_DAY_SETTING } from './settings/coerceSettingValue';
export {
  addOption,
  asCustomFieldKind,
  CUSTOM_FIELD_LABEL_MAX,
  type CustomFieldDraft,
  type CustomFieldEntity,
  cleanOptions,
  customFieldDraftOf,
  customFieldKey,
  customFieldSchema,
  customFieldTypeInfo,
  customFieldTypes,
  emptyCustomField,
} from './settings/customFields';
export { helpPlainText, helpSummary } from './settings/helpText';
export { inOwnWords, nameOrOwnWord, typedName, usualName } from './settings/ownWords';
export {
  defaultPrinterConfig,
  PRINTER_PREFS_KEY,
  type PrinterConfig,
  paperOptions,
  parsePrinterConfig,
  printerAbilities,
  printerTargetFor,
  receiptPaperOf,
  receiptTransport,
  validatePrinter,
} from './settings/printerConfig';
export {
  groupDescriptionId,
  groupLabelId,
  type SettingsLabel,
  settingLabelId,
  settingNameId,
  settingOptionId,
} from './settings/settingLabels';
export {
  mayChangeSetting,
  notBuiltSettings,
  ownSectionSettings,
  rowSettingsOf,
  type SettingRowView,
  settingRow,
  settingRows,
} from './settings/settingRows';
export { searchSettings } from './settings/settingsSearch';
export {
  customRenderedGroups,
  groupSections,
  registryGroupFeature,
  type SettingsSection,
  type SettingsSectionKind,
  settingsGroups,
  settingsIndex,
  settingsSections,
} from './settings/settingsSections';
export { useAboutSettings } from './settings/useAboutSettings';
export { useAppearanceSettings } from './settings/useAppearanceSettings';
export { businessDetails, canManageSettings, useBusinessSettings } from './settings/useBusinessSettings';
export { type CustomFieldEditor, useCustomFieldsSettings } from './settings/useCustomFieldsSettings';
export { type HelpTopic, useHelpTopics } from './settings/useHelpTopics';
export { keyCaps, useKeyboardSettings } from './settings/useKeyboardSettings';
export { type CompositionSwitch, type RegistryRow, useRegistrySettings } from './settings/useRegistrySettings';
export { refusedSave, type SaveResult, useSaveFeedback } from './settings/useSaveFeedback';
export { type SettingsScreenModel, useSettingsScreen } from './settings/useSettingsScreen';
export { fixedCommands, navigationCommands, settingsCommands } from './shell/shellCommands';
export type { ShellCommand, ShellModel, ShellModuleRuntime, ShellNavEntry } from './shell/shellModel';
export { homeOf, moduleFacts, shellDestinations, shellNav, withRejections } from './shell/shellNav';
export { type ShellOptions, useShell } from './shell/useShell';
export { boundShortcuts } from './shortcuts/boundShortcuts';
export {
  effectiveKeys,
  findShortcutClashes,
  type KeyEvent,
  matchesKeys,
  mergeShortcuts,
  type ProductShortcut,
  registerProductShortcuts,
  resolveShortcut,
  shortcutDef,
} from './shortcuts/shortcutRegistry';
export { type ShortcutDef, shortcuts } from './shortcuts/shortcuts';
export { GarvelConnector, type People, UPLOAD_TX_PER_CALL } from './sync/connector';
export { FirstSyncGate, type FirstSyncProgress, firstSyncPhase } from './sync/firstSync';
export { watchHandover } from './sync/handover';
export { sendPictures, startImageUploader } from './sync/imageUploader';
export { sendLeftovers } from './sync/leftovers';
export { isNetworkError } from './sync/networkError';
export { watchOwnMembership } from './sync/ownMembership';
export { partyPending } from './sync/partyPending';
export {
  baseDocType,
  discardText,
  docTypeLabel,
  isDismissOnly,
  isEditNotice,
  isPaymentNotice,
  isPaymentOutNotice,
  isStockNotice,
  isTransferNotice,
  normalizeReason,
  noticeFix,
  reasonFix,
  reasonMessage,
  recreateUnlikelyToHelp,
} from './sync/rejectionKinds';
export {
  buildDraftFromRejected,
  insertStatement,
  noticeTitle,
  RejectionHandler,
  type RejectionResult,
  type RejectionRow,
  rejectionRow,
  useIsRefused,
  useRejections,
} from './sync/rejections';
export { isServiceCode } from './sync/serviceCode';
export { type SyncIndicator, useRejectedCount, useSyncIndicator } from './sync/syncIndicator';
export { observeSync } from './sync/syncStatus';
export { checkSent, mayBeUnsent, unsentOf, watchUnsent } from './sync/unsent';
export { useAfterUploads } from './sync/useAfterUploads';
export { newsOf, useRefusalNews } from './sync/useRefusalNews';
export { whileDue } from './sync/whileDue';
export { addUserErrors, useAddUser } from './team/addUser';
export { type MemberRow, memberName, memberRows, membersKey, membersQuery, useMembers } from './team/members';
export { choiceOf, decodeChoice, encodeChoice, type RoleChoice } from './team/roleChoice';
export {
  copyDraft,
  customRoleGroups,
  customRolePermissionCount,
  groupState,
  ROLE_DESCRIPTION_MAX,
  ROLE_NAME_MAX,
  type RoleDraft,
  roleDraftError,
  toggleGroup,
  togglePermission,
} from './team/roleDraft';
export { assignableRoles, type RoleOption, useRoleOptions } from './team/roleOptions';
export { type TeamResult, useCanManageUsers, useTeamAction } from './team/teamAction';
export { permGroupLabelId, permLabelId, permNoteId, roleDescId, roleLabel, roleLabelId } from './team/teamLabels';
export { type RolesModel, useRolesScreen } from './team/useRolesScreen';
export { type UsersModel, useUsersScreen } from './team/useUsersScreen';
export { useLayoutClass, useMacKeys, useResolvedTheme } from './theme/accessors';
export { contrast } from './theme/contrast';
export { cssVariables, themeVars } from './theme/cssVariables';
export { type IconName, iconNames } from './theme/icons';
export { type LayoutClass, layoutClassFor } from './theme/layoutClass';
export { borderWidthOf, nativeTheme, type Theme } from './theme/nativeTheme';
export { type ColorRole, colorRoles, type Palette, palette } from './theme/palette';
export {
  type Accent,
  accents,
  breakpoints,
  defaultAccent,
  duration,
  fontFamily,
  fontSize,
  fontWeight,
  type ResolvedThemeMode,
  radius,
  space,
  type ThemeMode,
  target,
  themeModes,
} from './theme/tokens';
export {
  type Endpointing,
  LISTEN_END_FRAME,
  type ListenFrame,
  type ListenStartFrame,
  listenUrl,
  readListenFrame,
  type VoiceLang,
  voiceLang,
} from './voice/listenProtocol';
export {
  CHUNK_SAMPLES,
  createPcm16Pipeline,
  createPcmChunker,
  createPcmResampler,
  downsampleToPcm16,
  floatToInt16,
  int16FromBytes,
  pcm16Bytes,
  rms,
  STT_RATE,
} from './voice/pcm';
export { createPushToTalk } from './voice/pushToTalk';
export { oneShotTimer, type SetTimer } from './voice/setTimer';
export { useVoiceInput, type VoiceInput } from './voice/useVoiceInput';
export { createVoiceStore, type VoiceState } from './voice/voiceStore';
