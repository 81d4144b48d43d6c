import { toDecimal } from '@/domain/money/decimal';
import type { LineInput } from '../finalizer/documents/documentInput';
import type { SplitRow } from '../finalizer/records';
import type { CashTransferInput } from '../finalizer/transfers/transferInput';
import { line } from './books';
import { shop } from './company';

/** Random goods, amounts and dates. They are the same in every run if `below` is made from the same seed. */
export class Dice {
  readonly below: (count: number) => number;
  private made = 0;
  /** Possible dates of records. By default most lie around the start of a fiscal year. */
  days: readonly string[] = ['2025-03-30', '2025-03-31', '2025-04-01', '2025-04-02', '2025-06-15'];

  constructor(below: (count: number) => number) {
    this.below = below;
  }

  oneOf<T>(list: readonly T[]): T {
    return list[this.below(list.length)] as T;
  }

  chance(percent: number) {
    return this.below(100) < percent;
  }

  date() {
    return this.oneOf(this.days);
  }

  amount(most: bigint) {
    return most <= 1n ? most : BigInt(1 + this.below(Number(most)));
  }

  /**
   * A random line. Its serial numbers contain the line's position, since two lines of a document must not share one.
   */
  private line(at: number): LineInput {
    const qty = 1 + this.below(5);
    const serials = [`S${this.below(30)} ${at}`, `s${30 + this.below(30)} ${at}`];
    return this.oneOf<() => LineInput>([
      () =>
        line('soap', `${qty}`, {
          freeQty: toDecimal(`${this.below(2)}`),
          discountPct: toDecimal(this.oneOf(['0', '7.5'])),
        }),
      () => line('oil', `${qty}.25`, { inclusive: this.chance(50) }),
      () => line('cup', `${3 * qty}`, { unitCode: 'PCS', unitFactor: toDecimal('12'), unitPrice: '10' }),
      () => line('syrup', `${qty}`, { batch: { batchNo: this.oneOf(['B1', 'b1 ', 'B2']), expDate: '2026-01-31' } }),
      () => line('phone', '2', { serialNos: serials }),
      () => ({ ...line('plain', '1', { unitPrice: '40' }), itemId: null, kind: 'charge', description: 'Packing' }),
    ])();
  }

  lines(): LineInput[] {
    return [
      line('plain', '2', { unitPrice: this.oneOf(['100', '10']) }),
      ...Array.from({ length: this.below(3) }, (_, at) => this.line(at)),
    ];
  }

  /** Splits an amount into one or two money rows. Each row gets an id, which amendments keep, as in the editor. */
  money(total: bigint): SplitRow[] {
    const first = this.amount(total);
    return [first, total - first]
      .filter((amountMinor) => amountMinor > 0n)
      .map((amountMinor) => {
        const mode = this.oneOf(['cash', 'cheque', 'upi']);
        this.made += 1;
        return { id: `money-${this.made}`, mode, amountMinor, bankAccountId: mode === 'upi' ? shop.bankId : null };
      });
  }

  transfer(): CashTransferInput {
    const [fromBankAccountId, toBankAccountId] = [shop.bankId, shop.otherBankId];
    const sides = this.oneOf([
      { kind: 'cash_to_bank', toBankAccountId },
      { kind: 'bank_to_cash', fromBankAccountId },
      { kind: 'bank_to_bank', fromBankAccountId, toBankAccountId },
      { kind: 'bank_adjust_reduce', fromBankAccountId },
      { kind: 'cash_adjust_add' },
    ] as const);
    return {
      orgId: shop.orgId,
      companyId: shop.companyId,
      ...sides,
      date: this.date(),
      amountMinor: this.amount(50_000n),
    };
  }
}
