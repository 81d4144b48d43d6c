import { act, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { addSetting, shop } from '@/data/testing/company';
import { denied, fillIn, openMoneyDesk } from '../testing';
import type { TransferForm } from './transferForm';
import type { TransferDialogKind } from './transferKinds';
import { useDeleteTransfer } from './useDeleteTransfer';
import { useTransferDialog } from './useTransferDialog';

const [a, b] = [shop.bankId, shop.otherBankId];
const date = '2025-06-15';

test.each<[TransferDialogKind, Partial<TransferForm>, string, string | null, string | null]>([
  ['cash_adjust', { add: false }, 'cash_adjust_reduce', null, null],
  ['cash_to_bank', {}, 'cash_to_bank', null, a],
  ['bank_to_cash', {}, 'bank_to_cash', a, null],
  ['bank_to_bank', { toBank: b }, 'bank_to_bank', a, b],
  ['bank_adjust', {}, 'bank_adjust_add', null, a],
  ['bank_adjust', { add: false }, 'bank_adjust_reduce', a, null],
])('%s with %j is stored as %s, and reopens as it was typed', async (kind, typed, stored, from, to) => {
  const { open, db } = await openMoneyDesk();
  const dialog = await open(() => useTransferDialog({ kind, bankId: a }));
  fillIn(dialog, { amount: '1,000.5', ...typed });
  await act(() => Promise.all([dialog.current.save(), dialog.current.save()]));
  const [{ id = '', ...row } = {}, twice] = await db.getAll(
    'SELECT id, kind, amount_minor, from_bank_account_id AS source, to_bank_account_id AS target FROM cash_transfers',
  );
  expect([row, twice]).toEqual([{ kind: stored, amount_minor: 100_050, source: from, target: to }, undefined]);
  const reopened = await open(() => useTransferDialog({ kind, id: `${id}` }));
  expect(reopened.current.form).toEqual({ ...dialog.current.form, amount: '1000.50', version: '1' });
});

test('a refused transfer shows the reason and writes nothing', async () => {
  const { open, db, repos } = await openMoneyDesk();
  await addSetting(db, 'tax.lock_before', '2025-04-01');
  const dialog = await open(() => useTransferDialog({ kind: 'bank_to_bank', bankId: a }));
  const refusal = async (typed: Partial<TransferForm>) => {
    fillIn(dialog, { toBank: b, amount: '10', date, description: '', ...typed });
    const result = await act(() => dialog.current.save());
    const [field] = Object.keys(typed) as (keyof TransferForm)[];
    return (field && dialog.current.error(field)) ?? (!result.ok && result.message);
  };
  const refusals: [Partial<TransferForm>, string][] = [
    [{ toBank: a }, 'xfer_err_sameBank'],
    [{ amount: '0' }, 'xfer_err_amount'],
    [{ amount: '10.005' }, 'err_numberInvalid'],
    [{ amount: '1o' }, 'err_numberInvalid'],
    [{ amount: '9'.repeat(15) }, 'err_numberInvalid'],
    [{ date: '' }, 'xfer_err_date'],
    [{ date: '2025-03-31' }, 'sales_err_locked'],
    [{ date: '5/3/2025' }, 'sales_err_dateInvalid'],
    [{ date: '2025-06-31' }, 'sales_err_dateInvalid'],
    [{ description: 'x'.repeat(501) }, 'xfer_err_description'],
  ];
  for (const [typed, message] of refusals) expect([typed, await refusal(typed)]).toEqual([typed, message]);

  await repos.banks.delete(b);
  await waitFor(() => expect(dialog.current.banks).toHaveLength(1));
  expect(await refusal({ toBank: b })).toBe('xfer_err_bank');
  expect(await db.getAll('SELECT id FROM cash_transfers')).toEqual([]);
});

test('the new balance leaves out the old amount of a changed adjustment, and a deleted one is reported as missing', async () => {
  const { open, finalizer, owner } = await openMoneyDesk();
  const add = (amountMinor: bigint) => finalizer.saveTransfer({ ...owner, kind: 'cash_adjust_add', amountMinor, date });
  await add(80_000n);
  const id = await add(20_000n);
  const dialog = await open(() => useTransferDialog({ kind: 'cash_adjust', id }));
  fillIn(dialog, { amount: '300' });
  await waitFor(() => expect(dialog.current.updatedCashMinor).toBe(110_000n));
  fillIn(dialog, { add: false });
  expect(dialog.current.updatedCashMinor).toBe(50_000n);

  expect(await (await open(useDeleteTransfer)).current(id)).toEqual({ ok: true });
  await waitFor(() => expect(dialog.current.missing).toBe(true));
});

test('an adjustment of a bank account shows the new balance', async () => {
  const { open, finalizer, owner } = await openMoneyDesk();
  const into = { ...owner, kind: 'bank_adjust_add', toBankAccountId: a, date } as const;
  await finalizer.saveTransfer({ ...into, amountMinor: 80_000n });
  const id = await finalizer.saveTransfer({ ...into, amountMinor: 20_000n });
  const dialog = await open(() => useTransferDialog({ kind: 'bank_adjust', id }));
  fillIn(dialog, { amount: '300' });
  await waitFor(() => expect(dialog.current.updatedBankMinor).toBe(110_000n));
  fillIn(dialog, { toBank: b });
  expect(dialog.current.updatedBankMinor).toBe(30_000n);
});

test('without the permission, transfers cannot be saved or deleted', async () => {
  const { open, finalizer, owner } = await openMoneyDesk({ role: 'accountant' });
  const id = await finalizer.saveTransfer({ ...owner, kind: 'cash_adjust_add', amountMinor: 100n, date });
  const dialog = await open(() => useTransferDialog({ kind: 'cash_adjust', id }));
  expect(await act(() => dialog.current.save())).toEqual(denied);
  expect(await (await open(useDeleteTransfer)).current(id)).toEqual(denied);
});
