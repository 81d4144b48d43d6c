/*
 * Runs the hooks for godowns against a test company: filling the form from a stored address,
 * adding and editing with validation, failures and permissions, searching the list, and the
 * dismissible notice on a phone. Most tests go through `openGodowns`, then open the editor, type
 * values and save, as a user would.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { english } from '@/core/messages/english';
import type { Branch } from '@/data/company/companyRepository';
import { addSetting } from '@/data/testing/company';
import { snackbar } from '@/ui/sheets/snackbar';
import { blankGodown, type GodownInput, godownInputOf } from './godownInput';
import { useBranchesMovedHint } from './useBranchesMovedHint';
import { useGodownManagement } from './useGodownManagement';

/**
 * Waits for the first load, because the list and the main godown come from a query. `editor` must
 * be called anew for each use: an editor kept from an earlier render would still hold the old
 * values and callbacks.
 */
async function openGodowns(role = 'owner') {
  const { data, wrapper } = await openTestScope({ role });
  await addSetting(data.db, 'godown.enabled', true);
  const { result } = renderHook(useGodownManagement, { wrapper });
  await waitFor(() => expect(result.current.loading).toBe(false));
  const editor = () => result.current.editor;
  const type = (values: Partial<GodownInput>) =>
    act(() => {
      for (const [field, value] of Object.entries(values)) editor().set(field as keyof GodownInput, value);
    });
  return { data, result, editor, type, save: () => act(() => editor().save()) };
}

// Empty lines are left out, so "line2" adds no blank line. Numbers are ignored rather than
// converted, which is why the pincode 411001 without quotes gives an empty field. Text that is not
// an address object gives empty fields instead of an error.
test.each([
  ['{"line1":"12 Mill Road","line2":"","city":"Pune","pincode":"411001"}', '12 Mill Road\nPune', '411001'],
  ['{"line1":7,"pincode":411001}', '', ''],
  ['no address', '', ''],
  ['null', '', ''],
])('the stored address %s is shown as separate lines', (address, addressText, pincode) => {
  expect(godownInputOf({ ...blankGodown, address } as unknown as Branch)).toMatchObject({ addressText, pincode });
});

test('a godown needs a unique name and a contact, and a failed save keeps the form', async () => {
  const { data, result, editor, type, save } = await openGodowns();
  const errors = () => (['name', 'phone', 'pincode'] as const).map(editor().error);
  act(editor().openCreate);
  type({ name: ' store ', pincode: '41' });
  // Errors stay hidden until the first attempt to save, even though the values are already wrong.
  expect(errors()).toEqual([null, null, null]);
  await save();
  // Spaces around a name do not make it unique. The missing contact is reported at the phone
  // field, although an email alone would do, as the next step shows.
  expect(errors()).toEqual(['err_branchNameTaken', 'godown_err_contact', 'partyError_pincode_invalid']);

  type({ name: 'Yard', email: 'yard@shop.in', pincode: '411001', addressText: '12 Mill Road\nPune' });
  // Fails only once, so the saves after it reach the real repository.
  vi.spyOn(data.repos.company, 'createBranch').mockRejectedValueOnce(new Error('disk full'));
  await save();
  expect(editor()).toMatchObject({ isOpen: true, saveError: { detail: 'disk full' }, values: { name: 'Yard' } });
  // The second save starts while the first is still running. It is refused silently, so a double
  // tap adds one godown and shows no error.
  const results = await act(() => Promise.all([editor().save(), editor().save()]));
  expect(results).toMatchObject([{ ok: true }, { ok: false, silent: true }]);
  expect(snackbar.current()?.message).toBe(english.godown_added);
  await waitFor(() => expect(result.current.count).toBe(2));

  // The search ignores case and also covers the email. `count` stays at 2 because it counts all
  // godowns, not the rows found.
  act(() => result.current.setSearch('@SHOP'));
  expect(result.current).toMatchObject({
    count: 2,
    rows: [{ contact: 'yard@shop.in', location: '12 Mill Road · 411001' }],
  });
});

test('the main godown keeps its type, and is saved only after a change', async () => {
  const { result, editor, type, save } = await openGodowns();
  act(() => editor().openEdit(result.current.main?.godown as Branch));
  expect(editor()).toMatchObject({ canSave: false, typeLocked: true, typeOptions: [{ id: 'main' }] });
  type({ name: 'MAIN', phone: '9876543210' });
  expect(await save()).toMatchObject({ ok: true });
  await waitFor(() =>
    expect(result.current.main).toMatchObject({ contact: '9876543210', typeLabel: 'godown_type_main' }),
  );
});

test('a salesman cannot add a godown', async () => {
  const { result, editor, type, save } = await openGodowns('salesman');
  act(editor().openCreate);
  // The values must be valid: `write` checks the form first, and a field error would hide the
  // refusal for the missing permission.
  type({ name: 'Yard', phone: '9876543210' });
  expect(await save()).toMatchObject({ ok: false, message: 'err_noPermission' });
  expect(result.current).toMatchObject({ canManage: false, canTransfer: false, count: 1 });
});

test('the notice on a phone is never shown again once it is dismissed', async () => {
  const { wrapper } = await openTestScope();
  const { result } = renderHook(useBranchesMovedHint, { wrapper });
  // The notice waits until the saved preferences are loaded, so that a dismissed one does not
  // flash up.
  await waitFor(() => expect(result.current.show).toBe(true));
  act(result.current.dismiss);
  expect(result.current.show).toBe(false);
});
