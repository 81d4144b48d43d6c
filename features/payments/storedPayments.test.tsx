import { expect, test, vi } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { addRow, shop } from '@/data/testing/company';
import { useDocRowMenu } from '../documents/view/useDocRowMenu';
import { useSaleView } from '../documents/view/useSaleView';
import { usePaymentsList } from './list/usePaymentsList';
import { openTill } from './testing';
import { usePaymentActions } from './usePaymentActions';
import { usePaymentView } from './view/usePaymentView';

const both = [
  { invoiceId: 'A', amountMinor: 10000n },
  { invoiceId: 'B', amountMinor: 5000n },
];
const paid = { id: 'paid', number: '1' };
const navigate = () => {};
const worth = (value: string) => ({ value });

test('a bill can be unlinked from a payment, and a payment can be cancelled with a reason', async () => {
  const till = await openTill();
  await till.pay('paid', 14000n, { discountMinor: 1000n, links: both });
  const page = till.use(() => usePaymentView('paid'));
  await page.becomes({ status: { status: 'settled' }, view: { partyName: 'Asha', total: worth('150.00') } });
  await page.work((v) => v.actions.unlink('paid', 'A'));
  await page.becomes({ status: { amount: '₹100.00' }, view: { links: [{ invoiceId: 'B', amount: worth('50.00') }] } });

  await page.work((v) => v.actions.cancel.openFor(paid));
  await page.work((v) => v.actions.cancel.setReason('  '));
  expect(await page.work((v) => v.actions.cancel.submit())).toMatchObject({ message: 'sales_err_reasonRequired' });
  await page.work((v) => v.actions.cancel.setReason(` ${'x'.repeat(250)}`));
  const twice = await page.work(({ actions: { cancel } }) => Promise.all([cancel.submit(), cancel.submit()]));
  expect(twice).toEqual([{ ok: true }, { ok: false, message: 'pay_cancelFailed' }]);
  await page.becomes({
    view: { cancelReason: 'x'.repeat(200), unused: worth('0.00') },
    can: { edit: false, cancel: false, delete: false, unlink: false, print: true },
    actions: { cancel: { open: false } },
  });
});

test('money linked to a bill that another device has cancelled shows as unused', async () => {
  const till = await openTill();
  await till.pay('paid', 15000n, { links: both });
  await till.db.execute("UPDATE invoices SET status = 'cancelled' WHERE id = 'B'");
  const stale = [{ stale: null }, { stale: 'pay_billCancelled' }];
  await till.use(() => usePaymentView('paid')).becomes({ view: { unused: worth('50.00'), links: stale } });
  await till.use(() => usePaymentView('gone')).becomes({ notFound: true, view: null });
});

test('a salesman sees the bills of a customer that a payment settles, but not those of a supplier', async () => {
  const till = await openTill({ role: 'salesman' });
  await till.owe('bought', '100', { docType: 'purchase', partyId: shop.supplier });
  const links = [{ invoiceId: 'bought', amountMinor: 10000n }];
  await till.pay('out', 12000n, { kind: 'out', partyId: shop.supplier, links });
  await till.pay('in', 15000n, { links: both });
  const status = { amount: '₹20.00' };
  await till.use(() => usePaymentView('out')).becomes({ showsBills: false, view: { links: [] }, status });
  await till.use(() => usePaymentView('in')).becomes({ showsBills: true, view: { links: [{}, {}] } });
});

test('a payment with a deposited cheque cannot be cancelled or deleted', async () => {
  const till = await openTill();
  await till.payByDepositedCheque('paid');
  const { work, now } = till.use(() => usePaymentActions());
  await work((a) => a.cancel.openFor(paid));
  await work((a) => a.cancel.setReason('bounced'));
  expect(await work((a) => a.cancel.submit())).toMatchObject({ message: 'chq_reopenToEdit' });
  await work((a) => a.remove.openFor(paid));
  await work((a) => a.remove.submit());
  expect(now().remove).toMatchObject({ open: true, failed: 'chq_err_deleteClosed' });
});

test('without the rights nothing is opened or changed', async () => {
  const till = await openTill({ role: 'accountant' });
  await till.pay('paid', 15000n, { links: both });
  const opened = vi.fn();
  const { work, now } = till.use(() => usePaymentActions({ navigate: opened }));
  const results = await work((a) =>
    Promise.all([a.unlink('paid', 'A'), a.applyAdvance('B'), a.moveExtraToAdvance('A')]),
  );
  expect(results).toEqual(Array(3).fill({ ok: false, message: 'err_noPermission' }));
  expect(await till.links()).toEqual(['A 10000', 'B 5000']);
  await work((a) => [a.pay(), a.edit(paid), a.remove.openFor(paid)]);
  expect([opened.mock.calls, now().remove.open]).toEqual([[], false]);
});

