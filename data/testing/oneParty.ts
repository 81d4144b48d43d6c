import { zero } from '@/domain/money/decimal';
import type { Finalizer } from '../finalizer/finalizer';
import type { PaymentInput } from '../finalizer/payments/paymentInput';
import { PartyRepository } from '../parties/partyRepository';
import { Hlc } from '../store/clock';
import type { CompanyDatabase } from '../store/database';
import { documentInput, line, paymentInput } from './books';
import { shop } from './company';

type Way = 'in' | 'out';

/** Helpers to trade with one party: a customer for "in", a supplier for "out". Amounts are in rupees. */
export function tradeWith(
  { db, finalizer }: { readonly db: CompanyDatabase; readonly finalizer: Finalizer },
  way: Way,
  today = '2025-06-15',
  partyId: string = shop.trader,
) {
  const [bill, note, otherBill, otherPayment] =
    way === 'in'
      ? (['sale', 'credit_note', 'purchase', 'out'] as const)
      : (['purchase', 'debit_note', 'sale', 'in'] as const);
  const document = (docType: typeof bill | typeof note | typeof otherBill, rupees: number, more = {}) =>
    documentInput(docType, {
      partyId,
      docDate: today,
      lines: [line('plain', '1', { unitPrice: `${rupees}`, gstRate: zero })],
      ...more,
    });
  const pay =
    (kind: Way) =>
    (rupees: number, { billId = '', ...more }: Partial<PaymentInput> & { readonly billId?: string } = {}) => {
      const amount = BigInt(rupees) * 100n;
      const links = billId ? [{ invoiceId: billId, amountMinor: amount }] : [];
      return finalizer.finalizePayment(paymentInput(amount, { kind, partyId, links, payDate: today, ...more }));
    };
  return {
    bill: (id: string, rupees: number, more = {}) => finalizer.finalizeNew(document(bill, rupees, more), { id }),
    returnGoods: (billId: string, rupees: number) =>
      finalizer.finalizeNew(document(note, rupees, { refInvoiceId: billId })),
    /** A bill in the other direction, e.g. a purchase from a customer. */
    oppositeBill: (rupees: number) => finalizer.finalizeNew(document(otherBill, rupees)),
    pays: pay(way),
    /** A payment in the other direction, e.g. one that repays a customer's advance. */
    refund: pay(otherPayment),
    /** Sets the opening balance. If it is negative, the shop owes the customer, or the supplier owes the shop. */
    opensWith(rupees: number, asOf = '2025-04-01') {
      const side = rupees > 0 === (way === 'in') ? 'receivable' : 'payable';
      const opening = { side, amountMinor: Math.abs(rupees) * 100, asOf } as const;
      const parties = new PartyRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
      return parties.save({ orgId: shop.orgId, companyId: shop.companyId, id: partyId, fields: {}, opening });
    },
  };
}
