import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import type { PickedPhoto } from '@/core/device/platform';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import type { CompanyDatabase } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import { documentInput, line } from '@/data/testing/books';
import { addRow, addSetting, register, shop } from '@/data/testing/company';
import type { GstRegistration } from '@/domain/gst/gstTerms';
import { toDecimal } from '@/domain/money/decimal';
import { snackbar } from '@/ui/sheets/snackbar';
import { leave } from '@/ui/testing/router';
import type { ItemForm } from './itemForm';
import { useItemEditor } from './useItemEditor';
import type { ItemEditorTarget } from './useItemForm';

const owner = { orgId: shop.orgId, companyId: shop.companyId };
const picture = (thumb: string) => ({ thumb, full: thumb, contentType: 'image/webp', width: 4, height: 3 });

async function openCounter(options?: Parameters<typeof openTestScope>[0]) {
  const { data, wrapper } = await openTestScope(options);
  const { db } = data;
  const column = async (sql: string) => (await db.getAll(sql)).map((row) => Object.values(row).join(' '));
  async function edit(target: ItemEditorTarget = { id: null }) {
    const onClose = vi.fn();
    const { result } = renderHook(() => useItemEditor(target, { onClose }), { wrapper });
    await waitFor(() => expect(result.current.read.isLoading).toBe(false));
    function type(changes: Partial<ItemForm>) {
      for (const [field, value] of Object.entries(changes))
        act(() => result.current.set(field as keyof ItemForm, value));
    }
    return { editor: result, onClose, type, save: () => act(() => result.current.save()) };
  }
  return { ...data, column, edit };
}

const MOVES = 'SELECT source_type, qty_delta, substr(moved_at, 1, 10) FROM stock_movements ORDER BY hlc';
const MADE = "SELECT name FROM items WHERE sync_status = 'pending' ORDER BY name";

test('after a save failed at the second photo, the next save completes it without duplicates', async () => {
  const { repos, column, edit } = await openCounter();
  const { editor, onClose, type, save } = await edit();
  type({ name: 'Tea', sku: 'A1', openingQty: '10', openingAsOf: '2025-04-01' });
  act(() => void ['first', 'second'].map((name) => editor.current.pictures.add(picture(name))));
  act(() => editor.current.pictures.setPrimary('draft-1-1'));
  const add = repos.itemImages.add.bind(repos.itemImages);
  vi.spyOn(repos.itemImages, 'add').mockImplementationOnce(add).mockRejectedValueOnce(new Error('disk full'));

  expect(await save()).toEqual({ ok: false, message: 'itemSaveFailed', detail: 'disk full' });
  act(() => expect(leave()).toBe(false));
  expect(await save()).toMatchObject({ ok: true });
  expect(await column(MADE)).toEqual(['Tea']);
  expect(await column('SELECT thumb, is_primary FROM item_images ORDER BY sort_order')).toEqual([
    'first 0',
    'second 1',
  ]);
  expect(await column(MOVES)).toEqual(['opening 10 2025-04-01']);
  expect(onClose).toHaveBeenCalledOnce();
});

test('Save waits for a photo that is being prepared, and skips one that cannot be read', async () => {
  const opened = Promise.withResolvers<Awaited<ReturnType<PickedPhoto['open']>>>();
  const picked = [{ open: () => Promise.reject(new Error('text')) }, { open: () => opened.promise }];
  const pick = vi.fn().mockResolvedValueOnce([]).mockResolvedValueOnce(picked);
  const { column, edit } = await openCounter({ platform: { photos: { pick } } });
  const { editor, type } = await edit();
  await act(() => editor.current.pictures.addFrom('camera'));
  expect(editor.current.isDirty).toBe(false);

  type({ name: 'Tea' });
  await act(async () => void editor.current.pictures.addFrom('gallery'));
  expect(snackbar.current()?.message).toMatch('could not be opened');
  await act(async () => {
    const saving = editor.current.save();
    await vi.waitFor(async () => expect(await column(MADE)).toEqual(['Tea']));
    const encode = async () => ({ base64: 'late', contentType: 'image/webp', width: 4, height: 3 });
    opened.resolve({ width: 4, height: 3, encode, close() {} });
    await saving;
  });
  expect(await column('SELECT thumb FROM item_images')).toEqual(['late']);
});

