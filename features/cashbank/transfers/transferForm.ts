import type { PlainMessageId } from '@/core/messages/useT';
import type { CashTransfer } from '@/data/cashbank/bankRepository';
import { versionOf } from '@/data/finalizer/filledFrom';
import type { CashTransferInput } from '@/data/finalizer/transfers/transferInput';
import type { RowOwner } from '@/data/store/rowStamp';
import { Transfer } from '@/domain/ledger/transfer';
import { isRealDay } from '@/domain/shared/dateShape';
import { absAmount } from '../../shared/values/amounts';
import { countedPaise, toBookedPaise } from '../../shared/values/paiseText';
import { type TransferDialogKind, transferKindOf } from './transferKinds';

export const TRANSFER_DESCRIPTION_MAX = 500;

/** The transfer that the form adds or changes. */
export interface TransferTarget {
  readonly kind: TransferDialogKind;
  /** Id of the transfer to change. Null or absent for a new one. */
  readonly id?: string | null;
  /** The bank account that a new transfer starts with. */
  readonly bankId?: string;
}

export interface TransferForm {
  /** Version of the stored transfer that the form was filled from (see `versionOf`). Empty for a new one. */
  readonly version: string;
  readonly fromBank: string;
  /** For an adjustment: the adjusted bank account, even if its balance is reduced. */
  readonly toBank: string;
  /** Whether an adjustment adds to the balance or reduces it. */
  readonly add: boolean;
  readonly amount: string;
  readonly date: string;
  readonly description: string;
}

/** The bank accounts that the form has inputs for. */
export const transferBankFields = (kind: TransferDialogKind): { fromBank: boolean; toBank: boolean } => {
  // The form keeps the account of an adjustment in `toBank`, even if the balance is reduced. So `true` selects the kind
  // that adds money, which has its account on the `to` side.
  const { from, to } = Transfer.sides(transferKindOf(kind, true));
  return { fromBank: from === 'bank', toBank: to === 'bank' };
};

export function emptyTransferForm({ kind, bankId = '' }: TransferTarget, today: string): TransferForm {
  const bankFields = transferBankFields(kind);
  const banks = { fromBank: bankFields.fromBank ? bankId : '', toBank: bankFields.toBank ? bankId : '' };
  return { version: '', ...banks, add: true, amount: '', date: today, description: '' };
}

export function transferToForm(transfer: CashTransfer): TransferForm {
  const { kind, date, description } = transfer;
  const [from, to] = [transfer.fromBankAccountId ?? '', transfer.toBankAccountId ?? ''];
  const banks = kind === 'bank_adjust_reduce' ? { fromBank: '', toBank: from } : { fromBank: from, toBank: to };
  const amount = absAmount(transfer.amountMinor);
  return { version: versionOf(transfer), ...banks, add: !kind.endsWith('_reduce'), amount, date, description };
}

/**
 * Returns the error in a date. Anything but an ISO date is refused: dates are compared as text, so "5/3/2025" would
 * count as later than any lock date.
 */
export function transferDateError(date: string): PlainMessageId | undefined {
  if (date === '') return 'xfer_err_date';
  return isRealDay(date) ? undefined : 'sales_err_dateInvalid';
}

export function validateTransfer(kind: TransferDialogKind, form: TransferForm) {
  const bankFields = transferBankFields(kind);
  const errors: Partial<Record<keyof TransferForm, PlainMessageId>> = {};
  if (bankFields.fromBank && !form.fromBank) errors.fromBank = 'xfer_err_bank';
  if (bankFields.toBank && !form.toBank) errors.toBank = 'xfer_err_bank';
  if (kind === 'bank_to_bank' && form.fromBank && form.fromBank === form.toBank) errors.toBank = 'xfer_err_sameBank';
  if (toBookedPaise(form.amount) === 'invalid') errors.amount = 'err_numberInvalid';
  else if (countedPaise(form.amount) <= 0n) errors.amount = 'xfer_err_amount';
  const date = transferDateError(form.date);
  if (date) errors.date = date;
  if (form.description.trim().length > TRANSFER_DESCRIPTION_MAX) errors.description = 'xfer_err_description';
  return errors;
}

export function toTransferInput(
  owner: RowOwner,
  dialogKind: TransferDialogKind,
  form: TransferForm,
): CashTransferInput {
  const kind = transferKindOf(dialogKind, form.add);
  const { from, to } = Transfer.sides(kind);
  const source = dialogKind === 'bank_adjust' ? form.toBank : form.fromBank;
  return {
    orgId: owner.orgId,
    companyId: owner.companyId,
    kind,
    amountMinor: countedPaise(form.amount),
    date: form.date,
    description: form.description,
    fromBankAccountId: from === 'bank' ? source : null,
    toBankAccountId: to === 'bank' ? form.toBank : null,
  };
}

const correctionOf = ({ amount, add }: TransferForm) => (add ? countedPaise(amount) : -countedPaise(amount));

/**
 * The cash or bank balance after an adjustment is saved. If a stored adjustment is being changed, its old amount no
 * longer counts.
 */
export function updatedCash(balanceMinor: bigint, form: TransferForm, saved: CashTransfer | null): bigint {
  const before = saved && transferToForm(saved);
  return balanceMinor - (before?.toBank === form.toBank ? correctionOf(before) : 0n) + correctionOf(form);
}
