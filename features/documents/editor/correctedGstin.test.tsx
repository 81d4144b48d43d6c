import { expect, test } from 'vitest';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { shop } from '@/data/testing/company';
import type { DocType } from '@/domain/documents/documentTypes';
import { openCounter } from './testing';

type Counter = Awaited<ReturnType<typeof openCounter>>;

const gstinOf = { '27': '27ABCDE1234F1Z0', '29': '29ABCDE1234F1ZW' } as const;

const correct = ({ db }: Counter, party: string, state: keyof typeof gstinOf) =>
  db.execute("UPDATE parties SET gst_type = 'regular', gstin = ?, state_code = ? WHERE id = ?", [
    gstinOf[state],
    state,
    party,
  ]);

/** Books a document of a party with a GSTIN of Maharashtra, the shop's own state. */
async function openShop(docType: DocType, more: Partial<DocumentInput> = {}) {
  const counter = await openCounter({ settings: { 'txn.orders': true } });
  const partyId = docType === 'sale' || docType === 'credit_note' ? shop.farCustomer : shop.supplier;
  await correct(counter, partyId, '27');
  await counter.book('bill', docType, { partyId, placeOfSupply: '27', ...more });
  const taxes = async () => {
    const [bill] = await counter.bills('place_of_supply, igst_minor, cgst_minor, grand_total_minor', docType);
    return Object.values(bill ?? {});
  };
  return { ...counter, taxes, correct: (state: keyof typeof gstinOf) => correct(counter, partyId, state) };
}

test.each(['sale', 'purchase', 'credit_note', 'debit_note'] as const)(
  'the place of supply of a stored %s follows its party’s corrected GSTIN to another state, and the old place can be chosen',
  async (docType) => {
    const counter = await openShop(docType);
    await counter.correct('29');
    const editor = await counter.open({ id: 'bill', docType });
    const { placeMove, isDirty, summary, state } = editor.now();
    expect(placeMove).toEqual({ from: '27', to: '29', stays: false });
    expect([isDirty, state.placeOfSupply, summary?.igst?.value]).toEqual([false, '29', '18.00']);
    expect(await editor.save()).toMatchObject({ ok: true });
    editor.close();
    expect(await counter.taxes()).toEqual(['29', 1_800, 0, 11_800]);

    await counter.correct('27');
    const again = await counter.open({ id: 'bill', docType });
    await again.work((e) => e.dispatch({ type: 'set', field: 'placeOfSupply', value: '29' }));
    expect(await again.save()).toMatchObject({ ok: true });
    again.close();
    expect(await counter.taxes()).toEqual(['29', 1_800, 0, 11_800]);
    const chosen = await counter.open({ id: 'bill', docType });
    expect([chosen.now().placeMove, chosen.now().state.placeOfSupply]).toEqual([null, '29']);
  },
);

test.each([
  ['was saved with the new GSTIN and the old place by an older version of the app', '27', '27'],
  ['gets its first GSTIN', '', ''],
])('a bill that %s moves to the state of the GSTIN', async (_, formerGstin, formerState) => {
  const counter = await openCounter();
  const register = (gstin: string, state: string) =>
    counter.db.execute('UPDATE parties SET gst_type = ?, gstin = ?, state_code = ? WHERE id = ?', [
      gstin ? 'regular' : 'unregistered',
      gstin,
      state,
      shop.farCustomer,
    ]);
  await register(formerGstin && gstinOf['27'], formerState);
  await counter.book('bill', 'sale', { partyId: shop.farCustomer, placeOfSupply: '27' });
  await register(gstinOf['29'], '29');
  if (formerGstin) await counter.db.execute('UPDATE invoices SET buyer_gstin = ?', [gstinOf['29']]);
  const editor = await counter.open({ id: 'bill' });
  expect(editor.now().placeMove).toEqual({ from: '27', to: '29', stays: false });
  expect(editor.now().state.placeOfSupply).toBe('29');
});

test('a place of supply that was chosen by hand, or that the GSTIN’s state does not change, stays', async () => {
  const chosen = await openShop('sale', { placeOfSupply: '10' });
  await chosen.correct('29');
  const editor = await chosen.open({ id: 'bill' });
  expect([editor.now().placeMove, editor.now().state.placeOfSupply]).toEqual([null, '10']);
  editor.close();

  const same = await openShop('sale');
  await same.db.execute("UPDATE parties SET gstin = '27ABCDE1234F2ZZ' WHERE id = ?", [shop.farCustomer]);
  expect((await same.open({ id: 'bill' })).now().placeMove).toBeNull();
});

test('a bill with returns keeps its place of supply, and so do the returns', async () => {
  const counter = await openShop('sale');
  const returned = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
  const saved = await returned.save();
  returned.close();
  await counter.correct('29');
  const editor = await counter.open({ id: 'bill' });
  expect(editor.now().placeMove).toEqual({ from: '27', to: '29', stays: true });
  expect(await editor.save()).toMatchObject({ ok: true });
  editor.close();
  expect(await counter.taxes()).toEqual(['27', 0, 900, 11_800]);
  const note = await counter.open({ id: saved.ok ? saved.id : '', docType: 'credit_note' });
  expect([note.now().placeMove, note.now().state.placeOfSupply]).toEqual([null, '27']);
});

test('a GSTIN that is corrected while the bill’s form is open moves the bill, too, and keeps what was typed', async () => {
  const counter = await openShop('sale');
  const editor = await counter.open({ id: 'bill' });
  await editor.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'Soon' }));
  await editor.work(() => counter.correct('29'));
  await expect.poll(() => editor.now().state.placeOfSupply).toBe('29');
  expect(editor.now().state.notes).toBe('Soon');
  await editor.work((e) => e.dispatch({ type: 'set', field: 'notes', value: '' }));
  expect(editor.now().isDirty).toBe(false);
});
