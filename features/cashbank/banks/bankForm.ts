import type { PlainMessageId } from '@/core/messages/useT';
import type { BankAccount, BankOpeningState } from '@/data/cashbank/bankRepository';
import { BankPrint } from '@/domain/company/bankPrint';
import { isRealDay } from '@/domain/shared/dateShape';
import { minorText } from '../../shared/values/amounts';
import { countedPaise, toBookedPaise } from '../../shared/values/paiseText';

/** Maximum length of the names of the account, the bank and the holder. */
export const BANK_NAME_MAX = 80;

const ACCOUNT_NO = /^[A-Za-z0-9]{9,18}$/;
const IFSC = /^[A-Z]{4}0[A-Z0-9]{6}$/;
const UPI_ID = /^[A-Za-z0-9._-]{2,}@[A-Za-z]{2,}$/;

export interface BankEditorForm {
  readonly name: string;
  /** Negative for an overdraft. */
  readonly openingAmount: string;
  readonly openingAsOf: string;
  readonly accountNo: string;
  readonly ifsc: string;
  readonly upiId: string;
  readonly bankName: string;
  readonly holderName: string;
  readonly printUpiQr: boolean;
  readonly printDetails: boolean;
}

export type BankTextField = Exclude<keyof BankEditorForm, 'printUpiQr' | 'printDetails'>;

/** `print` is an error that concerns both print options. */
type BankFormErrors = { [Field in BankTextField | 'print']?: PlainMessageId };

export const emptyBankEditor = (today: string): BankEditorForm => ({
  name: '',
  openingAmount: '',
  openingAsOf: today,
  accountNo: '',
  ifsc: '',
  upiId: '',
  bankName: '',
  holderName: '',
  printUpiQr: false,
  printDetails: false,
});

export function bankToEditor(bank: BankAccount, opening: BankOpeningState, today: string): BankEditorForm {
  const { name, accountNo, ifsc, upiId, bankName, holderName, printUpiQr, printDetails } = bank;
  const opened = { openingAmount: minorText(opening.amountMinor), openingAsOf: opening.asOf ?? today };
  return { name, ...opened, accountNo, ifsc, upiId, bankName, holderName, printUpiQr, printDetails };
}

export function validateBankEditor(form: BankEditorForm): BankFormErrors {
  const [accountNo, ifsc, upiId] = [form.accountNo.trim(), form.ifsc.trim().toUpperCase(), form.upiId.trim()];
  const errors: BankFormErrors = {};
  if (!form.name.trim()) errors.name = 'bank_err_nameRequired';
  for (const field of ['name', 'bankName', 'holderName'] as const) {
    if (form[field].trim().length > BANK_NAME_MAX) errors[field] = 'bank_err_tooLong';
  }
  if (toBookedPaise(form.openingAmount) === 'invalid') errors.openingAmount = 'err_numberInvalid';
  if (form.openingAsOf === '') errors.openingAsOf = 'bank_err_asOfRequired';
  else if (!isRealDay(form.openingAsOf)) errors.openingAsOf = 'sales_err_dateInvalid';
  if (!accountNo && (form.printUpiQr || form.printDetails)) errors.accountNo = 'bank_err_accountNoRequired';
  if (accountNo && !ACCOUNT_NO.test(accountNo)) errors.accountNo = 'bank_err_accountNo';
  if (ifsc && !IFSC.test(ifsc)) errors.ifsc = 'bank_err_ifsc';
  if (!upiId && form.printUpiQr) errors.upiId = 'bank_err_upiRequired';
  if (upiId && !UPI_ID.test(upiId)) errors.upiId = 'bank_err_upi';
  if (BankPrint.needsIfscOrUpi(form)) errors.print = 'bank_err_ifscOrUpi';
  return errors;
}

export const openingMinor = (form: Pick<BankEditorForm, 'openingAmount'>): bigint => countedPaise(form.openingAmount);

/** Whether the account has any details besides its name and balance. The holder's name alone does not count. */
export const hasBankDetails = (form: BankEditorForm): boolean =>
  Boolean(form.accountNo || form.ifsc || form.upiId || form.bankName || form.printUpiQr || form.printDetails);
