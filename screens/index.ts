export { AccountTypes } from './auth/AccountTypes';
export { emailInput } from './auth/emailInput';
export { Footer, type FooterProps } from './auth/Footer';
export { ForgotPasswordScreen } from './auth/ForgotPasswordScreen';
export { FormField } from './auth/FormField';
export { Logo } from './auth/Logo';
export { Notice, type NoticeProps } from './auth/Notice';
export { PasswordField, type PasswordFieldProps } from './auth/PasswordField';
export { ResetCodeForm } from './auth/ResetCodeForm';
export { SignInScreen } from './auth/SignInScreen';
export { SignUpScreen } from './auth/SignUpScreen';
export { TextLink } from './auth/TextLink';
export { AccountField, bankOptions } from './cashbank/AccountField';
export { AddBankAccount } from './cashbank/banks/AddBankAccount';
export { BankEditorSheet, type BankEditorSheetProps } from './cashbank/banks/BankEditorSheet';
export { PrintSwitchSheet } from './cashbank/banks/PrintSwitchSheet';
export { PrintTick } from './cashbank/banks/PrintTick';
export { EditorField } from './cashbank/EditorField';
export { EditorSheet } from './cashbank/EditorSheet';
export { CompanyPickerScreen } from './companies/CompanyPickerScreen';
export { NewCompanyScreen } from './companies/NewCompanyScreen';
export { LinkPaymentSheet, type LinkPaymentSheetProps } from './documents/editor/money/LinkPaymentSheet';
export { ExpiredBatchSheet, type ExpiredBatchSheetProps } from './documents/editor/questions/ExpiredBatchSheet';
export { LowStockSheet, type LowStockSheetProps } from './documents/editor/questions/LowStockSheet';
export { PartialSheet, type PartialSheetProps } from './documents/editor/questions/PartialSheet';
export { type SaveAnywayAnswer, SaveAnywaySheet } from './documents/editor/questions/SaveAnywaySheet';
export { ExpenseCategorySheet, type ExpenseCategorySheetProps } from './documents/expenses/ExpenseCategorySheet';
export {
  ExpenseItemSheet,
  type ExpenseItemSheetProps,
  ITEM_DESCRIPTION_MAX,
} from './documents/expenses/ExpenseItemSheet';
export {
  BillNumberField,
  type BillNumberFieldProps,
  CounterField,
  PrefixField,
} from './documents/numbering/BillNumberField';
export { GapSheet, type GapSheetProps } from './documents/numbering/GapSheet';
export { NumberNoticeNote } from './documents/numbering/NumberNoticeNote';
export { DashboardScreen } from './home/DashboardScreen';
export { InviteScreen } from './invite/InviteScreen';
export { CategoriesList } from './items/masters/CategoriesList';
export { NameSheet, type NameSheetProps } from './items/masters/NameSheet';
export { RowActions, type RowActionsProps } from './items/masters/RowActions';
export { Toolbar, type ToolbarProps } from './items/masters/Toolbar';
export { UnitSheet } from './items/masters/UnitSheet';
export { UnitsList } from './items/masters/UnitsList';
export { RejectionCard } from './rejections/RejectionCard';
export { RejectionsScreen } from './rejections/RejectionsScreen';
export { CrashReporter, reportCrashes } from './root/CrashReporter';
export { Guarded } from './root/Guarded';
export { MissingParts } from './root/MissingParts';
export { NotFoundScreen } from './root/NotFoundScreen';
export { Themed } from './root/Themed';
export { useReturnToApp } from './root/useReturnToApp';
export { useStartAt } from './root/useStartAt';
export { CustomField, type CustomFieldProps } from './shared/fields/CustomField';
export { HsnPickerSheet, type HsnPickerSheetProps } from './shared/fields/HsnPickerSheet';
export { RadioTile } from './shared/fields/RadioTile';
export { FirmAvatar, type FirmAvatarProps } from './shared/firms/FirmAvatar';
export { FirmChip, type FirmChipProps } from './shared/firms/FirmChip';
export { FirmFilterChip, type FirmFilterChipProps } from './shared/firms/FirmFilterChip';
export { ColumnFilterChip, type ColumnFilterChipProps } from './shared/lists/ColumnFilterChip';
export { ColumnFilterSheet, type ColumnFilterSheetProps } from './shared/lists/ColumnFilterSheet';
export { RemoveButton } from './shared/lists/RemoveButton';
export { RowCard } from './shared/lists/RowCard';
export { BackButton } from './shared/page/BackButton';
export { Placeholder } from './shared/page/Placeholder';
export { AppTabs } from './shell/AppTabs';
export { inFrontLayout } from './shell/inFrontLayout';
export { MoreScreen } from './shell/MoreScreen';
export { UpdateBanner } from './shell/UpdateBanner';
export { GodownManagementScreen } from './stock/godowns/GodownManagementScreen';
export { GodownSheet } from './stock/godowns/GodownSheet';
export { BatchDateInput, type BatchDateInputProps } from './stock/tracking/BatchDateInput';
export { BatchFields, type BatchFieldsProps } from './stock/tracking/BatchFields';
export { BatchRowCard } from './stock/tracking/BatchRowCard';
export { BatchSheet } from './stock/tracking/BatchSheet';
export { BatchStockLine, type BatchStockLineProps } from './stock/tracking/BatchStockLine';
export { ItemTrackingCard } from './stock/tracking/ItemTrackingCard';
export { QtyStepper, type QtyStepperProps } from './stock/tracking/QtyStepper';
export { SerialRows } from './stock/tracking/SerialRows';
export { SerialSheet } from './stock/tracking/SerialSheet';
export { TrackedItemName } from './stock/tracking/TrackedItemName';
export { StockTransferScreen } from './stock/transfers/StockTransferScreen';
export { StockTransfersScreen } from './stock/transfers/StockTransfersScreen';
export { StockTransferViewScreen } from './stock/transfers/StockTransferViewScreen';
export { TransferItemCard } from './stock/transfers/TransferItemCard';
export { TransferLineCard } from './stock/transfers/TransferLineCard';
export { TransferRow, type TransferRowProps } from './stock/transfers/TransferRow';
export { TransferShareSheet, type TransferShareSheetProps } from './stock/transfers/TransferShareSheet';
export { CompanyLayout, CompanyScreens } from './sync/CompanyLayout';
export { FirstSyncScreen } from './sync/FirstSyncScreen';
