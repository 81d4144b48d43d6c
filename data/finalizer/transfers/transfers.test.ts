import { expect, test } from 'vitest';
import { documentInput, inEffect, journalOf, openBooks, paymentInput } from '../../testing/books';
import { addSetting, shop } from '../../testing/company';
import type { CashTransferInput } from './transferInput';

const transfer = (more: Partial<CashTransferInput>): CashTransferInput => ({
  orgId: shop.orgId,
  companyId: shop.companyId,
  kind: 'cash_to_bank',
  amountMinor: 5_000n,
  date: '2025-06-15',
  ...more,
});
const deposit = transfer({ toBankAccountId: shop.bankId });

test('a transfer is posted, posted again when it changes, and reversed when it is deleted', async () => {
  const { db, finalizer } = await openBooks();
  const id = await finalizer.saveTransfer(
    { ...deposit, date: '2025-03-31', description: ' takings ' },
    { id: 'moved' },
  );
  expect(await journalOf(db, id, 'transfer')).toEqual(['Dr BANK bank 5000', 'Cr CASH 5000']);
  const between = transfer({ kind: 'bank_to_bank', fromBankAccountId: shop.bankId, toBankAccountId: shop.otherBankId });
  await finalizer.amendTransfer(id, between);
  expect(await db.getAll('SELECT entry_date, narration FROM journal_entries ORDER BY hlc')).toEqual([
    { entry_date: '2025-03-31', narration: 'Cash deposit' },
    { entry_date: '2025-03-31', narration: 'Edit cash deposit' },
    { entry_date: '2025-06-15', narration: 'Bank to bank transfer' },
  ]);
  expect(await db.get('SELECT kind, description, revision, cheque_source_id FROM cash_transfers')).toEqual({
    kind: 'bank_to_bank',
    description: '',
    revision: 2,
    cheque_source_id: null,
  });
  await finalizer.deleteTransfer(id);
  expect(await inEffect(db, id)).toEqual([]);
  await expect(finalizer.deleteTransfer(id)).rejects.toThrow(/^transfer was deleted$/);
});

test('an invalid transfer is refused', async () => {
  const { db, finalizer } = await openBooks();
  await finalizer.saveTransfer(deposit, { id: 'stored' });
  await addSetting(db, 'tax.lock_before', '2025-04-01');
  const early = { ...deposit, date: '2025-03-31' };
  const refusals: [refusal: string, work: Promise<unknown>][] = [
    ['transfer_amount_invalid', finalizer.saveTransfer({ ...early, amountMinor: 2n ** 53n })],
    ['transfer_amount_invalid', finalizer.saveTransfer({ ...early, amountMinor: 0n })],
    ['transfer_bank_unexpected', finalizer.saveTransfer({ ...early, fromBankAccountId: shop.bankId })],
    ['period_locked: 2025-03-31 is before the lock date 2025-04-01', finalizer.saveTransfer(early)],
    ['transfer not found', finalizer.amendTransfer('gone', early)],
    ['transfer_kind_change', finalizer.amendTransfer('stored', transfer({ kind: 'cash_adjust_add' }))],
    ['cheque_reopen_to_edit', finalizer.amendTransfer('stored', transfer({ kind: 'cheque_deposit' }))],
    ['period_locked: 2025-03-31 is before the lock date 2025-04-01', finalizer.amendTransfer('stored', early)],
  ];
  for (const [refusal, work] of refusals) await expect(work, refusal).rejects.toThrow(new RegExp(`^${refusal}$`));
});

test('a cheque can be deposited once, by a transfer of the same amount and direction', async () => {
  const { finalizer } = await openBooks();
  await finalizer.finalizePayment(paymentInput(5_000n, { mode: 'cheque' }), { id: 'receipt' });
  await finalizer.finalizeNew(documentInput('purchase', { received: { mode: 'cheque', amountMinor: 5_000n } }), {
    id: 'bought',
  });
  const close = (sourceId: string, more: Partial<CashTransferInput> = {}) =>
    finalizer.saveTransfer(transfer({ kind: 'cheque_deposit', cheque: { sourceId, rowId: '' }, ...more }));
  await expect(close('receipt', { cheque: null })).rejects.toThrow(/^cheque_required$/);
  await expect(close('gone')).rejects.toThrow(/^cheque_not_found$/);
  await expect(close('bought')).rejects.toThrow(/^cheque_direction$/);
  await expect(close('receipt', { amountMinor: 4_000n })).rejects.toThrow(/^cheque_amount$/);
  const id = await close('receipt', { toBankAccountId: shop.bankId });
  await close('bought', { kind: 'cheque_withdraw' });
  await expect(close('receipt')).rejects.toThrow(/^cheque_closed$/);
  await expect(finalizer.amendTransfer(id, deposit)).rejects.toThrow(/^cheque_reopen_to_edit$/);
  await finalizer.deleteTransfer(id);
  await close('receipt');
});
