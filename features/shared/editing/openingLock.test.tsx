import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { addSetting, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { useStockAdjustForm } from '../../items/actions/useStockAdjustForm';
import type { ItemForm } from '../../items/editor/itemForm';
import { useItemEditor } from '../../items/editor/useItemEditor';
import type { PartyForm } from '../../parties/editor/partyForm';
import { usePartyEditor } from '../../parties/editor/usePartyEditor';
import { openingLocked } from './openingLock';

const owner = { orgId: shop.orgId, companyId: shop.companyId };

/** Opens a shop whose books are locked before April, with an opening balance and opening stock from March. */
async function openClosedBooks(role: string) {
  const { data, wrapper } = await openTestScope({ role });
  const opening = { side: 'receivable', amountMinor: 2_500_000, asOf: '2025-03-31' } as const;
  await data.repos.parties.save({ ...owner, id: shop.customer, fields: {}, opening });
  const place = { ...owner, branchId: shop.godownId, itemId: shop.soap };
  const stock = { qty: toDecimal('10'), costPerUnit: toDecimal('50'), asOf: new Date('2025-03-31') };
  await data.repos.stock.recordOpeningStock({ ...place, ...stock });
  await addSetting(data.db, 'tax.lock_before', '2025-04-01');
  return { ...data, use: <Model,>(hook: () => Model) => renderHook(hook, { wrapper }).result };
}

test.each<[string, Partial<PartyForm>, string | null]>([
  ['salesman', { openingAmount: '5000' }, 'err_openingLocked'],
  ['salesman', { openingAmount: '' }, 'err_openingLocked'],
  ['salesman', { openingAsOf: '2025-05-01' }, 'err_openingLocked'],
  ['salesman', { phone: '9812345678' }, null],
  ['accountant_edit', { openingAmount: '5000' }, null],
])('a %s saves %j for a party whose opening balance is in a locked period', async (role, typed, refusal) => {
  const books = await openClosedBooks(role);
  const editor = books.use(() => usePartyEditor({ id: shop.customer }, { onClose() {} }));
  await waitFor(() => expect(editor.current.ready).toBe(true));
  act(() => {
    for (const [field, value] of Object.entries(typed)) editor.current.set(field as keyof PartyForm, value);
  });
  expect(await act(() => editor.current.save())).toMatchObject(refusal ? { message: refusal } : { ok: true });
});

test.each<[string, Partial<ItemForm>, string | null]>([
  ['stock_keeper', { openingQty: '4' }, 'err_openingLocked'],
  ['stock_keeper', { purchasePrice: '70', minStock: '2' }, null],
  ['secondary_admin', { openingQty: '4' }, null],
])('a %s saves %j for an item whose opening stock is in a locked period', async (role, typed, refusal) => {
  const books = await openClosedBooks(role);
  const editor = books.use(() => useItemEditor({ id: shop.soap }, { onClose() {} }));
  await waitFor(() => expect(editor.current.ready && !editor.current.read.isLoading).toBe(true));
  act(() => {
    for (const [field, value] of Object.entries(typed)) editor.current.set(field as keyof ItemForm, value);
  });
  expect(await act(() => editor.current.save())).toMatchObject(refusal ? { message: refusal } : { ok: true });
  const [{ entries } = {}] = await books.db.getAll(
    "SELECT COUNT(*) AS entries FROM journal_entries WHERE source_id = 'soap'",
  );
  expect(entries).toBe(role === 'stock_keeper' ? 1 : 3);
});

test("users who can't lock periods can't adjust stock in a locked one", async () => {
  const books = await openClosedBooks('stock_keeper');
  const [soap] = await books.db.getAll("SELECT * FROM items WHERE id = 'soap'");
  const form = books.use(() => useStockAdjustForm());
  act(() => form.current.openFor({ ...soap, id: shop.soap, conversionFactor: null } as never));
  act(() => form.current.set('delta', '2'));
  act(() => form.current.set('date', '2025-03-31'));
  expect(await act(() => form.current.submit())).toBe(false);
  expect(form.current.dateError).toBe('err_openingLocked');
  act(() => form.current.set('date', '2025-04-01'));
  expect(await act(() => form.current.submit())).toBe(true);
});

const at = (amountMinor: number, asOf: string) => ({ amountMinor, asOf });
test.each([
  ['an unchanged opening balance', at(5, '2025-03-31'), at(5, '2025-03-31'), false],
  ['an opening balance that is moved out of a locked period', at(5, '2025-03-31'), at(5, '2025-04-01'), true],
  ['an opening balance that is moved into a locked period', at(5, '2025-04-01'), at(5, '2025-03-31'), true],
  ['an opening date without a balance', at(0, '2025-04-01'), at(0, '2025-03-31'), false],
  ['a new opening balance after the locked period', at(0, '2025-03-31'), at(5, '2025-04-01'), false],
])('%s', (_, filled, typed, locked) => {
  expect('openingAmount' in openingLocked(filled, typed, '2025-04-01')).toBe(locked);
  expect(openingLocked(filled, typed, '')).toEqual({});
});