test('Save & new adds one item each time, also on a double tap; on a stored item it only saves', async () => {
  const { column, edit } = await openCounter();
  const { editor, onClose, type } = await edit({ id: null, kind: 'service' });
  for (const name of ['Fitting', 'Washing']) {
    type({ name });
    await act(() => Promise.all([editor.current.saveAndNew(), editor.current.saveAndNew()]));
    expect(editor.current).toMatchObject({
      isDirty: false,
      hasVisibleErrors: false,
      values: { name: '', kind: 'service' },
    });
  }
  expect(await column(MADE)).toEqual(['Fitting', 'Washing']);
  expect(onClose).not.toHaveBeenCalled();

  const soap = await edit({ id: shop.soap });
  await act(() => soap.editor.current.saveAndNew());
  expect([soap.editor.current.values.name, soap.onClose.mock.calls.length]).toEqual(['Soap', 1]);
});

test('saving an unchanged item writes no stock movement, and clearing the opening stock removes it', async () => {
  const { column, edit } = await openCounter();
  const change = async (changes: Partial<ItemForm>) => {
    const { type, save } = await edit({ id: shop.soap });
    type(changes);
    expect(await save()).toMatchObject({ ok: true });
  };
  await change({ openingQty: '10', openingAsOf: '2025-04-01' });
  await change({});
  expect(await column(MOVES)).toEqual(['opening 10 2025-04-01']);
  await change({ openingQty: '', openingAsOf: '' });
  expect(await column(MOVES)).toEqual(['opening 10 2025-04-01', 'reversal -10 2025-04-01']);
  expect((await edit({ id: shop.soap })).editor.current.values.openingQty).toBe('');
});

test('the current stock is shown beside the opening quantity if there were purchases since', async () => {
  const { finalizer, edit } = await openCounter();
  expect((await edit({ id: shop.soap })).editor.current.openingAndSince).toBeNull();
  await finalizer.finalizeNew(documentInput('purchase', { lines: [line('soap', '4')] }));
  const { editor, type } = await edit({ id: shop.soap });
  await waitFor(() => expect(editor.current.openingAndSince).toBe('4 PCS'));
  type({ openingQty: '3' });
  expect(editor.current.openingAndSince).toBe('7 PCS');
});

test.each([
  ['follows it while its day is open', '2025-04-01', '60'],
  ['stays as it is in closed books', '2025-04-02', '0'],
])('opening stock without a price, once a purchase price is typed, %s', async (_, lock, price) => {
  const { db, repos, column, edit } = await openCounter();
  const stock = { qty: toDecimal('10'), costPerUnit: toDecimal('0'), asOf: new Date('2025-04-01') };
  await repos.stock.recordOpeningStock({ ...owner, branchId: shop.godownId, itemId: shop.syrup, ...stock });
  await addSetting(db, 'tax.lock_before', lock);
  const opening = () => column("SELECT opening_qty, opening_price, opening_as_of FROM items WHERE id = 'syrup'");
  for (const changes of [{ purchasePrice: '60' }, { trackStock: false }, { trackStock: true }]) {
    const { type, save } = await edit({ id: shop.syrup });
    type(changes);
    expect(await save()).toMatchObject({ ok: true });
    expect(await opening()).toEqual([`10 ${price} 2025-04-01`]);
  }
});

