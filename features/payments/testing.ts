import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, vi } from 'vitest';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import type { PaymentInput } from '@/data/finalizer/payments/paymentInput';
import { line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { type CounterOptions, openCounter } from '../documents/editor/testing';
import type { PaymentEditorTarget } from './editor/paymentState';
import { usePaymentEditor } from './editor/usePaymentEditor';

/** The example shop. The customer Asha owes ₹100 on bill "A" and ₹80 on the later bill "B". */
export async function openTill(options: CounterOptions = {}) {
  const counter = await openCounter(options);
  const { db, data, wrapper } = counter;

  function owe(id: string, unitPrice: string, { docType = 'sale', ...more }: Partial<DocumentInput> = {}) {
    const lines = [line('plain', '1', { unitPrice, gstRate: toDecimal('0') })];
    return counter.book(id, docType, { lines, ...more });
  }
  await owe('B', '80', { docDate: '2024-04-05' });
  await owe('A', '100', { docDate: '2024-04-01' });

  function use<Model>(hook: () => Model) {
    const { result, unmount } = renderHook(hook, { wrapper });
    const now = () => result.current;
    return {
      now,
      close: unmount,
      work: <Result>(step: (model: Model) => Result) => act(async () => step(now())),
      becomes: (wanted: object) => waitFor(() => expect(now()).toMatchObject(wanted)),
    };
  }

  return {
    ...counter,
    owe,
    use,
    pay: (id: string, amountMinor: bigint, more: Partial<PaymentInput> = {}) =>
      data.finalizer.finalizePayment(paymentInput(amountMinor, more), { id }),
    /** A payment of ₹50 in cash and ₹100 by a cheque, which is then deposited. */
    async payByDepositedCheque(id: string) {
      const cheque = { id: 'cheque', mode: 'cheque', amountMinor: 10000n };
      await data.finalizer.finalizePayment(
        paymentInput(15000n, { rows: [{ mode: 'cash', amountMinor: 5000n }, cheque] }),
        { id },
      );
      await data.finalizer.saveTransfer({
        orgId: shop.orgId,
        companyId: shop.companyId,
        kind: 'cheque_deposit',
        amountMinor: cheque.amountMinor,
        date: '2025-06-16',
        toBankAccountId: shop.bankId,
        cheque: { sourceId: id, rowId: cheque.id },
      });
    },
    payments: (columns: string) => db.getAll(`SELECT ${columns} FROM payments WHERE deleted_at IS NULL ORDER BY hlc`),
    async links() {
      const rows = await db.getAll('SELECT * FROM payment_allocations WHERE deleted_at IS NULL ORDER BY invoice_id');
      return rows.map((row) => `${row.invoice_id} ${row.amount_minor}`);
    },
    async edit(target: Partial<PaymentEditorTarget> = {}) {
      const callbacks = { onClose: vi.fn(), onSaved: vi.fn() };
      const editor = use(() => usePaymentEditor({ id: null, ...target }, callbacks));
      await editor.becomes({ ready: true, state: { firmId: expect.stringMatching(/./), branchId: shop.godownId } });
      return { ...editor, ...callbacks, save: () => editor.work((e) => e.save()) };
    },
  };
}
