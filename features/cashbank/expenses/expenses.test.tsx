/*
 * Runs the expense hooks against a test company with a real database, from the category and item
 * editors to the lists and totals. Each test opens the hooks it needs in one shared scope, changes
 * data through an editor or the finalizer, and then waits until the list hook shows the result.
 * Saves run inside `act`, because they change the state of the editor.
 */
import { act, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { documentInput, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { denied, fillIn, openMoneyDesk } from '../testing';
import { useExpenseCategoryEditor } from './useExpenseCategoryEditor';
import { useExpenseItemEditor } from './useExpenseItemEditor';
import { useExpenses } from './useExpenses';

/**
 * The accounts are moved into the expense group that `openMoneyDesk` has added. ROUND_OFF is moved
 * as well, which shows that belonging to the group is not enough for a system ledger to be listed.
 */
async function openExpenses(role = 'owner') {
  const desk = await openMoneyDesk({ role });
  const grouped =
    "UPDATE accounts SET group_code = 'G_INDIRECT_EXPENSES' WHERE code IN ('RENT', 'DISC_ALLOWED', 'ROUND_OFF')";
  await desk.db.execute(grouped);
  const navigate = vi.fn();
  return { ...desk, navigate, expenses: await desk.open(() => useExpenses({ navigate })) };
}

test('"discount allowed" is a protected category, and other system ledgers are not listed', async () => {
  const { expenses, open, finalizer } = await openExpenses();
  // The discount of 1250 minor units is what the category has to show as 12.50.
  await finalizer.finalizePayment(paymentInput(10_000n, { discountMinor: 1250n }));
  await waitFor(() =>
    expect(expenses.current.categories).toMatchObject([
      { code: 'DISC_ALLOWED', system: true, amount: '12.50' },
      { code: shop.rentAccount, system: false, expenseType: 'indirect' },
    ]),
  );
  const editor = await open(() => useExpenseCategoryEditor({ id: 'acc-DISC_ALLOWED' }));
  const locked = { ok: false, message: 'acc_system' };
  // The elements are awaited in order, so the save has already been refused when the removal is
  // tried.
  expect([await act(() => editor.current.save()), await editor.current.remove()]).toEqual([locked, locked]);
});

test('a category keeps its code in another group, and deleting it is not reported as a missing record', async () => {
  const { expenses, open } = await openExpenses();
  const editor = await open(() => useExpenseCategoryEditor({ id: 'acc-RENT' }));
  fillIn(editor, { name: ' Freight ', expenseType: 'direct' });
  // The type changes from indirect to direct, which moves the ledger to another group, yet the
  // code must stay the same. The spaces around the name must be gone in the list.
  expect(await act(() => editor.current.save())).toEqual({ ok: true, id: 'acc-RENT', code: shop.rentAccount });
  await waitFor(() => expect(expenses.current.categories[1]).toMatchObject({ name: 'Freight', expenseType: 'direct' }));
  expect(await act(() => editor.current.remove())).toMatchObject({ ok: true });
  // Only the discount category is left after the deletion.
  await waitFor(() => expect(expenses.current.categories).toHaveLength(1));
  // The editor is still open on the deleted id, so its read finds no record any more. That must
  // not look like a record that was never there.
  expect(editor.current.missing).toBe(false);
});

// The same form field holds the id of a rate in the first case and of a group in the second, and
// only the matching column may be filled. An empty field clears both.
test.each([
  ['igst-18', { taxCode: 'igst', taxRateId: 'igst-18', taxGroupId: null }],
  ['gst-18', { taxCode: 'gst', taxRateId: null, taxGroupId: 'gst-18' }],
  ['', { taxCode: 'none', taxRateId: null, taxGroupId: null }],
])('an item with the tax "%s" is saved with %j', async (tax, saved) => {
  const { open } = await openMoneyDesk();
  const editor = await open(() => useExpenseItemEditor({ id: null, name: 'Diesel' }));
  // The tax choices load separately from the form. Without them the id in `tax` could not be
  // resolved when the item is saved.
  await waitFor(() => expect(editor.current.taxOptions.length).toBeGreaterThan(1));
  fillIn(editor, { tax, price: '-1' });
  // This save is stopped by the form check, so the next one still adds a new item.
  await act(() => editor.current.save());
  expect(editor.current.error('price')).toBe('err_numberInvalid');
  fillIn(editor, { price: '92.5' });
  const result = await act(() => editor.current.save());
  expect(result).toMatchObject({ ok: true, item: saved });
  // The empty id only satisfies the type checker, since the line before has already proved that
  // the save succeeded.
  const reopened = await open(() => useExpenseItemEditor({ id: result.ok ? result.id : '' }));
  expect(reopened.current.form).toMatchObject({ name: 'Diesel', price: '92.50', tax });
});

test('the bills of a category or an item are listed and added up, without the amounts of cancelled ones', async () => {
  const { expenses, open, finalizer, navigate } = await openExpenses();
  const item = await open(() => useExpenseItemEditor({ id: null, name: 'Diesel' }));
  const saved = await act(() => item.current.save());
  // Books a bill with a single line and no tax, so that its total equals the price. The invoice id
  // is returned so that a bill can be cancelled afterwards.
  const spend = async (price: string, expenseItemId?: string) => {
    const line = {
      description: 'x',
      qty: toDecimal('1'),
      unitPrice: toDecimal(price),
      gstRate: toDecimal('0'),
      expenseItemId,
    };
    return (await finalizer.finalizeNew(documentInput('expense', { partyId: shop.supplier, lines: [line] }))).invoiceId;
  };
  await spend('100', saved.ok ? saved.id : '');
  await spend('20');
  await finalizer.cancelInvoice(await spend('7'), 'Twice');
  // Read anew on every try of `waitFor`. `firmTotal` is null until a firm is set, which is why the
  // test selects one.
  const figures = () => [
    expenses.current.transactions.length,
    expenses.current.balance.value,
    expenses.current.firmTotal?.value,
  ];

  act(() => expenses.current.select(shop.rentAccount));
  act(() => expenses.current.setFirm(shop.firmId));
  // The cancelled bill of 7 is still listed as the third row, but 100 + 20 makes up the total.
  await waitFor(() => expect(figures()).toEqual([3, '120.00', '120.00']));
  act(() => expenses.current.setTab('items'));
  // No item was selected by hand, so the hook takes the first one. Only the bill of 100 has a line
  // with that item.
  await waitFor(() =>
    expect([...figures(), expenses.current.selectedItem?.amount.value]).toEqual([1, '100.00', '100.00', '100.00']),
  );

  // The space shows that the id is encoded before it goes into the query string.
  expenses.current.duplicate('a b');
  expect(navigate.mock.calls).toEqual([['/purchases/expenses/new?copy=a%20b']]);
});

test('without the permission, no category or item can be saved or deleted', async () => {
  const { open } = await openExpenses('accountant');
  const category = await open(() => useExpenseCategoryEditor({ id: 'acc-RENT' }));
  const item = await open(() => useExpenseItemEditor({ id: null, name: 'Diesel' }));
  const tries = () => [category.current.save(), category.current.remove(), item.current.save()];
  // The item is new and has nothing to delete, so three attempts cover the case.
  expect(await act(() => Promise.all(tries()))).toEqual(Array(3).fill(denied));
});