test('opening batches entered in the dialog survive switching tracking off and on, and load again unchanged', async () => {
  const { db, column, edit } = await openCounter();
  await addSetting(db, 'item_fields.batch', true);
  const { editor, type, save } = await edit({ id: shop.syrup });
  const dialog = () => editor.current.tracking.batchDialog;
  act(() => editor.current.tracking.openOpening());
  await waitFor(() => expect(dialog().ready).toBe(true));
  if (dialog().rows.length === 0) act(() => dialog().addBatch());
  const key = dialog().rows[0]?.key ?? '';
  act(() => dialog().setField(key, 'batchNo', 'B1'));
  act(() => dialog().setQty(key, '10'));
  act(() => void dialog().save());
  act(() => editor.current.tracking.clear());
  type({ openingQty: '5', openingAsOf: '2025-04-01' });
  act(() => editor.current.tracking.set('batch'));
  expect(await save()).toMatchObject({ ok: true });

  const again = await edit({ id: shop.syrup });
  expect(again.editor.current.values.openingBatches).toMatchObject([{ batch: { batchNo: 'B1' }, qty: '10' }]);
  await again.save();
  expect(await column(MOVES)).toEqual(['opening 10 2025-04-01']);

  // Saved without tracking, then tracked again, and then at another cost without tracking.
  for (const [tracking, openingPrice] of [
    ['none', ''],
    ['batch', ''],
    ['none', '7'],
    ['batch', '7'],
  ] as const) {
    const next = await edit({ id: shop.syrup });
    act(() => next.editor.current.tracking.set(tracking));
    next.type({ openingPrice });
    expect([tracking, openingPrice, await next.save()]).toEqual([
      tracking,
      openingPrice,
      expect.objectContaining({ ok: true }),
    ]);
  }
  expect(await column('SELECT batch_id, SUM(qty_delta) FROM stock_movements GROUP BY batch_id')).toEqual([
    expect.stringMatching(/^[\w-]+ 10$/),
  ]);
});

test('opening the serial number dialog changes nothing, and saving it includes a number that is typed but not added yet', async () => {
  const { db, column, edit } = await openCounter();
  await addSetting(db, 'item_fields.serial', true);
  const { editor, type, save } = await edit({ id: shop.soap });
  type({ tracking: 'serial', openingAsOf: '2025-04-01' });
  const dialog = () => editor.current.tracking.serialDialog;
  async function enterSerials(codes: readonly string[]) {
    act(() => editor.current.tracking.openOpening());
    await waitFor(() => expect(dialog().ready).toBe(true));
    const [typed = '', ...added] = codes;
    for (const code of added) act(() => void dialog().add(code));
    act(() => dialog().setEntry(typed));
    act(() => void dialog().save());
  }
  await enterSerials([' S2', 'S1', 'S4', 'S3']);
  await enterSerials([]);
  expect(await save()).toMatchObject({ ok: true });
  expect(await column(MOVES)).toEqual(['opening 4 2025-04-01']);
  expect((await edit({ id: shop.soap })).editor.current.values.openingSerials).toEqual(['S2', 'S3', 'S4', 'S1']);
});

const stockOf = async (db: CompanyDatabase, id: string) => {
  const [item] = await readQuery(db, itemsByIdQuery({ ...owner, branchId: null }, [id]), ItemRepository.mapItems);
  return item?.stock.toFixed();
};

/** Serial numbers "A", "B", "C" and so on. */
const numbered = (count: number) => Array.from({ length: count }, (_, at) => String.fromCharCode(65 + at));

