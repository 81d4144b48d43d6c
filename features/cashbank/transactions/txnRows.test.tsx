import { act, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { english } from '@/core/messages/english';
import { useT } from '@/core/messages/useT';
import { shop } from '@/data/testing/company';
import { useBanksScreen } from '../banks/useBanksScreen';
import { openMoneyDesk } from '../testing';
import { transferAccess } from '../transfers/transferAccess';
import { txnRowMenu } from './txnRowMenu';
import { type BankTxnRow, type TxnScope, txnRowText } from './txnText';

test("a row's text leaves out what its list already says", async () => {
  const t = (await (await openMoneyDesk()).open(useT)).current;
  const blank = { sourceId: '', partyName: '', category: '', number: '', date: '', time: '', description: '' };
  const moved = { amountMinor: 1n, ended: false, fromBank: 'A', toBank: 'B' };
  const rows: [TxnScope, Partial<BankTxnRow> & { kind: string }, string, string][] = [
    ['bank', { kind: 'bank_to_bank', amountMinor: -1n, description: 'Rent' }, 'Bank to Bank', 'To: B ( Rent )'],
    ['bank', { kind: 'bank_to_bank' }, 'Bank to Bank', 'From: A'],
    ['cash', { kind: 'cash_to_bank', description: 'Takings' }, 'Cash Deposit', 'B'],
    ['bank', { kind: 'cash_to_bank', description: 'Takings' }, 'Cash Deposit', 'Takings'],
    ['cash', { kind: 'cheque_deposit', partyName: 'Asha', description: 'x' }, 'Cheque Deposit', 'Asha'],
    ['cash', { kind: 'expense', category: 'Rent' }, 'Expense', 'Cash (Rent)'],
    ['bank', { kind: 'expense', category: 'Rent' }, 'Expense', 'Rent'],
    ['cash', { kind: 'expense', category: 'Rent', partyName: 'Mills' }, 'Expense', 'Mills (Rent)'],
    ['cash', { kind: 'sale_order', partyName: 'Asha' }, english.ptx_typeSaleOrder, 'Asha'],
    ['cash', { kind: 'journal' }, 'journal', ''],
  ];
  for (const [scope, row, type, name] of rows)
    expect(txnRowText({ ...blank, ...moved, ...row }, scope, t)).toEqual({ type, name });
});

test.each<[string, TxnScope, (string | null)[]]>([
  ['opening', 'bank', [null, null, null, null]],
  ['cash_to_bank', 'bank', ['transfer', 'transfer', 'activity', null]],
  ['cash_to_bank', 'cash', ['refused', 'transfer', 'activity', 'refused']],
  ['cash_adjust_add', 'cash', [null, null, 'activity', 'refused']],
  ['cheque_deposit', 'bank', ['chequeRefused', 'chequeRefused', 'activity', null]],
  ['payment_in', 'bank', ['document', 'payment', 'activity', '/sales/payments/x/print']],
  ['payment_out', 'bank', ['document', null, 'activity', '/purchases/payments/x/print']],
  ['sale_order', 'cash', ['document', 'bill', 'bill', null]],
])(
  'with the permissions for transfers and for cancelling sales, the menu for %s in the %s list is %j',
  (kind, scope, offered) => {
    const access = transferAccess((right) => ['cashbank.transfer', 'sales.cancel'].includes(right));
    const menu = txnRowMenu({ kind, sourceId: 'x', ended: false }, scope, access);
    expect([menu.edit, menu.delete, menu.history, menu.print]).toEqual(offered);
  },
);

test('the list of accounts reads no transactions, and fast typing only searches the first and the last text', async () => {
  const { open, db, finalizer, owner } = await openMoneyDesk();
  for (const description of ['takings', 'tips']) {
    const deposit = {
      kind: 'cash_to_bank',
      amountMinor: 100n,
      date: '2025-06-15',
      toBankAccountId: shop.bankId,
    } as const;
    await finalizer.saveTransfer({ ...owner, ...deposit, description });
  }
  const getAll = db.getAll.bind(db);
  const reads = vi.spyOn(db, 'getAll');
  await open(() => useBanksScreen());
  expect(reads.mock.calls.filter(([sql]) => sql.includes('cash_transfers'))).toEqual([]);

  const view = await open(() => useBanksScreen('unknown'));
  await waitFor(() => expect(view.current.txns.filters.columns.type.options).toHaveLength(1));
  await waitFor(() => expect(view.current.txns).toMatchObject({ total: 2, isLoading: false }));
  // The kinds of transaction are only needed for the filter, so they are read after the rows.
  const transferQueries = reads.mock.calls.map(([sql]) => sql).filter((sql) => sql.includes('cash_transfers'));
  expect(transferQueries.map((sql) => sql.includes('SELECT DISTINCT kind'))).toEqual([false, false, true]);
  const busy = Promise.withResolvers<void>();
  reads.mockClear().mockImplementation((sql, params) => busy.promise.then(() => getAll(sql, params)));
  vi.useFakeTimers();
  for (const text of ['t', 'ta', 'tak', 'taki', 'takin']) {
    act(() => view.current.txns.setSearch(text));
    await act(() => vi.advanceTimersByTimeAsync(500));
  }
  vi.useRealTimers();
  busy.resolve();
  await waitFor(() =>
    expect([view.current.txns.total, view.current.txns.rowAt(0)?.description]).toEqual([1, 'takings']),
  );
  const searched = reads.mock.calls.map(([, params]) => params?.find((param) => `${param}`.startsWith('%')));
  expect(searched).toEqual(['%t%', '%takin%']);
});
