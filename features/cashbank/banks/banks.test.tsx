import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { addSetting, shop } from '@/data/testing/company';
import { denied, fillIn, openMoneyDesk } from '../testing';
import { useLastPaymentType } from './lastPaymentType';
import { useBankAccounts } from './useBankAccounts';
import { useBankEditor } from './useBankEditor';
import { useBanksScreen } from './useBanksScreen';

const today = '2025-06-15';
const printable = { accountNo: '123456789', ifsc: 'CITY0000001' };

test('an overdraft is booked as a credit and shown as it was typed, and only an account with transfers cannot be deleted', async () => {
  const { open, db, finalizer, owner } = await openMoneyDesk();
  const editor = await open(() => useBankEditor({ id: null }, today));
  fillIn(editor, { name: 'Loan', openingAmount: '-123.45' });
  const [saved] = await act(() => Promise.all([editor.current.save(), editor.current.save()]));
  await act(() => editor.current.save());
  const id = saved.ok ? saved.id : '';
  const lines = "SELECT bank_account_id, debit_minor, credit_minor FROM journal_lines WHERE account_code = 'BANK'";
  expect(await db.getAll(lines)).toEqual([{ bank_account_id: id, debit_minor: 0, credit_minor: 12_345 }]);
  const reopened = await open(() => useBankEditor({ id }, '2026-01-01'));
  expect(reopened.current.form).toMatchObject({ openingAmount: '-123.45', openingAsOf: today });

  const list = await open(() => useBanksScreen());
  act(() => list.current.setSearch('1,23.4'));
  expect(list.current.banks.map(({ name }) => name)).toEqual(['Loan']);
  const stale = reopened.current;
  expect(await list.current.remove(id)).toEqual({ ok: true });
  expect(await act(() => stale.save())).toEqual({ ok: false, message: 'parties_notFoundBody' });
  await waitFor(() => expect(reopened.current.missing).toBe(true));

  const deposit = { kind: 'cash_to_bank', amountMinor: 100n, date: today, toBankAccountId: shop.bankId } as const;
  await finalizer.deleteTransfer(await finalizer.saveTransfer({ ...owner, ...deposit }));
  expect(await list.current.remove(shop.bankId)).toEqual({ ok: false, message: 'bank_err_deleteInUse' });
});

test('printing only changes to another bank account after a confirmation', async () => {
  const { open } = await openMoneyDesk();
  const accounts = await open(useBankAccounts);
  const printed = () => accounts.current.printedFor(shop.firmId).details?.id;
  const a = await open(() => useBankEditor({ id: shop.bankId }, today));
  act(() => void a.current.print.setTick('details', true));
  expect(await act(() => a.current.save())).toEqual({ ok: false, message: 'bank_err_ifscOrUpi' });
  fillIn(a, printable);
  await act(() => a.current.save());
  await waitFor(() => expect(printed()).toBe(shop.bankId));

  const { printedFor } = accounts.current;
  const b = await open(() => useBankEditor({ id: shop.otherBankId }, today));
  fillIn(b, printable);
  act(() => void b.current.print.setTick('details', true));
  expect(b.current.print.asking).toMatchObject({
    switches: [{ from: { name: 'Current account' } }],
    toName: 'Savings account',
  });
  act(() => b.current.print.cancelSwitch());
  expect([b.current.form.printDetails, accounts.current.printedFor]).toEqual([false, printedFor]);

  act(() => void b.current.print.setTick('details', true));
  act(() => b.current.print.confirmSwitch());
  await act(() => b.current.save());
  await waitFor(() => expect(printed()).toBe(shop.otherBankId));
  await waitFor(() => expect(accounts.current.accounts.map((bank) => bank.printDetails)).toEqual([false, true]));
});

test('a company with several firms chooses on whose documents an account is printed', async () => {
  const { open, db } = await openMoneyDesk();
  await addSetting(db, 'general.multi_firm', true);
  const editor = await open(() => useBankEditor({ id: shop.bankId }, today));
  fillIn(editor, printable);
  act(() => void editor.current.print.setTick('details', true));
  expect(editor.current.print.details).toEqual({ on: true, ids: [], label: 'Select Firms' });
  act(() => void editor.current.print.selectFirms('details', [shop.otherFirmId]));
  await act(() => editor.current.save());
  const accounts = await open(useBankAccounts);
  const printed = () => [shop.firmId, shop.otherFirmId].map((firm) => accounts.current.printedFor(firm).details?.id);
  await waitFor(() => expect(printed()).toEqual([undefined, shop.bankId]));

  // With Multi Firm off, the switch is for the bills of the default firm. Bills of the other firm keep the account.
  await db.execute("UPDATE company_settings SET value = 'false' WHERE key = 'general.multi_firm'");
  const isOn = () => editor.current.print.details.on;
  await waitFor(() => expect([editor.current.print.selectable, isOn()]).toEqual([false, false]));
  for (const on of [true, false]) {
    act(() => void editor.current.print.setTick('details', on));
    expect(isOn()).toBe(on);
    await act(() => editor.current.save());
    await waitFor(() => expect(printed()).toEqual([on ? shop.bankId : undefined, shop.bankId]));
  }
});

test('if the opening balance cannot be read, the form is not filled and cannot be saved', async () => {
  const { db, wrapper } = await openMoneyDesk();
  const getAll = db.getAll.bind(db);
  const reads = vi.spyOn(db, 'getAll');
  reads.mockImplementation((sql, params) =>
    params?.includes('bank_opening') ? Promise.reject(new Error('busy')) : getAll(sql, params),
  );
  const { result } = renderHook(() => useBankEditor({ id: shop.bankId }, today), { wrapper });
  await waitFor(() => expect(result.current.readError).toBeTruthy());
  expect(result.current).toMatchObject({ isLoading: true, missing: false });
  expect(await result.current.save()).toMatchObject({ ok: false, silent: true });

  reads.mockRestore();
  act(() => result.current.retry());
  await waitFor(() => expect(result.current.form.name).toBe('Current account'));
});

test('without the permission, bank accounts cannot be saved or deleted', async () => {
  const { open } = await openMoneyDesk({ role: 'accountant' });
  const editor = await open(() => useBankEditor({ id: shop.bankId }, today));
  expect(await act(() => editor.current.save())).toEqual(denied);
  expect(await (await open(() => useBanksScreen())).current.remove(shop.bankId)).toEqual(denied);
});

test('the last bank account is remembered across cash payments, and replaced by the first one if it is deleted', async () => {
  const { open, repos } = await openMoneyDesk();
  const last = await open(() => useLastPaymentType('sale'));
  expect(last.current.initial).toEqual({ mode: 'cash', bankAccountId: null });
  act(() => last.current.remember('upi', shop.otherBankId));
  expect(last.current.initial).toEqual({ mode: 'upi', bankAccountId: shop.otherBankId });
  for (const _ of ['one sale', 'another']) act(() => last.current.remember('cash', null));
  expect(last.current).toMatchObject({
    initial: { mode: 'cash', bankAccountId: null },
    defaultBankId: shop.otherBankId,
  });
  act(() => last.current.remember('upi', shop.otherBankId));
  await repos.banks.delete(shop.otherBankId);
  await waitFor(() => expect(last.current.initial).toEqual({ mode: 'upi', bankAccountId: shop.bankId }));
  act(() => last.current.remember('cheque', shop.bankId));
  expect(last.current.initial).toEqual({ mode: 'cheque', bankAccountId: null });
});