test("a bill's page can receive a payment, use an advance, and turn an overpayment into an advance", async () => {
  const till = await openTill();
  await till.pay('paid', 12000n);
  const opened = vi.fn();
  const page = till.use(() => useSaleView('A', { navigate: opened }));
  await page.becomes({ can: { receivePayment: true, applyAdvance: true, moveExtraToAdvance: false } });
  await page.work((v) => [v.payments.receive(), v.payments.openReceipt('paid')]);
  expect(opened.mock.calls.flat()).toEqual(['/sales/payments/new?bill=A', '/sales/payments/paid']);
  expect(await page.work((v) => v.payments.applyAdvance())).toEqual({ ok: true, amountMinor: 10000n });
  await page.becomes({ can: { receivePayment: false, applyAdvance: false } });

  await till.pay('twice', 500n, { payDate: '2025-06-20' });
  await addRow(till.db, 'payment_allocations', { id: 'x', payment_id: 'twice', invoice_id: 'A', amount_minor: 500 });
  await page.becomes({ can: { moveExtraToAdvance: true } });
  await page.work((v) => v.payments.moveExtraToAdvance());
  expect(await till.links()).toEqual(['A 10000']);
});

test('the refund of a return is offered only while the party has credit', async () => {
  const till = await openTill();
  const opened = vi.fn();
  await till.owe('off', '130', { docType: 'credit_note' });
  await till
    .use(() => useSaleView('off', { navigate: opened }))
    .becomes({
      status: { label: 'sales_statusCredited' },
      view: { balance: worth('130.00'), partyBalance: { side: 'receive', amount: '₹50.00' } },
      can: { receivePayment: false },
    });
  await till.owe('credit', '130', { docType: 'credit_note', partyId: shop.otherCustomer });
  await till.owe('back', '70', { docType: 'debit_note', partyId: shop.supplier });
  for (const id of ['credit', 'back']) {
    const page = till.use(() => useSaleView(id, { navigate: opened }));
    await page.becomes({ can: { receivePayment: true } });
    await page.work((v) => v.payments.receive());
  }
  expect(opened.mock.calls.flat()).toEqual([
    `/purchases/payments/new?party=${shop.otherCustomer}`,
    `/sales/payments/new?party=${shop.supplier}`,
  ]);
  await till.pay('refund', 13000n, { kind: 'out', partyId: shop.otherCustomer });
  await till.use(() => useSaleView('credit', { navigate })).becomes({ can: { receivePayment: false } });
});

test("a payment's row offers Delete until it is cancelled", async () => {
  const till = await openTill();
  await till.pay('paid', 100n);
  const menu = till.use(() => useDocRowMenu({ ...paid, source: 'payment', docType: 'payment_in' }, { navigate }));
  const offering = (...actions: string[]) => ({ ready: true, items: actions.map((action) => ({ action })) });
  await menu.becomes(offering('view', 'delete', 'openPdf', 'preview', 'print', 'history'));
  await till.data.finalizer.cancelPayment('paid', 'why');
  await menu.becomes(offering('view', 'openPdf', 'preview', 'print', 'history'));
});

test('the list counts cancelled payments without adding them up, runs few queries, and keeps its filter', async () => {
  const till = await openTill();
  await till.pay('old', 700n);
  const list = till.use(() => usePaymentsList());
  await list.becomes({ isEmpty: true, isFirstUse: false });

  const payDate = todayIso();
  const upi = { mode: 'upi', amountMinor: 15000n, bankAccountId: shop.bankId };
  await till.pay('split', 20000n, { payDate, links: both, rows: [{ mode: 'cash', amountMinor: 5000n }, upi] });
  await till.pay('bounced', 900n, { payDate });
  await till.data.finalizer.cancelPayment('bounced', 'why');
  await list.becomes({ total: 2, totals: { count: 1, received: worth('200.00'), unused: worth('50.00') } });

  const queries = vi.spyOn(till.db, 'getAll');
  await list.work((l) => l.setSearch('200'));
  await list.becomes({ total: 1, isFetching: false });
  await list.work((l) => [l.setSearch(' 200 '), l.setVisibleRange(150)]);
  expect(queries.mock.calls.filter(([sql]) => sql.includes('payments p'))).toHaveLength(3);

  await list.work((l) => [l.setSearch(''), l.setMode('upi')]);
  list.close();
  const again = till.use(() => usePaymentsList());
  await again.becomes({ filter: { mode: 'upi' }, rows: [{ id: 'split' }] });
  await till.use(() => usePaymentsList({ kind: 'out' })).becomes({ filterActive: false, isFirstUse: true });
  await again.work((l) => l.select('split'));
  for (const step of ['filters', 'selection', null]) expect(await again.work((l) => l.escape())).toBe(step);
});