test.each([
  // Columns: title; opening quantity; bought; sold; how many pieces have a serial number or batch after each round;
  // expected stock; expected opening quantity.
  ['what is on the shelf', '5', '10', '8', [7], '7', '5'],
  ['what was bought alone', '0', '10', '3', [7], '7', '0'],
  ['nothing, in a sheet that is only looked at', '5', '10', '8', [0], '7', '5'],
  ['a part of it today and the rest tomorrow', '5', '10', '8', [3, 7], '7', '5'],
  ['one more than was counted', '0', '10', '3', [7, 8], '8', '1'],
  ['a wrong one, which is taken out again', '5', '10', '8', [8, 7], '7', '5'],
  ['pieces of boxes', '0.5', '2', '0.9167', [19], '1.5833', '0.5'],
])('tracking that is switched on later covers %s', async (_, opened, bought, sold, entered, stock, opening) => {
  const { db, repos, finalizer, column, edit } = await openCounter();
  for (const key of ['batch', 'serial']) await addSetting(db, `item_fields.${key}`, true);
  await db.execute("UPDATE items SET secondary_unit_id = 'pcs', conversion_factor = '12' WHERE id = 'cup'");
  const isBoxed = opened.includes('.');
  const [serial, batch] = [isBoxed ? shop.cup : shop.soap, shop.oil];
  const start = { costPerUnit: toDecimal('1'), asOf: new Date('2025-04-01') };
  for (const itemId of [serial, batch]) {
    await repos.stock.recordOpeningStock({
      ...owner,
      branchId: shop.godownId,
      itemId,
      qty: toDecimal(opened),
      ...start,
    });
    await finalizer.finalizeNew(documentInput('purchase', { lines: [line(itemId, bought)] }));
    await finalizer.finalizeNew(documentInput('sale', { lines: [line(itemId, sold)] }));
  }
  for (const count of entered) {
    const pieces = await edit({ id: serial });
    pieces.type({ tracking: 'serial' });
    act(() => pieces.editor.current.tracking.openOpening());
    const serials = () => pieces.editor.current.tracking.serialDialog;
    await waitFor(() => expect(serials().ready).toBe(true));
    for (const number of [...serials().selected]) act(() => serials().remove(number));
    for (const number of numbered(count)) act(() => void serials().add(number));
    act(() => void serials().save());
    expect(await pieces.save()).toMatchObject({ ok: true });

    const packs = await edit({ id: batch });
    packs.type({ tracking: 'batch' });
    act(() => packs.editor.current.tracking.openOpening());
    const batches = () => packs.editor.current.tracking.batchDialog;
    await waitFor(() => expect(batches().ready).toBe(true));
    const { key = '' } = batches().rows[0] ?? {};
    act(() => batches().setField(key, 'batchNo', count > 0 ? 'B1' : ''));
    act(() => batches().setQty(key, count > 0 ? `${isBoxed ? stock : count}` : ''));
    act(() => void batches().save());
    expect(await packs.save()).toMatchObject({ ok: true });
  }
  expect([await stockOf(db, serial), await stockOf(db, batch)]).toEqual([stock, stock]);
  const names = 'SELECT SUM(qty_delta) AS n FROM serial_movements GROUP BY serial_id HAVING n <> 0';
  expect(await column(names)).toEqual(numbered(entered.at(-1) ?? 0).map(() => '1'));
  expect(await column(`SELECT opening_qty FROM items WHERE id IN ('${serial}', '${batch}')`)).toEqual([
    opening,
    opening,
  ]);
});

test('an invalid date or a code in use prevents the save, a warning does not', async () => {
  const { db, repos, column, edit } = await openCounter();
  await addRow(db, 'items', { id: 'other', name: 'Other', kind: 'goods', sku: 'A1', is_active: 1 });
  const { editor, type, save } = await edit();
  type({ name: 'Tea', sku: ' A1', salePrice: '100', mrp: '90', openingAsOf: '2025-02-30' });
  expect(editor.current.error('openingAsOf')).toBeNull();
  expect(await save()).toEqual({ ok: false, message: 'sales_err_dateInvalid' });
  expect([editor.current.tab, editor.current.warning('mrp')]).toEqual(['stock', 'itemError_mrp_below_sale_price']);
  type({ openingAsOf: '2025-02-28' });
  expect(await save()).toMatchObject({ ok: false, message: 'items_codeTaken' });
  await repos.items.setActive('other', false);
  expect(await save()).toEqual({
    ok: false,
    message: 'items_codeInactive',
    values: { code: 'A1', name: 'Other', mayEdit: 'true' },
  });
  expect(await column(MADE)).toEqual(['Other']);

  vi.spyOn(repos.items, 'assignNextCode').mockRejectedValueOnce(new Error('disk full'));
  await act(() => editor.current.assignCode());
  expect(snackbar.current()).toMatchObject({ tone: 'danger', detail: 'disk full' });
  await act(() => editor.current.assignCode());
  expect(await save()).toMatchObject({ ok: true });
});

