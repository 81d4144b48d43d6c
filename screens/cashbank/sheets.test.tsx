import { fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { english } from '@/core/messages/english';
import { depositInput, documentInput, paymentInput } from '@/data/testing/books';
import { toDecimal } from '@/domain/money/decimal';
import { openMoneyDesk } from '@/features/cashbank/testing';
import { snackbar } from '@/ui/sheets/snackbar';
import { BankEditorSheet } from './banks/BankEditorSheet';
import { CashBankHubScreen } from './CashBankHubScreen';
import { AccountEditorSheet } from './chart/AccountEditorSheet';
import { TransferSheet } from './transfers/TransferSheet';

const topSheet = () => within(screen.getAllByRole('dialog').at(-1) as HTMLElement);
const press = async (name: string | RegExp) =>
  fireEvent.click((await screen.findAllByRole('button', { name })).at(-1) as HTMLElement);

test.each([
  ['bank account', BankEditorSheet, english.parties_notFoundBody],
  ['ledger', AccountEditorSheet, english.parties_notFoundBody],
  ['transfer', TransferSheet, english.xfer_missing],
])('the sheet of a deleted %s closes with a message', async (_, Editor, message) => {
  const { wrapper } = await openMoneyDesk();
  const onClose = vi.fn();
  render(<Editor target={{ id: 'gone', kind: 'cash_adjust' } as const} onClose={onClose} />, { wrapper });
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  expect(snackbar.current()?.message).toBe(message);
});

const nothing = () => {};

test.each([
  ['bank account', 'bank_accounts', <BankEditorSheet key="bank" target={{ id: null }} onClose={nothing} />],
  ['ledger', 'accounts', <AccountEditorSheet key="ledger" target={{ id: null }} onClose={nothing} />],
  ['transfer', 'bank_accounts', <TransferSheet key="transfer" target={{ kind: 'bank_to_cash' }} onClose={nothing} />],
  ['deposit', 'bank_accounts', <CashBankHubScreen key="deposit" initial="cheques" />],
])('a new %s shows an error if its choices could not be read, not an empty list', async (kind, table, sheet) => {
  const { wrapper, db, finalizer } = await openMoneyDesk();
  await finalizer.finalizePayment(paymentInput(50_000n, { mode: 'cheque' }));
  const getAll = db.getAll.bind(db);
  const broken = vi
    .spyOn(db, 'getAll')
    .mockImplementation((sql, params) =>
      sql.includes(`FROM ${table}`) ? Promise.reject(new Error('disk I/O error')) : getAll(sql, params),
    );
  render(sheet, { wrapper });
  if (kind === 'deposit') await press('Deposit');
  await screen.findByText('disk I/O error');
  expect(screen.queryByRole('button', { name: 'Save' })).toBeNull();
  broken.mockRestore();
  await press('Try again');
  await screen.findByRole('button', { name: 'Save' });
});

test('a failed save shows its error on the top sheet, which keeps the typed values', async () => {
  const { wrapper, repos } = await openMoneyDesk();
  vi.spyOn(repos.accounts, 'setGroupEnabled').mockRejectedValue(new Error('disk full'));
  vi.spyOn(repos.accounts, 'save').mockRejectedValue(new Error('disk full'));
  const onClose = vi.fn();
  render(<AccountEditorSheet target={{ id: null }} onClose={onClose} />, { wrapper });
  const name = await screen.findByRole('textbox', { name: 'Account name' });
  fireEvent.change(name, { target: { value: 'Power' } });
  await press(/^Account Type/);
  await press(/G_LOANS/);
  await topSheet().findByText(english.err_unknown);

  snackbar.hide();
  await press(/G_DIRECT_EXPENSES/);
  await press('Save');
  await topSheet().findByText(english.err_unknown);
  expect([(name as HTMLInputElement).value, onClose.mock.calls]).toEqual(['Power', []]);
});

test('a form named by the address opens whenever its tab is chosen, and only tabs that the user chose are remembered', async () => {
  const { wrapper } = await openMoneyDesk();
  const choose = (name: string) => fireEvent.click(screen.getByRole('radio', { name, hidden: true }));
  const hub = render(<CashBankHubScreen initial="cash" adjust />, { wrapper });
  await screen.findByText(english.xfer_addCash);
  choose('Cheques');
  expect(screen.queryByRole('dialog')).toBeNull();
  choose('Cash In Hand');
  await screen.findByText(english.xfer_addCash);
  choose('Cheques');
  hub.rerender(<CashBankHubScreen key="by address" initial="banks" />);
  hub.rerender(<CashBankHubScreen key="plain" />);
  await screen.findByText(english.chq_empty);
});

test('an expense without a number is called by its type when it is deleted', async () => {
  const { wrapper, finalizer, repos, owner } = await openMoneyDesk();
  const rent = { name: 'Rent', type: 'expense', groupCode: 'G_INDIRECT_EXPENSES' };
  const expenseAccountCode = await repos.accounts.save({ ...owner, fields: rent });
  const lines = [{ description: 'June', qty: toDecimal('1'), unitPrice: toDecimal('150'), gstRate: toDecimal('0') }];
  await finalizer.finalizeNew(
    documentInput('expense', { expenseAccountCode, partyId: null, paymentMode: 'cash', lines }),
  );
  render(<CashBankHubScreen initial="cash" />, { wrapper });
  await press(/^Expense/);
  await press('Delete');
  await screen.findByText('Delete Expense?');
  await press('Delete');
  await screen.findByText(english.cash_empty);
  expect(snackbar.current()?.message).toBe('Expense deleted');
});

test('the cash statement does not offer to delete a bill with returns, and says why', async () => {
  const { wrapper, finalizer } = await openMoneyDesk();
  const { invoiceId: refInvoiceId } = await finalizer.finalizeNew(documentInput('sale', { paymentMode: 'cash' }));
  await finalizer.finalizeNew(documentInput('credit_note', { refInvoiceId }));
  render(<CashBankHubScreen initial="cash" />, { wrapper });
  await press(/^Sale/);
  await screen.findByText(english.ret_deleteFirst);
  expect(screen.queryByRole('button', { name: 'Delete' })).toBeNull();
});

test('users with read-only rights get no form, not even by address', async () => {
  const { wrapper } = await openMoneyDesk({ role: 'accountant' });
  const hub = render(<CashBankHubScreen initial="banks" addBank />, { wrapper });
  await screen.findByText('Current account');
  expect([screen.queryByRole('dialog'), screen.queryByText(english.bank_add)]).toEqual([null, null]);
  hub.rerender(<CashBankHubScreen key="cash" initial="cash" adjust />);
  await screen.findByText(english.cash_empty);
  expect([screen.queryByRole('dialog'), screen.queryByText(english.xfer_titleCashAdjust)]).toEqual([null, null]);
});

test('before a payment, transfer, bank account or cheque ends, its question names the money that moves', async () => {
  const { wrapper, finalizer, repos, owner } = await openMoneyDesk();
  await finalizer.finalizePayment(paymentInput(4_000n, { kind: 'out' }));
  await finalizer.saveTransfer(depositInput(2_000n));
  const { paymentId: sourceId } = await finalizer.finalizePayment(paymentInput(900n, { mode: 'cheque' }));
  const deposit = { kind: 'cheque_deposit', cheque: { sourceId, rowId: '' } } as const;
  await finalizer.saveTransfer(depositInput(900n, deposit));
  await repos.banks.save({ ...owner, fields: { name: 'New' }, opening: { amountMinor: 500n, asOf: '2025-04-01' } });

  const ways: [tab: 'cash' | 'banks' | 'cheques', row: RegExp, action: string, told: RegExp][] = [
    ['cash', /^Payment-Out/, 'Delete', /^The ₹40.00 paid on 15\/06\/2025 will be put back into Cash/],
    ['cash', /^Cash Deposit/, 'Delete', /₹20.00 transferred on 15\/06\/2025 will go back from Current account/],
    ['banks', /^New/, 'Delete', /^Its opening balance of ₹5.00/],
    ['cheques', /^$/, 'Re-Open', /₹9.00 transferred .* back from Current account to Cheques to Deposit/],
  ];
  for (const [tab, row, action, told] of ways) {
    const { unmount } = render(<CashBankHubScreen initial={tab} />, { wrapper });
    if (tab === 'banks') fireEvent.contextMenu(await screen.findByRole('button', { name: row }));
    if (tab === 'cash') await press(row);
    await press(action);
    await screen.findByText(told);
    unmount();
  }
});
