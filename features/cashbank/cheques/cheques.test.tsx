import { act, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { paymentInput } from '@/data/testing/books';
import { addSetting, shop } from '@/data/testing/company';
import { denied, openMoneyDesk } from '../testing';
import { type Cheque, useCheques } from './useCheques';

async function openCheque(role = 'owner') {
  const desk = await openMoneyDesk({ role });
  const given = { kind: 'out', partyId: shop.supplier, mode: 'cheque', reference: 'AB12' } as const;
  await desk.finalizer.finalizePayment(paymentInput(50_000n, given));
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

test('a cheque is withdrawn once, on a real day, and stays closed once that day is locked', async () => {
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
  expect(await act(() => model.current.reopen.confirm())).toMatchObject({ message: 'err_lockedDay' });
  expect(model.current.reopen.target).not.toBeNull();
});

test('the post-dated switch tells when it could not be written', async () => {
  const { model, repos } = await openCheque();
  vi.spyOn(repos.settings, 'set').mockRejectedValueOnce(new Error('disk full'));
  expect(await model.current.postDated.set(true)).toEqual({ ok: false, message: 'err_unknown', detail: 'disk full' });
  expect(await model.current.postDated.set(true)).toEqual({ ok: true });
  await waitFor(() => expect(model.current.postDated.on).toBe(true));
});

test('without the rights neither a cheque nor the switch moves', async () => {
  const { model, withdraw } = await openCheque('accountant');
  expect([await withdraw('2025-06-20'), await model.current.postDated.set(true)]).toEqual([denied, denied]);
});