test('a scanned code becomes the code of the item, and replaces no other. A price with a code in it is refused', async () => {
  const { edit } = await openCounter();
  const { editor, type, save } = await edit();
  for (const code of ['89010123', '89010123', '89010999']) act(() => editor.current.scan(code));
  expect(editor.current.values.sku).toBe('89010123');
  expect(snackbar.current()?.message).toMatch('89010123');
  type({ name: 'Jaggery', salePrice: '418901058000207' });
  expect(await save()).toEqual({ ok: false, message: 'err_amountTooLarge' });
});

test('unreadable text in the stock fields does not prevent the save once no stock is kept', async () => {
  const { edit } = await openCounter();
  const { type, save } = await edit();
  type({ name: 'Tea', minStock: '2,5' });
  expect(await save()).toMatchObject({ ok: false, message: 'err_numberInvalid' });
  type({ trackStock: false });
  expect(await save()).toMatchObject({ ok: true });
});

test('a hidden field with an error appears after a refused save, and stays while it is corrected', async () => {
  const { db, column, edit } = await openCounter();
  for (const key of ['mrp', 'sale_price_from_mrp']) await addSetting(db, `item_fields.${key}`, true);
  for (const key of ['item.wholesale_price', 'tax.hsn_enabled']) await addSetting(db, key, false);
  await db.execute("UPDATE items SET hsn_sac = '3401' WHERE id = ?", [shop.soap]);
  const { editor, type, save } = await edit({ id: shop.soap });
  type({ mrp: '200', mrpWholesaleDiscPct: '10', kind: 'service' });
  expect(editor.current.show).toMatchObject({ wholesale: false, hsn: false });
  expect(await save()).toMatchObject({ ok: false });
  expect(['wholesaleMinQty', 'hsnSac'].map((field) => editor.current.error(field as keyof ItemForm))).toEqual([
    'itemError_wholesale_min_qty_required',
    'itemError_sac_invalid',
  ]);
  type({ wholesaleMinQty: '1', hsnSac: '998313' });
  expect(editor.current.show).toMatchObject({ wholesale: true, hsn: true });
  expect(await save()).toMatchObject({ ok: true });
  expect(await column("SELECT kind, hsn_sac, wholesale_price FROM items WHERE id = 'soap'")).toEqual([
    'service 998313 180',
  ]);
});

test('the form asks for the cost of goods that no purchase brings', async () => {
  const counter = await openCounter();
  const { editor, type } = await counter.edit();
  const hintsAfter = (typed: Partial<ItemForm>) => {
    type(typed);
    return editor.current.costHints;
  };
  const typed = [{ salePrice: '200' }, { openingQty: '18' }, { purchasePrice: '150' }, { purchasePrice: '' }];
  const [purchaseHint, openingHint] = [{ purchasePrice: 'items_withoutCost' }, { openingPrice: 'items_withoutCost' }];
  expect(typed.map(hintsAfter)).toEqual([purchaseHint, openingHint, {}, openingHint]);
  expect(hintsAfter({ openingPrice: '0' })).toEqual({});
  const withGst = { purchasePrice: '70', purchaseInclusive: true };
  expect([hintsAfter(withGst), hintsAfter({ gstRate: '18' })]).toEqual([
    {},
    { openingPrice: 'items_openingWithoutGst' },
  ]);
  const onBill = await counter.edit({ id: null, comesWithBill: true });
  onBill.type({ salePrice: '200' });
  expect(onBill.editor.current.costHints).toEqual({});
});

