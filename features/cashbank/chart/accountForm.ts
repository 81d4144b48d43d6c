/*
 * Holds the rules of the ledger editor's form: its blank state, how a stored account fills it, and
 * which fields are in error. The opening balance is kept as text while the user types and becomes
 * a bigint in minor units only for checking and through `openingAmountMinor`. The sign is not part
 * of the amount, since `openingSide` tells debit from credit.
 */
import type { PlainMessageId } from '@/core/messages/useT';
import type { AccountOpeningState } from '@/data/cashbank/accountRepository';
import type { ChartAccount } from '@/domain/ledger/chart';
import type { AccountSide } from '@/domain/ledger/openingBalance';
import { isRealDay } from '@/domain/shared/dateShape';
import { minorText } from '../../shared/values/amounts';
import { countedPaise, toBookedPaise } from '../../shared/values/paiseText';
import { accountNameError } from './accountNames';

const ACCOUNT_CODE_MAX = 20;

export interface AccountEditorForm {
  readonly name: string;
  readonly groupCode: string;
  readonly isSubAccount: boolean;
  readonly parentLedgerCode: string;
  /** The user's own code for the account. */
  readonly displayCode: string;
  readonly openingSide: AccountSide;
  readonly openingAmount: string;
  readonly openingAsOf: string;
}

export const emptyAccountEditor = (asOf: string): AccountEditorForm => ({
  name: '',
  groupCode: '',
  isSubAccount: false,
  parentLedgerCode: '',
  displayCode: '',
  openingSide: 'dr',
  openingAmount: '',
  openingAsOf: asOf,
});

/**
 * An account without an opening balance starts on the debit side with today's date. `isSubAccount`
 * is not read from the account but follows from it having a parent.
 */
export function accountToEditor(account: ChartAccount, opening: AccountOpeningState, today: string): AccountEditorForm {
  const { name, groupCode, parentLedgerCode, displayCode } = account;
  return {
    name,
    groupCode,
    isSubAccount: parentLedgerCode !== '',
    parentLedgerCode,
    displayCode,
    openingSide: opening.value?.side ?? 'dr',
    openingAmount: minorText(opening.value?.amountMinor ?? 0n),
    openingAsOf: opening.asOf ?? today,
  };
}

export function validateAccountEditor(form: AccountEditorForm) {
  const errors: Partial<Record<keyof AccountEditorForm, PlainMessageId>> = {};
  const name = accountNameError(form.name, 'acc_err_nameRequired');
  if (name) errors.name = name;
  if (!form.groupCode) errors.groupCode = 'acc_err_groupRequired';
  if (form.isSubAccount && !form.parentLedgerCode) errors.parentLedgerCode = 'acc_err_parentRequired';
  if (form.displayCode.trim().length > ACCOUNT_CODE_MAX) errors.displayCode = 'acc_err_codeTooLong';
  // A missing amount counts as zero, which is no error. The date is checked only for an amount
  // above zero, so an empty date passes while nothing is opened.
  const amount = toBookedPaise(form.openingAmount) ?? 0n;
  if (amount === 'invalid' || amount < 0n) errors.openingAmount = 'err_numberInvalid';
  else if (amount > 0n && !isRealDay(form.openingAsOf)) errors.openingAsOf = 'sales_err_dateInvalid';
  return errors;
}

export function openingAmountMinor({ openingAmount }: Pick<AccountEditorForm, 'openingAmount'>): bigint {
  // A result of zero or less becomes 0n, so the returned amount is never negative.
  const minor = countedPaise(openingAmount);
  return minor > 0n ? minor : 0n;
}
