import { zero } from '../money/decimal';
import { Accounts } from './accounts';
import { JournalLine, sortedLines } from './journalLine';
import { PostingError, type PostingResult, type PostingStockLine, type StockMove } from './posting';

type Holder = { partyId?: string; bankAccountId?: string };

/** Collects the journal lines and stock movements of one entry. `result` throws if debits and credits are not equal. */
export class Builder {
  private readonly lines: JournalLine[] = [];
  private readonly moves: StockMove[] = [];
  private readonly mirrored: boolean;

  /**
   * `mirrored` swaps debits with credits and reverses stock movements. For example, a credit note is posted like a sale
   * in reverse.
   */
  constructor({ mirrored = false }: { mirrored?: boolean } = {}) {
    this.mirrored = mirrored;
  }

  /** A negative amount is posted on the opposite side. An amount of 0 adds no line. */
  debit(accountCode: string, amountMinor: bigint, holder: Holder = {}): void {
    const debitMinor = this.mirrored ? -amountMinor : amountMinor;
    if (debitMinor > 0n) this.lines.push(new JournalLine({ accountCode, ...holder, debitMinor }));
    if (debitMinor < 0n) this.lines.push(new JournalLine({ accountCode, ...holder, creditMinor: -debitMinor }));
  }

  credit(accountCode: string, amountMinor: bigint, holder?: Holder): void {
    this.debit(accountCode, -amountMinor, holder);
  }

  /** Adds stock movements. Free goods move stock like all others. */
  stock(lines: readonly PostingStockLine[], sign: 1 | -1): void {
    for (const { itemId, branchId, qty, freeQty, batchId } of lines) {
      const total = qty.plus(freeQty ?? zero);
      if (itemId === '' || total.isZero()) continue;
      const qtyDelta = total.times(this.mirrored ? -sign : sign);
      this.moves.push({ itemId, branchId, qtyDelta, ...(batchId ? { batchId } : {}) });
    }
  }

  result(): PostingResult {
    this.validate();
    return { journal: sortedLines(this.lines), stock: this.moves };
  }

  private validate(): void {
    if (this.lines.some((line) => line.accountCode === Accounts.bank && line.bankAccountId === '')) {
      throw new PostingError('bank_account_required');
    }
    const debit = this.lines.reduce((sum, line) => sum + line.debitMinor, 0n);
    const credit = this.lines.reduce((sum, line) => sum + line.creditMinor, 0n);
    if (debit !== credit)
      throw new PostingError('unbalanced_entry', `unbalanced entry: debit ${debit} != credit ${credit}`);
  }
}