test.each<[string, GstRegistration[], Partial<ItemForm>, boolean, boolean]>([
  ['a shop that charges GST', ['regular', 'regular'], {}, true, true],
  ['one of whose firms does', ['composition', 'regular'], {}, true, true],
  ['none of whose firms does', ['composition', 'unregistered'], {}, false, false],
  ['an item with a rate', ['regular', 'regular'], { gstRate: '5' }, true, false],
  ['exempt goods', ['regular', 'regular'], { taxGroupId: 'exempt' }, true, false],
])(
  '%s: whether the form asks for GST, and warns of a missing rate',
  async (_, schemes, typed, chargesGst, lacksRate) => {
    const { db, edit } = await openCounter();
    for (const [at, { id }] of (await db.getAll('SELECT id FROM firms ORDER BY id')).entries())
      await register(db, schemes[at] ?? 'regular', `${id}`);
    const { editor, type } = await edit();
    type(typed);
    await waitFor(() => expect(editor.current).toMatchObject({ chargesGst, lacksRate, lacksTaxField: false }));
    // Without the field for the tax, the form still says that the item has no GST.
    await addSetting(db, 'item.item_wise_tax', false);
    await waitFor(() => expect(editor.current).toMatchObject({ chargesGst: false, lacksTaxField: lacksRate }));
  },
);

test('without a godown the item is saved, and its opening stock with the next save', async () => {
  const { db, column, edit } = await openCounter();
  await db.execute("UPDATE branches SET deleted_at = '2025-01-02'");
  const { editor, onClose, type, save } = await edit();
  type({ name: 'Tea', openingQty: '3', openingAsOf: '2025-04-01' });
  expect(await save()).toMatchObject({ ok: false, message: 'noBranchForStock' });
  expect([editor.current.isDirty, onClose.mock.calls.length]).toEqual([true, 0]);
  await db.execute('UPDATE branches SET deleted_at = NULL');
  await save();
  expect([await column(MADE), await column(MOVES)]).toEqual([['Tea'], ['opening 3 2025-04-01']]);
});

test('a failed read shows no form until it is retried, and the main category stays first', async () => {
  const { repos, column, edit } = await openCounter();
  await repos.items.save({ ...owner, id: shop.soap, fields: { category_id: 'z' }, categoryIds: ['a', 'z'] });
  vi.spyOn(repos.items, 'categoryIds').mockRejectedValueOnce(new Error('busy'));
  const { editor, save } = await edit({ id: shop.soap });
  expect(editor.current).toMatchObject({ ready: false, notFound: false, read: { error: new Error('busy') } });
  expect(await save()).toMatchObject({ ok: false });
  act(() => editor.current.read.retry());
  await waitFor(() => expect(editor.current.values.categoryIds).toEqual(['z', 'a']));
  await save();
  expect(await column('SELECT COUNT(*) FROM item_categories WHERE deleted_at IS NULL')).toEqual(['2']);
});

test('changes by another device keep typed values, but a deleted item cannot be saved; typing runs no query', async () => {
  const { db, repos, edit } = await openCounter();
  const { editor, type, save } = await edit({ id: shop.soap });
  const queries = vi.spyOn(db, 'getAll');
  type({ name: '', sku: 'S', salePrice: '12' });
  await act(async () => {});
  expect(queries).not.toHaveBeenCalled();
  await repos.items.save({ ...owner, id: shop.soap, fields: { name: 'Bath soap', sale_price: '7' } });
  await waitFor(() => expect(editor.current.title).toBe('Bath soap'));
  await repos.items.delete(shop.soap);
  await waitFor(() => expect(editor.current.notFound).toBe(true));
  expect(editor.current.values.salePrice).toBe('12');
  expect(await save()).toEqual({ ok: false, message: 'items_notFound' });
  expect((await edit({ id: 'unknown' })).editor.current).toMatchObject({ notFound: true, ready: false });
});

