// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { shop } from '@/data/testing/company';
import { withFirmField } from './firmEditor';
import { useFirmSettings } from './firmSettings';
import { useDefaultFirmHeader } from './firms';
import { openTestScope } from './testing';

afterEach(cleanup);

/** Opens the settings of a company with two firms, where billing under several firms is switched on. */
async function openFirms(role = 'owner') {
  const { data, core, wrapper } = await openTestScope({ role });
  const { orgId, companyId, firmId, otherFirmId } = shop;
  await data.repos.settings.set({ orgId, companyId, key: 'general.multi_firm', value: true });
  const { result } = renderHook(() => ({ settings: useFirmSettings(), header: useDefaultFirmHeader() }), { wrapper });
  await waitFor(() => expect(result.current.settings).toMatchObject({ rows: [{}, {}], multiFirm: true }));
  const firm = (id: string) => {
    const found = result.current.settings.rows.find((row) => row.firm.id === id);
    if (!found) throw new Error(`no firm ${id}`);
    return found.firm;
  };
  const rows = () => result.current.settings.rows.map((row) => `${row.firm.id} ${row.badge}`);
  return { ...data, core, result, first: firm(firmId), second: firm(otherFirmId), rows, firm };
}

test('a firm can be the default on this device or on all devices', async () => {
  const { result, core, companyId, first, second, rows } = await openFirms();
  const settings = () => result.current.settings;
  expect(rows()).toEqual(['firm-south null', 'firm all']);
  expect(settings().pick(first)).toBe('same');
  act(() => expect(settings().pick(second)).toBe('ask'));
  expect(settings().asking).toBe(second);

  const chosen = await act(() => settings().setDefault(second, 'device'));
  expect(chosen).toEqual({ ok: true, message: 'firm_defaultDeviceToast', name: 'South' });
  expect(settings().asking).toBeNull();
  expect(rows()).toEqual(['firm-south device', 'firm null']);
  await act(() => settings().setDefault(first, 'device'));
  expect(core.prefs.getState().deviceDefaultFirms[companyId]).toBeUndefined();

  await act(() => settings().setDefault(second, 'all'));
  await waitFor(() => expect(rows()).toEqual(['firm-south all', 'firm null']));
  act(() => core.prefs.getState().setDeviceDefaultFirm(companyId, 'gone'));
  expect(rows()).toEqual(['firm-south all', 'firm null']);

  await act(() => settings().setMultiFirm(false));
  await waitFor(() => expect(settings().pick(first)).toBe('disabled'));
  expect(settings().canAdd).toBe(false);
});

test('a user who may not manage the company can only change the default firm of the device', async () => {
  const { result, db, second, rows } = await openFirms('accountant');
  const { settings, header } = result.current;
  const denied = { ok: false, error: { message: 'rejectionReason_permission_denied' } };
  const before = await db.getAll('SELECT id, data FROM ps_crud');
  expect(await settings.setMultiFirm(false)).toMatchObject(denied);
  expect(await settings.setDefault(second, 'all')).toMatchObject(denied);
  expect(await header.save('phone', '1')).toMatchObject({ ok: false });
  act(() => settings.editor.openCreate());
  expect(await result.current.settings.editor.save()).toEqual({ ok: false });
  expect(await db.getAll('SELECT id, data FROM ps_crud')).toEqual(before);
  await act(() => settings.setDefault(second, 'device'));
  expect(rows()).toEqual(['firm-south device', 'firm null']);
});

test('firms are added and edited in one form, which shows errors after the first attempt to save', async () => {
  const { result, first, firm } = await openFirms();
  const editor = () => result.current.settings.editor;
  act(() => editor().openCreate());
  expect(editor()).toMatchObject({ kind: 'create', title: 'firm_addTitle', moreOpen: true, canSave: true });
  expect(editor().error('name')).toBeNull();
  expect(await act(() => editor().save())).toEqual({ ok: false });
  expect(editor().error('name')).toBe('firm_err_name');
  act(() => editor().set('name', 'North'));
  expect(await act(() => editor().save())).toMatchObject({ ok: true, message: 'firm_added' });
  await waitFor(() => expect(result.current.settings.rows).toHaveLength(3));

  act(() => editor().openEdit(first));
  expect(editor()).toMatchObject({ kind: 'edit', moreOpen: false, canSave: false });
  act(() => editor().set('pincode', '4000011'));
  await act(() => editor().save());
  expect(editor()).toMatchObject({ moreOpen: true, isOpen: true });
  expect(editor().error('pincode')).toBe('partyError_pincode_invalid');
  act(() => editor().set('pincode', '400001'));
  expect(await act(() => editor().save())).toEqual({ ok: true, message: 'firm_updated', firmId: first.id });
  await waitFor(() => expect(firm(first.id).pincode).toBe('400001'));
});

test('adding a GSTIN shows a note, and removing one needs a confirmation', async () => {
  const { result, db, first } = await openFirms();
  const editor = () => result.current.settings.editor;
  const stored = async () => (await db.get('SELECT gstin FROM firms WHERE id = ?', [first.id])).gstin;
  act(() => editor().openEdit(first));
  act(() => editor().set('gstin', ''));
  expect(await act(() => editor().save())).toEqual({ ok: false });
  expect([editor().asking, await stored()]).toEqual([true, first.gstin]);
  expect(await act(() => editor().save(true))).toMatchObject({ ok: true });
  expect(await stored()).toBeNull();

  act(() => editor().openEdit({ ...first, gstin: '' }));
  act(() => editor().set('gstin', first.gstin.slice(0, 14)));
  expect([editor().asking, editor().gstinChange]).toEqual([false, null]);
  act(() => editor().set('gstin', first.gstin));
  expect(editor().gstinChange).toBe('added');
  expect(await act(() => editor().save())).toMatchObject({ ok: true });

  // This form was opened before the GSTIN arrived from another device.
  act(() => editor().openEdit({ ...first, gstin: '' }));
  act(() => editor().set('stateCode', '29'));
  expect(await act(() => editor().save())).toMatchObject({ ok: true });
  expect(await stored()).toBe(first.gstin);
});

test('a pasted GSTIN is cleaned up, and fills in its state', () => {
  const blank = { ...({} as Parameters<typeof withFirmField>[0]), stateCode: '33' };
  expect(withFirmField(blank, 'gstin', ' 27abcde 1234f1z0 and more')).toEqual({
    gstin: '27ABCDE1234F1Z0',
    stateCode: '27',
  });
  expect(withFirmField(blank, 'gstin', '99')).toEqual({ gstin: '99', stateCode: '33' });
});

test('the fields in the header of printed documents are saved one by one', async () => {
  const { result, db, first, firm } = await openFirms();
  const { save } = result.current.header;
  expect(await save('email', 'no address')).toEqual({ ok: false, error: 'partyError_email_invalid' });
  expect(await save('name', ` ${first.name} `)).toEqual({ ok: true });
  const waiting = await db.getAll('SELECT id FROM ps_crud');
  expect(await save('phone', ' 98765 43210 ')).toEqual({ ok: true });
  expect(await db.getAll('SELECT id FROM ps_crud')).toHaveLength(waiting.length + 1);
  await waitFor(() => expect(firm(first.id).phone).toBe('98765 43210'));
});
