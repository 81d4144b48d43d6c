export { useHsnSearch } from './cashbank/useHsnSearch';
export { greetingFor, useGreeting } from './home/greeting';
export { parseSellKind, type SellKind } from './items/sellKind';
export { dataUri, type FirmPictures, useFirmAssets } from './printing/firmAssets';
export { type AmountView, absAmount, amountView, decimalView } from './shared/amounts';
export { type AdditionalCharge, CHARGE_NAME_MAX, parseCharges, validateCharge } from './shared/charges';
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
} from './shared/columnFilters';
export { dmyDate } from './shared/dmyDate';
export { type BillTotals, billTotalsRows, lineAmountWithTax, taxComponentRows } from './shared/documentTotals';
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
export { type FirmOption, firmFilterShown, firmInitial, useFirmFilter, useFirmOptions } from './shared/firmFilter';
export {
  partyTxnColumns,
  partyTxnFilterColumns,
  partyTxnStatus,
  partyTxnText,
  partyTxnTime,
  partyTxnTypeLabel,
  partyTxnTypes,
} from './shared/partyTransactions';
export {
  isReceiptMode,
  type PaymentType,
  paymentTypesOf,
  paymentTypesText,
  type ReceiptMode,
  type ReceiptModeOption,
  receiptModeOption,
  receiptModeOptions,
} from './shared/paymentModes';
export { paymentPaths } from './shared/paymentPaths';
export { defaultPaymentsFilter, isPaymentsFilterActive, type PaymentsFilter } from './shared/paymentsFilter';
export { dueDateFor, type PaymentTerm, parsePaymentTerms, termForDueDate } from './shared/paymentTerms';
export { addDays, type DateRange, type PeriodId, periodBounds, periodOptions, periodToReveal } from './shared/periods';
export { receiptStatus } from './shared/receiptStatus';
export { type SaleSettings, saleSettingsOf, useSaleSettings } from './shared/saleSettings';
export { rowPartyLabel, type SaleStatus, type StatusView, saleStatus } from './shared/saleStatus';
export {
  defaultSalesFilter,
  isSalesFilterActive,
  type SalesFilter,
  saleStatusOptions,
  salesSortOptions,
} from './shared/salesFilter';
export { readStoredList, storedName } from './shared/storedList';
export { type ActionResult, showResult, useAction } from './shared/useAction';
export { useColumnFilterForm, useColumnFilters } from './shared/useColumnFilters';
export { type FieldErrors, type FormOptions, useForm } from './shared/useForm';
export { useGoBack } from './shared/useGoBack';
export { useLeaveGuard } from './shared/useLeaveGuard';
export { useWindowedList, type WindowedListOptions } from './shared/useWindowedList';
export { billingModule, type ShellModule, useBillingModule } from './shell/billingModule';
export { type PhoneTab, phoneTabs } from './shell/phoneTabs';
export { type UpdateNotice, updateNotice, useUpdateNotice } from './shell/updateNotice';
export { ShellProvider, useShell } from './shell/useShell';
