export {
  useApi,
  useAppUpdate,
  useCoreEffect,
  useCurrentMembership,
  useErrorReporter,
  useLocale,
  useObservable,
  usePlatform,
  usePrefs,
  useSession,
  useUpdateWatcher,
} from './accessors';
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
export { ApiError, type FieldError, NetworkError, type ProblemDocument, SessionExpiredError } from './api/errors';
export { GarvelApi } from './api/garvelApi';
export { type GstErrorReview, gstReviewCalls } from './api/gstReview';
export { type HsnCode, hsnCalls } from './api/hsnCodes';
export { type ImageUsage, imageCalls } from './api/images';
export { type ImportJob, importCalls, toImportJob } from './api/imports';
export {
  type BillNumberRequest,
  type BillNumberResult,
  type NumberingDevice,
  numberingCalls,
  toNumberingDevice,
} from './api/numbering';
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
export { syncCalls, type UploadOp } from './api/sync';
export { type TallyPushResult, type TallyTestResult, tallyCalls } from './api/tally';
export {
  type CustomRole,
  type Invitation,
  type InvitationPreview,
  type Member,
  type RoleInput,
  roleBody,
  teamCalls,
  toCustomRole,
  toInvitation,
  toMember,
} from './api/team';
export { toUserError, type UserError } from './api/userError';
export { type AppUpdateState, appPlatformOf, createUpdateStore } from './appUpdate';
export {
  addDays,
  addMonths,
  type CalendarCell,
  type DateParts,
  dayCells,
  isoDate,
  isoOf,
  monthCells,
  moveFocus,
  type PickerMode,
  parseIsoDate,
  pickedIso,
  todayIso,
} from './calendar';
export {
  type CameraScannerOptions,
  type ScanAnswer,
  type ScanMode,
  type ScannedCode,
  useCameraScanner,
  useScannerAvailable,
} from './cameraScanner';
export { AccentMirror, companyAccent, useCompanyAccent } from './company/accent';
export {
  CompanyContext,
  type CompanyData,
  type CompanyScope,
  useCompanyData,
  useCompanyScope,
} from './company/companyContext';
export { type ConnectorOptions, GarvelConnector, UPLOAD_TX_PER_CALL } from './company/connector';
export { useFirmEditor, withFirmField } from './company/firmEditor';
export { useFirmSettings } from './company/firmSettings';
export {
  type FirmInEffect,
  firmBusinessTypeLabel,
  firmDefaultInEffect,
  firmErrorIds,
  firmErrors,
  firmInputOf,
  MULTI_FIRM,
  useDefaultFirmHeader,
  useFirms,
  useMultiFirm,
} from './company/firms';
export { FirstSyncGate, type FirstSyncPhase, type FirstSyncProgress, firstSyncPhase } from './company/firstSync';
export { startImageUploader } from './company/imageUploader';
export { type LiveAnswer, LiveQueries, type LiveQuery, queryKey } from './company/liveQueries';
export { isNetworkError } from './company/networkError';
export { partyPending } from './company/partyPending';
export { type MemberPermissions, normalizeRole, useCan, usePermissions } from './company/permissions';
export { CompanyDataProvider } from './company/provider';
export {
  baseDocType,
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
} from './company/rejectionKinds';
export {
  buildDraftFromRejected,
  insertStatement,
  type RejectionResult,
  type RejectionRow,
  rejectionRow,
  useRejections,
} from './company/rejections';
export { type CompanyRepos, createRepos } from './company/repos';
export { type CompanySession, enterCompany, openCompany } from './company/session';
export {
  type SyncIndicator,
  type SyncIndicatorState,
  syncState,
  useRejectedCount,
  useSyncIndicator,
} from './company/syncIndicator';
export { observeSync, type SyncDirection } from './company/syncStatus';
export { type RepoQuery, useRepoQuery } from './company/useRepoQuery';
export { CoreProvider } from './context';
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
} from './contributions';
export { CoreContext, useCoreInternal } from './coreContext';
export { type DatePicker, type DatePickerOptions, useDatePicker } from './datePicker';
export { describeError, textOf } from './describeError';
export { createErrorReporter, type ErrorReport, type ErrorReporter, noopErrorReporter } from './errorReporter';
export { useForgotPasswordForm, useResetPasswordForm, useSignInForm, useSignUpForm } from './forms/accountForms';
export { forgotPasswordRules, requiredText, resetPasswordRules, signInRules, signUpRules } from './forms/accountRules';
export { useCompanyPicker } from './forms/companyPicker';
export { gstRegistrations, newCompanyRules, useNewCompanyForm } from './forms/newCompany';
export { createSchemaForm, type FormErrors, formErrors, useSchemaForm } from './forms/schemaForm';
export { useSignupOpen, useSiteName } from './forms/serviceAnswers';
export { useSubmission } from './forms/submission';
export { type IconName, iconNames } from './icons';
export { type InvitationState, useInvitation } from './invitation';
export { isDesktop } from './isDesktop';
export { ITEMS_PAGE, ITEMS_WINDOW, itemsWindowStart, type ListWindow, useListWindow } from './listWindow';
export { chooseLocale } from './locale';
export { usesMacKeys } from './macKeys';
export { type CodeId, codeId } from './messages/codeId';
export { english } from './messages/english';
export { faults } from './messages/faults';
export { type Catalogue, createFormatter } from './messages/formatter';
export { hindi } from './messages/hindi';
export { defaultLocale, isLocale, type Locale, locales } from './messages/locales';
export { descriptions, messages, missingKeys } from './messages/messages';
export { MessagesProvider } from './messages/provider';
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
  visibleDestinations,
  withProductDestinations,
} from './navigation/destinationRules';
export { type Destination, type DestinationTab, destinations } from './navigation/destinations';
export { type DocPaths, docPaths } from './navigation/docPaths';
export { guardRedirect, inviteAfterSignIn } from './navigation/guard';
export { paths } from './navigation/paths';
export type {
  AudioCapture,
  CompanyDatabase,
  DbTransaction,
  FetchInit,
  FetchResponse,
  KeyValueStore,
  MissingParts,
  Observable,
  Platform,
  PlatformAudio,
  PlatformFetch,
  PlatformFiles,
  PlatformKind,
  PlatformPrint,
  PlatformScanner,
  PlatformSpeech,
  PlatformWebSocket,
  PrinterTarget,
  PrinterTransport,
  PrintOptions,
  QueuedTransaction,
  QuitGuard,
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
} from './platform';
export {
  clampEditorTabLimit,
  cleanPreferences,
  type EditorTabMode,
  editorTabLimit,
  type PaymentTypeChoice,
  type Preferences,
  preferenceDefaults,
  preferenceFields,
} from './preferenceRules';
export { createPrefsStore, type PrefsState } from './preferences';
export { checkManifest } from './products/checkManifest';
export { dorna } from './products/dorna';
export { kelvara } from './products/kelvara';
export { defineProduct, type ProductManifest } from './products/manifest';
export { ProductProvider, useProduct } from './products/productProvider';
export { type LeftBehind, quitPrompt, useQuitPrompt } from './quitPrompt';
export { roleLabel } from './roleLabel';
export {
  SCAN_FORMATS,
  SCAN_REPEAT_MS,
  type ScannerView,
  scanDeduper,
  scannerView,
  shouldAskPermission,
} from './scanner';
export { type CoreServices, createCoreServices, waitHydrated } from './services';
export { BOOT_WAIT_MS, createSessionStore, currentMembership, PROFILE_KEY, type SessionState } from './session';
export { fixedCommands, navigationCommands } from './shell/shellCommands';
export type { ShellCommand, ShellModel, ShellModuleRuntime, ShellNavEntry } from './shell/shellModel';
export { homeOf, moduleFacts, shellDestinations, shellNav, withRejections } from './shell/shellNav';
export { type ShellOptions, useShell } from './shell/useShell';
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
} from './shortcutRegistry';
export { type ShortcutDef, type ShortcutGroup, shortcuts } from './shortcuts';
export { type ResolvedTheme, useLayoutClass, useMacKeys, useResolvedTheme } from './theme/accessors';
export { contrast } from './theme/contrast';
export { cssVariables, themeVars } from './theme/cssVariables';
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
export { ACCESS_TOKEN_KEY, MemoryTokenStore, secureTokenStore, type TokenStore } from './tokenStore';
export { typedGstin } from './typedGstin';
export {
  CHUNK_SAMPLES,
  createPcm16Pipeline,
  createPcmChunker,
  createPcmResampler,
  downsampleToPcm16,
  floatToInt16,
  int16FromBytes,
  type Pcm16Pipeline,
  type PcmChunker,
  type PcmResampler,
  pcm16Bytes,
  rms,
  STT_RATE,
} from './voice/pcm';
