/*
 * Tests the tax settings hook against a test database, from opening a form to the stored row. Each
 * test opens its own company with a few added taxes, then drives the hook as the screen would:
 * open a dialog, change it, save or confirm. Results are compared as message ids, and null means
 * that nothing was done.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import type { SaveResult } from '@/core/settings/useSaveFeedback';
import { addRow, shop } from '@/data/testing/company';
import { parseTaxPercent } from './taxRows';
import { type TaxDialog, useTaxSettings } from './useTaxSettings';

const messageOf = (result: SaveResult | null) => result && (result.ok ? result.message : result.error.message);

/**
 * Opens the hook for a role and waits until its lists are loaded. The added rows cover a rate of
 * the company's own, a cess within the group gst-18, and an exempt group.
 */
async function openTaxes(role?: string) {
  const { data, wrapper } = await openTestScope({ role });
  const { db } = data;
  await addRow(db, 'tax_rates', { id: 'own', name: 'A levy', component: 'other', percent: '1.50', is_system: 0 });
  await addRow(db, 'tax_rates', { id: 'igst-12', name: 'IGST@12%', component: 'igst', percent: '12', is_system: 1 });
  await addRow(db, 'tax_rates', { id: 'cess', name: 'CESS@12%', component: 'cess', percent: '12', is_system: 1 });
  await addRow(db, 'tax_group_members', { id: 'with-cess', group_id: 'gst-18', rate_id: 'cess' });
  await addRow(db, 'tax_groups', { id: 'exempt', name: 'Exempt', is_system: 1, exempt: 1 });
  // After this no item uses a group, so an item cannot be the reason why gst-18 or the exempt
  // group is refused.
  await db.execute('UPDATE items SET tax_group_id = NULL');
  const { result } = renderHook(useTaxSettings, { wrapper });
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  async function save(changes: Partial<TaxDialog>) {
    // The dialog is set in an `act` of its own, so that the hook renders again and the `save`
    // called next sees the changes.
    act(() => result.current.setDialog({ ...result.current.dialog, ...changes } as TaxDialog));
    return messageOf(await act(() => result.current.save()));
  }
  return { db, result, save, names: () => result.current.rates.map(({ name }) => name) };
}

test('a rate is from 0 to 100, with up to three decimals', () => {
  const passes = (text: string) => parseTaxPercent(text) !== null;
  expect(['0', '0.125', ' 100 ', '100.5', '.5', '12.5678', '1000', '', '1e1'].filter(passes)).toEqual([
    '0',
    '0.125',
    ' 100 ',
  ]);
});

test("rates are sorted by slab, then the company's own, then the exempt group; a double tap adds one rate", async () => {
  const { result, save, names } = await openTaxes();
  // SGST and CGST at 9% count as slab 18, so they follow IGST at 18%, and IGST at 12% comes first.
  // The cess is not listed, since its component is not among the types that a user can choose.
  expect(names()).toEqual(['IGST@12%', 'IGST@18%', 'SGST@9%', 'CGST@9%', 'A levy', 'Exempt']);
  act(() => result.current.openAddRate());
  expect(await save({ name: ' ' })).toBe('taxes_nameRequired');
  expect(await save({ name: 'gst@18%' })).toBe('taxes_nameExists');
  expect(await save({ name: 'Flood', rate: '100.5' })).toBe('taxes_rateInvalid');
  act(() => result.current.setDialog({ ...result.current.dialog, rate: '0.125' } as TaxDialog));
  // Both calls start before either has finished. The second gives null and adds no row, so "Flood"
  // appears once below.
  const twice = await act(() => Promise.all([result.current.save(), result.current.save()]));
  expect(twice.map(messageOf)).toEqual(['taxes_rateSaved', null]);
  await waitFor(() => expect(names().slice(4)).toEqual(['A levy', 'Flood', 'Exempt']));
});

test('a tax in use cannot be changed or deleted, even if it was first used while its form was open', async () => {
  const { db, result, save } = await openTaxes();
  expect(messageOf(await act(() => result.current.openEdit('rate', 'sgst-9')))).toBe('taxes_rateInGroup');
  // The refusal comes before the form opens, so there is no dialog to close.
  expect(result.current.dialog).toBeNull();

  await act(() => result.current.openEdit('rate', 'own'));
  // The form and the confirmation are both opened while the rate is still free. The item takes it
  // into use only afterwards, so the refusals below must come from the second check, made just
  // before the write.
  await act(() => result.current.askDelete('rate', 'own'));
  expect(result.current.dialog).toMatchObject({ rate: '1.5', type: 'other' });
  await db.execute("UPDATE items SET tax_rate_id = 'own' WHERE id = ?", [shop.soap]);
  expect(await save({ rate: '2' })).toBe('taxes_rateInItem');
  expect(messageOf(await act(() => result.current.confirmDelete()))).toBe('taxes_rateInItem');
  // The stored text is still 1.50, although the form showed 1.5: neither the save nor the delete
  // touched the row.
  expect(await db.get("SELECT percent, deleted_at FROM tax_rates WHERE id = 'own'")).toEqual({
    percent: '1.50',
    deleted_at: null,
  });
});

test('renaming a tax keeps the rate that another device has changed meanwhile', async () => {
  const { db, result, save } = await openTaxes();
  await act(() => result.current.openEdit('rate', 'own'));
  await db.execute("UPDATE tax_rates SET percent = '2' WHERE id = 'own'");
  // The form still holds the old 1.5, but only the name differs from what it was opened with, so
  // the percentage is not written over the other device's 2.
  expect(await save({ name: 'Flood levy' })).toBe('taxes_rateSaved');
  expect(await db.get("SELECT name, percent FROM tax_rates WHERE id = 'own'")).toEqual({
    name: 'Flood levy',
    percent: '2',
  });
});

test('renaming a group keeps its cess, which the form does not list, and the exempt row is saved as a group', async () => {
  const { result, save, names } = await openTaxes();
  await act(() => result.current.openEdit('group', 'gst-18'));
  expect(await save({ name: 'Drinks' })).toBe('taxes_groupSaved');
  await waitFor(() => expect(result.current.groups[0]?.name).toBe('Drinks'));
  // The form opened with all three members picked, the cess among them. As the selection is
  // unchanged, saving only renames the group.
  expect(result.current.groups[0]?.members.map(({ id }) => id).sort()).toEqual(['cess', 'cgst-9', 'sgst-9']);
  act(() => result.current.openAddGroup());
  expect(await save({ name: 'Empty' })).toBe('taxes_pickTaxes');

  // The exempt group is listed among the rates and so is opened as a rate, but renaming and
  // deleting it must reach the tax_groups table.
  await act(() => result.current.openEdit('rate', 'exempt'));
  await save({ name: 'No tax' });
  await waitFor(() => expect(names().at(-1)).toBe('No tax'));
  await act(() => result.current.askDelete('rate', 'exempt'));
  await act(() => result.current.confirmDelete());
  await waitFor(() => expect(names().at(-1)).toBe('A levy'));
});

test('a biller cannot change taxes', async () => {
  const { result, save } = await openTaxes('biller');
  // Opening an empty form needs no permission; it is the save that is refused.
  act(() => result.current.openAddRate());
  expect(await save({ name: 'Flood', rate: '1' })).toBe('err_noPermission');
});
