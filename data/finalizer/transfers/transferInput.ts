import type { TransferKind } from '@/domain/ledger/transfer';
import type { Decimal } from '@/domain/money/decimal';

/** Identifies the cheque that a transfer deposits or withdraws. */
export interface ChequeKey {
  /** The payment or document that carries the cheque. */
  readonly sourceId: string;
  /** Id of the cheque's `SplitRow` in that record. Empty if the record has no such rows, but a single amount. */
  readonly rowId: string;
}

/** A transfer between cash and bank accounts, a manual adjustment of one, or the deposit or withdrawal of a cheque. */
export interface CashTransferInput {
  readonly orgId: string;
  readonly companyId: string;
  readonly kind: TransferKind;
  readonly amountMinor: bigint;
  /** YYYY-MM-DD. */
  readonly date: string;
  readonly description?: string;
  /**
   * The bank account that the money leaves. Null, empty or absent if it leaves no bank account, e.g. if it is paid from
   * cash.
   */
  readonly fromBankAccountId?: string | null;
  /**
   * The bank account that receives the money. Null, empty or absent if no bank account receives it, e.g. if a cheque is
   * cashed.
   */
  readonly toBankAccountId?: string | null;
  /** Read only when `kind` is "cheque_deposit" or "cheque_withdraw". */
  readonly cheque?: ChequeKey | null;
}

export interface StockTransferLine {
  readonly itemId: string;
  /** In `unit`, if there is one, otherwise in the item's base unit. */
  readonly qty: Decimal;
  readonly unit?: TransferUnit | null;
}

/** The item's second unit. */
export interface TransferUnit {
  readonly code: string;
  /** How many of this unit are in one base unit. */
  readonly factor: Decimal;
}

/** Goods that move from one godown to another. */
export interface StockTransferInput {
  readonly orgId: string;
  readonly companyId: string;
  /** YYYY-MM-DD. */
  readonly date: string;
  readonly fromGodownId: string;
  readonly toGodownId: string;
  readonly note?: string;
  readonly lines: readonly StockTransferLine[];
}
