import type { PlainMessageId } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import type { TransferKind } from '@/domain/ledger/transfer';

/** The kinds that the user can choose. An adjustment is stored as one of two kinds, depending on its direction. */
export type TransferDialogKind = 'cash_adjust' | 'cash_to_bank' | 'bank_to_cash' | 'bank_to_bank' | 'bank_adjust';

export const transferDialogTitle: Readonly<Record<TransferDialogKind, PlainMessageId>> = {
  cash_to_bank: 'xfer_titleCashToBank',
  bank_to_cash: 'xfer_titleBankToCash',
  bank_to_bank: 'xfer_titleBankToBank',
  bank_adjust: 'xfer_titleBankAdjust',
  cash_adjust: 'xfer_titleCashAdjust',
};

interface TransferEntry {
  readonly kind: TransferDialogKind;
  readonly label: PlainMessageId;
  readonly icon: IconName;
}

/** The menu for transfers and adjustments on the page of a bank account. */
export const depositWithdrawMenu: readonly TransferEntry[] = [
  { kind: 'bank_to_cash', label: 'xfer_menuBankToCash', icon: 'arrow-up' },
  { kind: 'cash_to_bank', label: 'xfer_menuCashToBank', icon: 'arrow-down' },
  { kind: 'bank_to_bank', label: 'xfer_menuBankToBank', icon: 'repeat' },
  { kind: 'bank_adjust', label: 'xfer_menuAdjustBank', icon: 'sliders' },
];

export function transferKindOf(kind: TransferDialogKind, add: boolean): TransferKind {
  return kind === 'bank_adjust' || kind === 'cash_adjust' ? `${kind}_${add ? 'add' : 'reduce'}` : kind;
}

/** Returns the form's kind for a stored kind. Cheque transfers have no form, so their kinds are returned unchanged. */
export const dialogKindOf = (kind: string): TransferDialogKind =>
  kind.replace(/^((?:bank|cash)_adjust)_(?:add|reduce)$/, '$1') as TransferDialogKind;