test('a save merges with changes that another device made to categories and opening stock, and writes nothing without a change', async () => {
  const { db, repos, column, edit } = await openCounter();
  const place = { ...owner, branchId: shop.godownId, itemId: shop.soap };
  const state = (qty: string, day: string) =>
    repos.stock.recordOpeningStock({
      ...place,
      qty: toDecimal(qty),
      costPerUnit: toDecimal('60'),
      asOf: new Date(`${day}T00:00:00Z`),
    });
  await repos.items.save({ ...owner, id: shop.soap, fields: { category_id: 'a' }, categoryIds: ['a', 'b'] });
  await state('10', '2025-04-01');
  const { editor, type, save } = await edit({ id: shop.soap });
  await repos.items.save({ ...owner, id: shop.soap, fields: { category_id: 'c' }, categoryIds: ['b', 'c'] });
  await state('20', '2025-04-01');
  act(() => editor.current.toggleCategory('d', true));
  type({ openingAsOf: '2025-05-01' });
  expect(await save()).toMatchObject({ ok: true });

  const CATEGORIES = 'SELECT category_id FROM item_categories WHERE deleted_at IS NULL ORDER BY category_id';
  expect(await column(CATEGORIES)).toEqual(['b', 'c', 'd']);
  expect(await column("SELECT category_id, opening_qty, opening_as_of FROM items WHERE id = 'soap'")).toEqual([
    'c 20 2025-05-01',
  ]);
  expect((await column(MOVES)).at(-1)).toBe('opening 20 2025-05-01');

  const waiting = async () => (await db.getAll('SELECT COUNT(*) AS n FROM ps_crud'))[0]?.n;
  const before = await waiting();
  expect(await (await edit({ id: shop.soap })).save()).toMatchObject({ ok: true });
  expect(await waiting()).toBe(before);
});

test("a new form takes the company's unit and kind without counting as changed", async () => {
  const { db, edit } = await openCounter();
  await addSetting(db, 'item.default_unit', ' pcs');
  await addSetting(db, 'item.sell_kind', 'product');
  const { editor, type } = await edit({ id: null, kind: 'service' });
  const values = { kind: 'goods', trackStock: true, unitId: 'pcs' };
  await waitFor(() => expect(editor.current).toMatchObject({ values, isDirty: false, show: { kindToggle: false } }));
  type({ kind: 'service' });
  expect(editor.current.values.kind).toBe('goods');
  expect((await edit({ id: shop.repair })).editor.current.show.kindToggle).toBe(true);
});

test('a salesman writes nothing', async () => {
  const { column, edit } = await openCounter({ role: 'salesman' });
  const { editor, type, save } = await edit();
  type({ name: 'Tea' });
  expect(await save()).toEqual({ ok: false, message: 'err_noPermission' });
  expect(await act(() => editor.current.createCategory('Drinks'))).toBeNull();
  expect([await column(MADE), await column('SELECT name FROM categories')]).toEqual([[], []]);
});

test('changing a field and changing it back restores the whole form', async () => {
  const { edit } = await openCounter();
  const start = {
    name: 'Pen',
    purchasePrice: '60',
    purchaseInclusive: true,
    salePrice: '100',
    openingQty: '5',
    openingPrice: '55',
    trackStock: false,
  };
  const valuesByField: readonly (readonly [keyof ItemForm, readonly unknown[]])[] = [
    ['kind', ['goods', 'service']],
    ['tracking', ['none', 'batch', 'serial']],
    ['trackStock', [true, false]],
    ['salePriceInclusive', [true, false]],
    ['saleDiscountType', ['percent', 'amount']],
    ['unitId', ['pcs', 'box', null]],
    ['secondaryUnitId', [null, 'pcs']],
  ];
  for (const [field, values] of valuesByField) {
    for (const value of values) {
      for (const other of values) {
        const { editor, type } = await edit();
        type(start);
        type({ [field]: value });
        const { values: before } = editor.current;
        type({ [field]: other });
        type({ [field]: value });
        expect(editor.current.values, `${field}: ${value}, ${other}, ${value}`).toEqual(before);
      }
    }
  }
});

