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
export { CompanyPickerScreen } from './companies/CompanyPickerScreen';
export { NewCompanyScreen } from './companies/NewCompanyScreen';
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
export { RejectionCard } from './rejections/RejectionCard';
export { RejectionsScreen } from './rejections/RejectionsScreen';
export { CrashReporter, reportCrashes } from './root/CrashReporter';
export { Guarded } from './root/Guarded';
export { MissingParts } from './root/MissingParts';
export { NotFoundScreen } from './root/NotFoundScreen';
export { Themed } from './root/Themed';
export { useReturnToApp } from './root/useReturnToApp';
export { useStartAt } from './root/useStartAt';
export { HsnPickerSheet, type HsnPickerSheetProps } from './shared/fields/HsnPickerSheet';
export { RadioTile } from './shared/fields/RadioTile';
export { FirmAvatar, type FirmAvatarProps } from './shared/firms/FirmAvatar';
export { FirmChip, type FirmChipProps } from './shared/firms/FirmChip';
export { FirmFilterChip, type FirmFilterChipProps } from './shared/firms/FirmFilterChip';
export { ColumnFilterChip, type ColumnFilterChipProps } from './shared/lists/ColumnFilterChip';
export { ColumnFilterSheet, type ColumnFilterSheetProps } from './shared/lists/ColumnFilterSheet';
export { RowCard } from './shared/lists/RowCard';
export { BackButton } from './shared/page/BackButton';
export { Placeholder } from './shared/page/Placeholder';
export { AppTabs } from './shell/AppTabs';
export { inFrontLayout } from './shell/inFrontLayout';
export { MoreScreen } from './shell/MoreScreen';
export { UpdateBanner } from './shell/UpdateBanner';
export { CompanyLayout, CompanyScreens } from './sync/CompanyLayout';
export { FirstSyncScreen } from './sync/FirstSyncScreen';
