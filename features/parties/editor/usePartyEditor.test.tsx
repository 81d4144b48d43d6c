import { act, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { journalOf } from '@/data/testing/books';
import { addRow, addSetting, shop } from '@/data/testing/company';
import { leave } from '@/ui/testing/router';
import { openPartiesShop, shownMessage } from '../testing';
import type { PartyEditorTarget } from './partyEditorTabs';
import type { PartyForm } from './partyForm';
import { usePartyEditor } from './usePartyEditor';

afterEach(() => void vi.useRealTimers());

type Shop = Awaited<ReturnType<typeof openPartiesShop>>;

async function edit(books: Shop, target: PartyEditorTarget = { id: null }) {
  const callbacks = { onClose: vi.fn(), onSaved: vi.fn() };
  const editor = books.use(() => usePartyEditor(target, callbacks));
  await waitFor(() => expect(editor.current.read.isLoading || editor.current.choicesRead.isLoading).toBe(false));
  const type = (fields: Partial<PartyForm>) =>
    act(() => {
      for (const [field, value] of Object.entries(fields)) editor.current.set(field as keyof PartyForm, value);
    });
  return { editor, type, save: () => act(() => editor.current.save()), ...callbacks };
}

const count = async (books: Shop, from: string) => (await books.rows(`SELECT id FROM ${from}`)).length;

test('a party is stored once, and its opening balance is posted again only when it changes', async () => {
  const books = await openPartiesShop();
  const added = await edit(books);
  added.type({ name: ' Asha Stores ', gstin: '27abcde1234f1z0', openingAmount: '1,250.50', openingAsOf: '2025-04-01' });
  const [saved, secondTap] = await act(() => Promise.all([added.editor.current.save(), added.editor.current.save()]));
  expect(secondTap).toMatchObject({ ok: false, silent: true });
  await added.save();
  expect(added.onClose).toHaveBeenCalledOnce();
  const columns = 'id, gstin, state_code, billing_address, shipping_addresses, credit_limit_minor';
  const id = saved.ok ? saved.id : '';
  expect((await books.rows(`SELECT ${columns} FROM parties WHERE name = 'Asha Stores'`)).map(Object.values)).toEqual([
    [id, '27ABCDE1234F1Z0', '27', '{}', '[]', null],
  ]);
  expect(await journalOf(books.db, id, 'party_opening')).toEqual([`Dr AR ${id} 125050`, 'Cr OPENING_EQ 125050']);

  const entriesAfter = async (changes: Partial<PartyForm>) => {
    const again = await edit(books, { id });
    again.type(changes);
    const result = await again.save();
    return [result.ok || result.message, await count(books, 'journal_entries')];
  };
  expect(await entriesAfter({})).toEqual([true, 1]);
  expect(await entriesAfter({ openingAsOf: '2025-04-02' })).toEqual([true, 3]);
  expect(await entriesAfter({ openingAsOf: '2025-02-30' })).toEqual(['sales_err_dateInvalid', 3]);
});

test('a refused or failed save keeps the typed values, and going back still asks about them', async () => {
  const books = await openPartiesShop();
  const { editor, type, save, onClose } = await edit(books);
  type({ openingAmount: 'abc', gstType: 'regular', creditDays: '500' });
  expect(editor.current.error('name')).toBeNull();
  expect(await save()).toEqual({ ok: false, message: 'err_numberInvalid' });
  expect(editor.current.error('name')).toBe('partyError_name_required');
  expect(await act(async () => leave())).toBe(false);
  expect(editor.current.confirm).toMatchObject({ open: true, name: 'New party' });

  type({ name: 'Meena', gstType: 'unregistered', creditDays: '', openingAmount: '' });
  vi.spyOn(books.repos.parties, 'save').mockRejectedValueOnce(new Error('disk full'));
  await act(() => editor.current.confirm.save());
  expect(editor.current.saveError).toEqual({ message: 'parties_saveFailed', detail: 'disk full' });
  expect(await act(async () => leave())).toBe(false);
  type({ openingAmount: '5' });
  expect(editor.current.saveError).toBeNull();
  expect(onClose).not.toHaveBeenCalled();
  await act(() => editor.current.confirm.save());
  expect(onClose).toHaveBeenCalledOnce();
});

test('"Save & new" opens a blank form of the same kind, which is saved as another party', async () => {
  const books = await openPartiesShop();
  const { editor, type, onClose, onSaved } = await edit(books, { id: null, kind: 'supplier' });
  for (const name of ['One', 'Two']) {
    type({ name, phone: '9000000001' });
    await act(() => editor.current.saveAndNew());
  }
  expect(editor.current.values).toMatchObject({ kind: 'supplier', name: '', phone: '', openingSide: 'payable' });
  expect([editor.current.error('name'), editor.current.isDirty]).toEqual([null, false]);
  expect(await count(books, "parties WHERE phone = '9000000001'")).toBe(2);
  expect(onSaved).toHaveBeenLastCalledWith(expect.any(String), true);
  expect(onClose).not.toHaveBeenCalled();
});

test('without the right to edit parties, neither a party nor a group can be saved', async () => {
  const books = await openPartiesShop({ role: 'accountant' });
  const { editor, type, save } = await edit(books);
  type({ name: 'Meena' });
  const denied = { ok: false, message: 'rejectionReason_permission_denied' };
  expect([await save(), await act(() => editor.current.saveAndNew())]).toEqual([denied, denied]);
  expect(await act(() => editor.current.createGroup('Retail'))).toBeNull();
  expect(await count(books, 'ps_crud')).toBe(0);
});

test('a party that is deleted while its form is open is not saved', async () => {
  const books = await openPartiesShop();
  const { editor, type, save } = await edit(books, { id: shop.customer });
  type({ openingAmount: '500' });
  await act(() => books.repos.parties.delete(shop.customer));
  await waitFor(() => expect(editor.current.notFound).toBe(true));
  expect((await save()).ok).toBe(false);
  expect(await count(books, 'journal_entries')).toBe(0);
  expect((await edit(books, { id: shop.customer })).editor.current).toMatchObject({ notFound: true, ready: false });
});

test('there is no form if the opening balance cannot be read; unreadable custom fields are left out, and are kept by a save', async () => {
  const books = await openPartiesShop();
  await addRow(books.db, 'custom_field_defs', { id: 'who', entity: 'party', label: 'Contact', type: 'text' });
  const id = await books.addParty({ name: 'Meena' }, 500);
  await books.repos.parties.save({ ...books.owner, id, fields: { notes: '' }, customFields: { who: 'Ravi' } });
  const repairReads = books.breakReads('journal_lines l ON');
  const { editor, save } = await edit(books, { id });
  expect(editor.current).toMatchObject({ ready: false, notFound: false, read: { error: expect.any(Error) } });
  expect((await save()).ok).toBe(false);

  repairReads();
  act(() => editor.current.read.retry());
  await waitFor(() => expect(editor.current.values).toMatchObject({ openingAmount: '5', custom: { who: 'Ravi' } }));

  const other = await books.addParty({ name: 'Lata' });
  await books.repos.parties.save({ ...books.owner, id: other, fields: { notes: '' }, customFields: { who: 'Om' } });
  books.breakReads('custom_field_values');
  const without = await edit(books, { id: other });
  await waitFor(() => expect(without.editor.current.ready).toBe(true));
  expect((await without.save()).ok).toBe(true);
  repairReads();
  expect(await books.repos.masters.customValues(other)).toEqual({ who: 'Om' });
});

test('duplicates are searched after a pause in typing: by GSTIN, then by phone, without the party itself', async () => {
  const books = await openPartiesShop();
  const byPhone = await books.addParty({ name: 'Meena', phone: '+91 98765-43210' });
  await books.addParty({ name: 'Lata', gstin: '27AAPFU0939F1ZV' });
  const [added, own] = [await edit(books), await edit(books, { id: byPhone })];
  const check = vi.spyOn(books.repos.parties, 'findDuplicate');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const warning = async ({ editor, type }: typeof added, ...steps: Partial<PartyForm>[]) => {
    for (const step of steps) type(step);
    await act(async () => {
      vi.advanceTimersByTime(300);
      await check.mock.results.at(-1)?.value;
    });
    return editor.current.duplicate;
  };
  expect(await warning(own, { phone: '9876543210' })).toBeNull();
  check.mockClear();
  const keys = [...'098765 43210'].map((_, at) => ({ phone: '098765 43210'.slice(0, at + 1) }));
  expect(await warning(added, ...keys)).toEqual({ id: byPhone, name: 'Meena', by: 'phone' });
  expect(check).toHaveBeenCalledOnce();
  expect(await warning(added, { phone: '43210' })).toBeNull();
  const both = { phone: '9876543210', gstin: '27aapfu0939f1zv' };
  expect(await warning(added, both)).toMatchObject({ name: 'Lata', by: 'gstin' });
});

test('a group can be added within the form, once, and a failure shows an error', async () => {
  const books = await openPartiesShop();
  const { editor } = await edit(books);
  const create = (name: string) => act(() => editor.current.createGroup(name));
  const id = await create(' Wholesale ');
  expect([await create('  '), await create('WHOLESALE '), editor.current.values.groupId]).toEqual([null, id, id]);
  vi.spyOn(books.repos.parties, 'createGroup').mockRejectedValue(new Error('disk full'));
  expect([await create('Retail'), shownMessage()]).toEqual([null, 'Something went wrong. Try again.']);
  expect(await count(books, 'party_groups')).toBe(1);
});

test('a hidden address with an error appears after a refused save, and stays while it is corrected', async () => {
  const books = await openPartiesShop();
  await addSetting(books.db, 'party.shipping_address', false);
  await books.db.execute('UPDATE parties SET shipping_addresses = ? WHERE id = ?', [
    '[{"line1":"Godown","pincode":"41"}]',
    shop.customer,
  ]);
  const { editor, save } = await edit(books, { id: shop.customer });
  act(() => editor.current.setBilling('pincode', '41'));
  expect(editor.current.show).toMatchObject({ shipping: false, billingDetailed: false });
  expect(await save()).toMatchObject({ ok: false });
  act(() => {
    editor.current.setBilling('pincode', '411001');
    editor.current.shipping.set(0, 'pincode', '411002');
  });
  expect(editor.current.show).toMatchObject({ shipping: true, billingDetailed: true });
  expect(await save()).toMatchObject({ ok: true });
  expect(await books.rows(`SELECT shipping_addresses FROM parties WHERE id = '${shop.customer}'`)).toEqual([
    { shipping_addresses: '[{"line1":"Godown","pincode":"411002"}]' },
  ]);
});

test('an imported GSTIN of an unregistered party appears after a refused save, and can be cleared', async () => {
  const books = await openPartiesShop();
  const id = await books.addParty({ name: 'Meena', gst_type: 'unregistered', gstin: '27AAPFU0939F1ZV' });
  const { editor, type, save } = await edit(books, { id });
  type({ phone: '9876543210' });
  expect(await save()).toEqual({ ok: false, message: 'partyError_gstin_not_allowed' });
  expect(editor.current).toMatchObject({ registered: false, show: { gstin: true } });
  type({ gstin: '' });
  expect(await save()).toMatchObject({ ok: true });
  expect(await books.rows(`SELECT gstin, phone FROM parties WHERE id = '${id}'`)).toEqual([
    { gstin: null, phone: '9876543210' },
  ]);
});

test('there is room for five shipping addresses, and a copy of the billing address has no label', async () => {
  const { editor } = await edit(await openPartiesShop());
  act(() => {
    const { setBilling, shipping } = editor.current;
    setBilling('label', 'Shop');
    setBilling('city', 'Pune');
    for (let times = 0; times < 6; times++) shipping.add(times === 1);
  });
  expect(editor.current.shipping.canAdd).toBe(false);
  act(() => editor.current.shipping.remove(0));
  expect(editor.current.values.shipping.map(({ label, city }) => label + city)).toEqual(['Pune', '', '', '']);
});

test("the service's help in the user's language replaces the catalogue's", async () => {
  const books = await openPartiesShop({ platform: { systemLocale: () => 'hi-IN' } });
  const topics = [
    ['gstin', 'hi', '## **जीएसटी** नंबर'],
    ['gstin', 'en', 'GST number'],
    ['phone', 'en', '__Mobile__ number'],
    ['notes', 'en', ''],
  ] as const;
  for (const [topic, locale, body] of topics) {
    await addRow(books.db, 'help_topics', { id: topic + locale, key: `help.party.${topic}`, locale, body });
  }
  const { editor } = await edit(books);
  await waitFor(() => expect(editor.current.help('gstin')).toBe('जीएसटी नंबर'));
  expect(editor.current.help('phone')).toBe('Mobile number');
  expect(editor.current.help('notes')).toMatch(/^Anything worth remembering/);
});

test('changing a field and changing it back restores the whole form', async () => {
  const books = await openPartiesShop();
  const start = {
    name: 'Asha',
    openingAmount: '5000',
    stateCode: '29',
    gstType: 'regular',
    gstin: '29ABCDE1234F1ZW',
  } as const;
  const valuesByField: readonly [keyof PartyForm, readonly string[]][] = [
    ['kind', ['customer', 'supplier', 'both']],
    ['gstType', ['regular', 'composition', 'unregistered', 'overseas']],
    ['openingSide', ['receivable', 'payable']],
    ['gstin', ['', '27ABCDE1234F1Z0']],
  ];
  for (const [field, values] of valuesByField) {
    for (const value of values) {
      for (const other of values) {
        const { editor, type } = await edit(books);
        type(start);
        type({ [field]: value });
        const { values: before } = editor.current;
        type({ [field]: other });
        type({ [field]: value });
        expect(editor.current.values, `${field}: ${value}, ${other}, ${value}`).toEqual(before);
      }
    }
  }
  // An opening amount keeps its side when the kind changes: a customer who owes 5000 still owes it.
  const { editor, type } = await edit(books);
  type(start);
  type({ kind: 'supplier' });
  type({ kind: 'both' });
  expect(editor.current.values.openingSide).toBe('receivable');
  // An amount that was typed for a supplier also keeps its side.
  const added = await edit(books);
  added.type({ kind: 'supplier' });
  added.type({ openingAmount: '500' });
  added.type({ kind: 'both' });
  expect(added.editor.current.values.openingSide).toBe('payable');
});

test('changing every field of a stored party and changing it back leaves the party unchanged', async () => {
  const books = await openPartiesShop();
  const added = await edit(books);
  added.type({ name: 'Asha Stores', gstin: '27ABCDE1234F1Z0', phone: '9876543210', email: 'asha@shop.in' });
  added.type({ openingAmount: '1250.50', openingAsOf: '2025-04-01', creditDays: '9' });
  const saved = await added.save();
  const { editor, type } = await edit(books, { id: saved.ok ? saved.id : '' });
  const { values } = editor.current;
  expect(values.name).toBe('Asha Stores');
  const wrongValues: Partial<Record<string, string>> = {
    kind: 'supplier',
    gstin: '29ABCDE1234F1ZW',
    gstType: 'overseas',
  };
  for (const [field, value] of Object.entries(values)) {
    if (typeof value === 'object') continue;
    type({ [field]: typeof value === 'boolean' ? !value : (wrongValues[field] ?? `${value}1`) });
    type({ [field]: value });
    expect(editor.current.values, field).toEqual(values);
  }
  expect(editor.current.isDirty).toBe(false);
});