test('the main category and a manually typed price are restored when a change is undone', async () => {
  const { db, edit } = await openCounter();
  for (const key of ['mrp', 'sale_price_from_mrp']) await addSetting(db, `item_fields.${key}`, true);
  const { editor, type } = await edit();
  act(() => editor.current.toggleCategory('dairy', true));
  act(() => editor.current.toggleCategory('food', true));
  type({ mrp: '200', mrpSaleDiscPct: '10' });
  expect(editor.current.values).toMatchObject({ salePrice: '180', categoryIds: ['dairy', 'food'] });
  type({ salePrice: '150', wholesalePrice: '120' });
  const { values: before } = editor.current;

  for (const on of [false, true]) act(() => editor.current.toggleCategory('dairy', on));
  type({ mrp: '2001' });
  expect(editor.current.values.salePrice).toBe('1800.9');
  type({ mrp: '200' });
  type({ mrpSaleDiscPct: '1' });
  type({ mrpSaleDiscPct: '10' });
  type({ mrpWholesaleDiscPct: '5' });
  expect(editor.current.values.wholesalePrice).toBe('190');
  type({ mrpWholesaleDiscPct: '' });
  expect(editor.current.values).toEqual(before);

  // The MRP was 200 before, but never with a discount of 50%. So no former price may be restored: the form must
  // calculate a new one, which is 200 less 50% = 100.
  type({ mrp: '400', mrpSaleDiscPct: '50' });
  type({ mrp: '200' });
  expect(editor.current.values.salePrice).toBe('100');
});

test('changing the unit of goods in stock shows a warning, and offers to make it the second unit instead', async () => {
  const { finalizer, edit } = await openCounter();
  await finalizer.finalizeNew(documentInput('purchase', { lines: [line('soap', '46')] }));
  const { editor, type } = await edit({ id: shop.soap });
  expect(editor.current.recount).toBeNull();
  type({ unitId: 'box' });
  expect(editor.current.recount).toMatchObject({ text: 'items_unitRecounts', before: '46 PCS', after: '46 BOX' });
  act(() => editor.current.keepUnit());
  expect(editor.current).toMatchObject({ recount: null, values: { unitId: 'pcs', secondaryUnitId: 'box' } });
});

test('the warning about a new unit also appears if all stock was sold, and if there was no unit before', async () => {
  const { db, finalizer, edit } = await openCounter();
  await db.execute('UPDATE items SET unit_id = NULL WHERE id = ?', [shop.soap]);
  const added = await edit({ id: shop.soap });
  added.type({ openingQty: '6' });
  await added.save();
  await finalizer.finalizeNew(documentInput('sale', { lines: [line('soap', '6')] }));
  const { editor, type } = await edit({ id: shop.soap });
  expect(editor.current).toMatchObject({ recount: null, unitCode: '' });
  type({ unitId: 'box', openingQty: '5' });
  const recount = { text: 'items_unitRecountsSold', unit: 'BOX', counted: '' };
  expect(editor.current).toMatchObject({ recount, openingAndSince: '-1 BOX', unitCode: 'BOX' });
});

test('changing every field of a stored item and changing it back leaves the item unchanged', async () => {
  const { db, edit } = await openCounter();
  for (const key of ['mrp', 'sale_price_from_mrp', 'batch']) await addSetting(db, `item_fields.${key}`, true);
  const added = await edit();
  added.type({ name: 'Pen', sku: 'P1', unitId: 'box', secondaryUnitId: 'pcs', mrp: '200' });
  added.type({ conversionFactor: '12', factorInverted: false });
  added.type({ salePrice: '150', purchasePrice: '60', wholesalePrice: '120', wholesaleMinQty: '6', minStock: '2' });
  added.type({ openingQty: '5', openingPrice: '55', openingAsOf: '2025-04-01' });
  const saved = await added.save();
  const { editor, type } = await edit({ id: saved.ok ? saved.id : '' });
  const { values } = editor.current;
  expect(values.name).toBe('Pen');
  for (const [field, value] of Object.entries(values)) {
    if (typeof value === 'object') continue;
    const wrongValues: Record<string, string> = { kind: 'service', tracking: 'batch' };
    const wrongValue = typeof value === 'boolean' ? !value : (wrongValues[field] ?? `${value}1`);
    type({ [field]: wrongValue });
    type({ [field]: value });
    expect(editor.current.values, field).toEqual(values);
  }
  expect(editor.current.isDirty).toBe(false);
});
