import { wholeMinor } from '../money/wholeMinor';
import { memberOf } from '../shared/memberOf';
import { Accounts } from './accounts';
import { JournalLine } from './journalLine';

export const TransferKind = {
  cashToBank: 'cash_to_bank',
  bankToCash: 'bank_to_cash',
  bankToBank: 'bank_to_bank',
  bankAdjustAdd: 'bank_adjust_add',
  bankAdjustReduce: 'bank_adjust_reduce',
  cashAdjustAdd: 'cash_adjust_add',
  cashAdjustReduce: 'cash_adjust_reduce',
  chequeDeposit: 'cheque_deposit',
  chequeWithdraw: 'cheque_withdraw',
} as const;
export type TransferKind = (typeof TransferKind)[keyof typeof TransferKind];

export const transferKinds: readonly TransferKind[] = Object.values(TransferKind);

/** Source types of the journal entries for transfers. */
export const TransferSource = { transfer: 'transfer', reversal: 'reversal' } as const;

/** Contra accounts for corrections of a cash or bank balance. */
export const AdjustmentAccounts = {
  cashAdd: 'CASH_ADJ_ADD',
  cashReduce: 'CASH_ADJ_REDUCE',
  bankIncrease: 'BANK_ADJ_INC',
  bankDecrease: 'BANK_ADJ_DEC',
} as const;

export const ChequeAccounts = {
  undeposited: Accounts.chqUndeposited,
  unwithdrawn: Accounts.chqUnwithdrawn,
} as const;

export type TransferErrorCode =
  | 'transfer_kind_invalid'
  | 'transfer_amount_invalid'
  | 'bank_account_required'
  | 'transfer_bank_unexpected'
  | 'transfer_same_bank';

export class TransferError extends Error {
  override name = 'TransferError';
  readonly code: TransferErrorCode;

  constructor(code: TransferErrorCode) {
    super(code);
    this.code = code;
  }
}

/** What one side of a transfer needs: no bank account, a bank account, or either a bank account or cash. */
type TransferSide = 'none' | 'bank' | 'cash_or_bank';

interface Rule {
  readonly from: TransferSide;
  readonly to: TransferSide;
  readonly debit: string;
  readonly credit: string;
}

const { cash, bank } = Accounts;

/**
 * The accounts that each kind of transfer debits and credits. `bank` stands for the bank account that the user chooses.
 * For a cheque, the user can also choose cash.
 */
const rules: Record<TransferKind, Rule> = {
  cash_to_bank: { from: 'none', to: 'bank', debit: bank, credit: cash },
  bank_to_cash: { from: 'bank', to: 'none', debit: cash, credit: bank },
  bank_to_bank: { from: 'bank', to: 'bank', debit: bank, credit: bank },
  bank_adjust_add: { from: 'none', to: 'bank', debit: bank, credit: AdjustmentAccounts.bankIncrease },
  bank_adjust_reduce: { from: 'bank', to: 'none', debit: AdjustmentAccounts.bankDecrease, credit: bank },
  cash_adjust_add: { from: 'none', to: 'none', debit: cash, credit: AdjustmentAccounts.cashAdd },
  cash_adjust_reduce: { from: 'none', to: 'none', debit: AdjustmentAccounts.cashReduce, credit: cash },
  cheque_deposit: { from: 'none', to: 'cash_or_bank', debit: bank, credit: ChequeAccounts.undeposited },
  cheque_withdraw: { from: 'cash_or_bank', to: 'none', debit: ChequeAccounts.unwithdrawn, credit: bank },
};

export interface TransferPostingInput {
  kind: string;
  amountMinor: bigint | number;
  fromBankAccountId: string;
  toBankAccountId: string;
}

function isKind(text: string): text is TransferKind {
  return memberOf(TransferKind, text) !== undefined;
}

function sides(kind: TransferKind): { from: TransferSide; to: TransferSide } {
  const { from, to } = rules[kind];
  return { from, to };
}

function isAdjustment(kind: string): boolean {
  return kind.includes('_adjust_');
}

function isCheque(kind: string): boolean {
  return kind === 'cheque_deposit' || kind === 'cheque_withdraw';
}

/** The debit line and the credit line of a transfer. */
function posting({ kind, amountMinor, fromBankAccountId, toBankAccountId }: TransferPostingInput): JournalLine[] {
  if (!isKind(kind)) throw new TransferError('transfer_kind_invalid');
  const amount = wholeMinor(amountMinor);
  if (!amount) throw new TransferError('transfer_amount_invalid');
  const { from, to, debit, credit } = rules[kind];
  const given = [
    [from, fromBankAccountId],
    [to, toBankAccountId],
  ] as const;
  if (given.some(([side, id]) => side === 'bank' && id === '')) throw new TransferError('bank_account_required');
  if (given.some(([side, id]) => side === 'none' && id !== '')) throw new TransferError('transfer_bank_unexpected');
  if (kind === 'bank_to_bank' && fromBankAccountId === toBankAccountId) throw new TransferError('transfer_same_bank');

  const holder = (accountCode: string, bankAccountId: string) => {
    if (accountCode !== bank) return { accountCode };
    return bankAccountId === '' ? { accountCode: cash } : { accountCode, bankAccountId };
  };
  return [
    new JournalLine({ ...holder(debit, toBankAccountId), debitMinor: amount }),
    new JournalLine({ ...holder(credit, fromBankAccountId), creditMinor: amount }),
  ];
}

export const Transfer = { isKind, sides, isAdjustment, isCheque, posting } as const;
