import { expect, test } from 'vitest';
import { mapOpenBills, mapUnused, openBillsQuery, unusedByPartyQuery } from '@/data/payments/allocations';
import { readQuery } from '@/data/store/readQuery';
import { documentInput, line, openBooks } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { Dice } from '@/data/testing/dice';
import type { AllocationRow } from '@/domain/documents/allocation';
import { toDecimal } from '@/domain/money/decimal';
import { seeded } from '@/domain/testing/seeded';
import { settlesMinor } from './paymentAmounts';
import { readPaymentForm } from './paymentForm';
import { blankPayment, type PaymentEditorState } from './paymentState';
import { type PaymentEditorAction, reducePayment } from './reducePayment';
import { paymentLinksInput, toPaymentInput } from './toPaymentInput';
import { validatePayment } from './validatePayment';

/** What the test expects of a payment: its amount including the discount, and its links. */
interface ExpectedPayment {
  readonly total: bigint;
  readonly links: readonly AllocationRow[];
}

const linkedTotal = (links: readonly AllocationRow[]) => links.reduce((sum, { amountMinor }) => sum + amountMinor, 0n);

test('the ledger accepts every payment that the form accepts, and the open amounts are right after random changes', async () => {
  const { db, finalizer } = await openBooks();
  const dice = new Dice(seeded(3));
  const bills = new Map<string, bigint>();
  const payments = new Map<string, ExpectedPayment>();
  let saves = 0;
  const openBills = (paymentId: string | null = null) =>
    readQuery(db, openBillsQuery(shop.companyId, shop.customer, paymentId, 'in', shop.firmId), mapOpenBills);

  async function withRandomChanges(form: PaymentEditorState): Promise<PaymentEditorState> {
    const open = await openBills(form.paymentId);
    const amount = () => dice.oneOf(['', '0.01', '50', '123.45', '500', '2000']);
    const anyBill = () => dice.oneOf(open)?.invoiceId ?? '';
    const anyRow = ({ moreRows }: PaymentEditorState) => dice.oneOf(moreRows)?.key ?? '';
    const actions: readonly ((state: PaymentEditorState) => PaymentEditorAction)[] = [
      () => ({ type: 'setAmount', value: amount(), bills: open }),
      () => ({ type: 'setDiscount', value: dice.oneOf(['', '5', '10.5']), bills: open }),
      () => ({ type: 'setMode', mode: dice.oneOf(['cash', 'upi', 'cheque']), bankAccountId: shop.bankId }),
      () => ({ type: 'addRow', bankAccountId: shop.bankId }),
      (state) => ({ type: 'setRow', key: anyRow(state), patch: { amount: amount() }, bills: open }),
      (state) => ({ type: 'removeRow', key: anyRow(state), bills: open }),
      () => ({ type: 'toggleBill', invoiceId: anyBill(), bills: open }),
      () => ({ type: 'setLink', invoiceId: anyBill(), value: open.length > 0 ? amount() : '' }),
      () => ({ type: 'autoFill', bills: open }),
    ];
    const steps = Array.from({ length: 1 + dice.below(6) }, () => dice.oneOf(actions));
    return steps.reduce((state, action) => reducePayment(state, action(state)), form);
  }

  async function savePayment(id: string | null) {
    const blank = { branchId: shop.godownId, firmId: shop.firmId, partyId: shop.customer, today: '2025-06-15' };
    const form = (id && (await readPaymentForm(db, id))) || blankPayment(blank);
    const typed = await withRandomChanges(form);
    if (validatePayment(typed, await openBills(id)).blocking) return;
    const input = toPaymentInput(typed, shop);
    const filledFrom = { version: form.version, links: paymentLinksInput(form) };
    const saving = id ? finalizer.amendPayment(id, input, { filledFrom }) : finalizer.finalizePayment(input);
    payments.set((await saving).paymentId, { total: settlesMinor(typed), links: input.links });
    saves += 1;
  }
  async function sell() {
    const lines = [line('plain', '1', { unitPrice: dice.oneOf(['80', '333.33', '1200']), gstRate: toDecimal('0') })];
    const { invoiceId, grandTotalMinor } = await finalizer.finalizeNew(documentInput('sale', { lines }));
    bills.set(invoiceId, grandTotalMinor);
  }
  async function cancelBill() {
    const id = dice.oneOf([...bills.keys()]);
    if (!id) return;
    await finalizer.cancelInvoice(id, 'a mistake');
    bills.delete(id);
    for (const [paymentId, { total, links }] of payments) {
      payments.set(paymentId, { total, links: links.filter(({ invoiceId }) => invoiceId !== id) });
    }
  }
  async function cancelPayment() {
    const id = dice.oneOf([...payments.keys()]);
    if (id && payments.delete(id)) await finalizer.cancelPayment(id, 'bounced');
  }
  const anyPayment = () => savePayment(dice.oneOf([...payments.keys()]) ?? null);

  for (let step = 1; step <= 150; step += 1) {
    const often = [sell, () => savePayment(null), anyPayment];
    await dice.oneOf([...often, ...often, ...often, cancelBill, cancelPayment])();

    const expectedPayments = [...payments.values()];
    const links = expectedPayments.flatMap((payment) => payment.links);
    const onBill = (id: string) => linkedTotal(links.filter(({ invoiceId }) => invoiceId === id));
    const expectedBills = [...bills]
      .map(([id, total]) => [id, total - onBill(id)] as const)
      .filter(([, open]) => open !== 0n);
    const shown = (await openBills()).map(({ invoiceId, openMinor }) => [invoiceId, openMinor] as const);
    expect(new Map(shown), `step ${step}`).toEqual(new Map(expectedBills));
    const unused = expectedPayments.reduce((sum, payment) => sum + payment.total - linkedTotal(payment.links), 0n);
    expect(await readQuery(db, unusedByPartyQuery(shop.customer), mapUnused), `step ${step}`).toBe(unused);
  }
  expect(saves, 'a form that is never saved shows nothing').toBeGreaterThan(30);
});
