import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { useBankEditor } from '../../cashbank/banks/useBankEditor';
import { useAccountEditor } from '../../cashbank/chart/useAccountEditor';
import { useExpenseCategoryEditor } from '../../cashbank/expenses/useExpenseCategoryEditor';
import { useExpenseItemEditor } from '../../cashbank/expenses/useExpenseItemEditor';

const today = '2025-06-15';
const isNew = { id: null };

const useLedger = () => useAccountEditor(isNew, today);
const useBank = () => useBankEditor(isNew, today);
const useCategory = () => useExpenseCategoryEditor(isNew);
const useItem = () => useExpenseItemEditor(isNew);

test.each([
  ['ledger', 'accounts', useLedger],
  ['bank account', 'bank_accounts', useBank],
  ['expense category', 'accounts', useCategory],
  ['expense item', 'expense_items', useItem],
] as const)('three taps on Save create only one %s', async (_, table, useEditor) => {
  const { data, wrapper } = await openTestScope();
  const { result } = renderHook<Pick<ReturnType<typeof useLedger>, 'isLoading' | 'set' | 'save'>, void>(
    useEditor as never,
    { wrapper },
  );
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  act(() => result.current.set('name', 'Twice'));
  if (table === 'accounts' && 'groups' in result.current) act(() => result.current.set('groupCode', 'G_LOANS'));
  const { save } = result.current;
  await act(() => Promise.all([save(), save()]));
  await act(() => save());
  expect(await data.db.getAll(`SELECT name FROM ${table} WHERE name = 'Twice'`)).toHaveLength(1);
});
