import { act, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { paymentInput } from '@/data/testing/books';
import { addSetting, shop } from '@/data/testing/company';
import { snackbar } from '@/ui/sheets/snackbar';
import { router } from '@/ui/testing/router';
import { showResult } from '../../shared/editing/useAction';
import { denied, openMoneyDesk } from '../testing';
import { reopenText, undoCorrectionText } from './chequeText';
import { type Cheque, useCheques } from './useCheques';

async function openCheque(role = 'owner', chequeDate = '') {
  const desk = await openMoneyDesk({ role });
  const rows = chequeDate && { rows: [{ mode: 'cheque', amountMinor: 50_000n, reference: 'AB12', chequeDate }] };
  const payment = { kind: 'out', partyId: shop.supplier, mode: 'cheque', reference: 'AB12', ...rows } as const;
  await desk.finalizer.finalizePayment(paymentInput(50_000n, payment));
  const model = await desk.open(useCheques);
  const cheque = () => model.current.cheques[0] as Cheque;
  async function withdraw(date: string, which = cheque()) {
    act(() => model.current.transfer.start(which));
    act(() => model.current.transfer.setAccount(shop.bankId));
    act(() => model.current.transfer.setDate(date));
    return act(() => model.current.transfer.save());
  }
  return { ...desk, model, cheque, withdraw };
}

test('a cheque can be withdrawn once on a valid date, and cannot be reopened once that date is locked', async () => {
  const { model, cheque, withdraw, db } = await openCheque();
  act(() => model.current.setSearch(' ab1'));
  const whileOpen = cheque();
  expect(await withdraw('')).toMatchObject({ message: 'xfer_err_date' });
  expect(await withdraw('5/3/2025')).toMatchObject({ message: 'sales_err_dateInvalid' });
  expect(await withdraw('2025-06-20')).toEqual({ ok: true });
  await waitFor(() => expect(model.current.banks[0]?.balanceMinor).toBe(-50_000n));
  expect(await withdraw('2025-06-21', whileOpen)).toMatchObject({ message: 'rejectionReason_cheque_closed' });

  await addSetting(db, 'tax.lock_before', '2025-07-01');
  await waitFor(() => expect(cheque().bankName).toBe('Current account'));
  act(() => model.current.reopen.ask(cheque()));
  expect(await act(() => model.current.reopen.confirm())).toMatchObject({ message: 'sales_err_locked' });
  expect(model.current.reopen.target).not.toBeNull();
});

test("a bank account is preselected for a cheque, and a date before the cheque's own needs a confirmation", async () => {
  const { model, cheque, db } = await openCheque('owner', '2027-01-10');
  const { transfer } = model.current;
  act(() => transfer.start(cheque()));
  expect(model.current.transfer.account).toBe(shop.bankId);
  act(() => transfer.setDate('2026-12-27'));
  async function answer(goOn: boolean) {
    const saving = model.current.transfer.save();
    await waitFor(() =>
      expect(model.current.transfer.early).toMatchObject({ chequeDate: '10/01/2027', date: '27/12/2026' }),
    );
    act(() => model.current.transfer.early?.answer(goOn));
    return act(() => saving);
  }
  expect(await answer(false)).toMatchObject({ ok: false, silent: true });
  expect(await db.getAll('SELECT 1 FROM cash_transfers')).toEqual([]);
  expect(await answer(true)).toEqual({ ok: true });
  expect(await db.getAll('SELECT kind, from_bank_account_id AS bank FROM cash_transfers')).toEqual([
    { kind: 'cheque_withdraw', bank: shop.bankId },
  ]);
  act(() => transfer.start(cheque()));
  act(() => transfer.setDate('2027-01-10'));
  expect(await act(() => model.current.transfer.save())).toMatchObject({ message: 'rejectionReason_cheque_closed' });
});

test('the switch for post-dated cheques shows an error if it could not be saved', async () => {
  const { model, repos } = await openCheque();
  vi.spyOn(repos.settings, 'set').mockRejectedValueOnce(new Error('disk full'));
  expect(await model.current.postDated.set(true)).toEqual({ ok: false, message: 'err_unknown', detail: 'disk full' });
  expect(await model.current.postDated.set(true)).toEqual({ ok: true });
  await waitFor(() => expect(model.current.postDated.on).toBe(true));
});

test('without the permissions, neither a cheque nor the setting can be changed', async () => {
  const { model, withdraw } = await openCheque('accountant');
  expect([await withdraw('2025-06-20'), await model.current.postDated.set(true)]).toEqual([denied, denied]);
});

test('the message that asks to reopen a cheque links to that cheque', async () => {
  const { model, cheque, withdraw, finalizer, open } = await openCheque();
  await finalizer.finalizePayment(paymentInput(10_000n, { mode: 'cheque' }));
  const { sourceId } = cheque();
  expect(await withdraw('2025-06-20')).toEqual({ ok: true });
  await waitFor(() => expect(model.current.cheques).toHaveLength(2));

  showResult(createFormatter('en', english).t, { ok: false, message: 'chq_reopenToEdit', about: sourceId });
  snackbar.current()?.action?.onPress();
  expect(router.push).toHaveBeenLastCalledWith(`/cash-bank/cheques?of=${sourceId}`);
  const found = await open(() => useCheques(sourceId));
  await waitFor(() => expect(found.current.cheques.map((one) => one.sourceId)).toEqual([sourceId]));
  act(() => found.current.showAll());
  expect(found.current.cheques).toHaveLength(2);
});

const ofPayment = {
  kind: 'payment_in',
  direction: 'in',
  partyName: 'Ravi',
  number: '7',
  amountMinor: 500n,
  paidMinor: 500n,
};
const ofSale = { ...ofPayment, kind: 'sale' };

test.each<[name: string, cheque: object, locked: boolean, expected: string]>([
  ['of a payment', ofPayment, false, 'Then cancel Payment-In 7.'],
  ['beside cash', { ...ofPayment, paidMinor: 900n }, false, 'edit Payment-In 7 and remove or replace the cheque'],
  ['of a bill', ofSale, false, 'edit Sale 7 and remove or replace the cheque'],
  ['of an expense', { ...ofSale, kind: 'expense' }, false, 'edit Expense 7 and remove or replace the cheque'],
  ['of a locked bill', ofSale, true, 'add a payment-out to'],
  ['of a locked bill without a party', { ...ofSale, partyName: '' }, true, 'correct the bank balance'],
  ['given for a locked bill', { ...ofSale, direction: 'out', kind: 'purchase' }, true, 'add a payment-in from'],
  ['of an order, which may be billed by now', { ...ofSale, kind: 'sale_order' }, false, 'add a payment-out to'],
])('for a bounced cheque %s, the text suggests a step that its record allows', (_, cheque, locked, expected) => {
  expect(reopenText(cheque as Cheque, locked, createFormatter('en', english).t)).toContain(expected);
});

test.each<[name: string, cheque: object, locked: boolean, expected: string | null]>([
  ['order', { ...ofSale, kind: 'sale_order' }, false, 'delete the payment-out.'],
  ['purchase order', { ...ofSale, kind: 'purchase_order', direction: 'out' }, false, 'delete the payment-in.'],
  ['locked bill without a party', { ...ofSale, partyName: '' }, true, 'delete the correction.'],
  ['bill', ofSale, false, null],
])('whoever re-opens the bounced cheque of an %s is told what to delete', (_, cheque, locked, expected) => {
  const text = undoCorrectionText(cheque as Cheque, locked, createFormatter('en', english).t);
  expect(text).toEqual(expected && expect.stringContaining(expected));
});
