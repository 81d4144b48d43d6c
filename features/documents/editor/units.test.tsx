import { expect, test } from 'vitest';
import { addRow, shop } from '@/data/testing/company';
import { UnitConversion } from '@/domain/items/unitConversion';
import { toDecimal } from '@/domain/money/decimal';
import type { EditorTarget } from './editorTarget';
import { snapshotEditor } from './state/editorState';
import { type CounterOptions, openCounter } from './testing';
import type { UnitNote } from './view/unitNote';

const counted: UnitNote = { stockUnit: 'KGS', held: '1', known: null, asks: false };

const oneHolds = (kilos: string) => UnitConversion.inverse(toDecimal(kilos));

/** A shop that sells wheat at 32 a kilo. Nobody has entered yet how much a bag holds. */
async function openGrainShop(options: CounterOptions = {}) {
  const counter = await openCounter({
    ...options,
    settings: { 'item.units': true, 'item_fields.mrp': true, 'txn.orders': true, ...options.settings },
  });
  const { db } = counter;
  for (const code of ['KGS', 'BAG', 'CTN']) {
    await addRow(db, 'units', { id: code, code, name: code, decimals: code === 'KGS' ? 3 : 0 });
  }
  const goods = { kind: 'goods', track_stock: 1, track_batch: 0, track_serial: 0, is_active: 1, gst_rate: '0' };
  const prices = { sale_price: '32', price_inclusive: 1, mrp: '35' };
  await addRow(db, 'items', { ...goods, id: 'wheat', name: 'Wheat', unit_id: 'KGS', ...prices });

  /** Opens a document and enters wheat in this unit, as a user does. */
  async function enter(unitCode: string, target: Partial<EditorTarget> = {}) {
    const editor = await counter.open(target);
    const wheat = await counter.item('wheat');
    const { key } = editor.now().quick;
    await editor.pickParty(target.docType?.startsWith('purchase') ? shop.supplier : shop.customer);
    await editor.work(async (e) => {
      e.pickItem(key, wheat);
      await e.batchSerial.scan('');
      e.dispatch({ type: 'setLineUnit', key, unitCode });
    });
    const note = () => editor.now().unitNote(editor.now().quick);
    return { ...editor, key, note };
  }
  return { ...counter, enter };
}

test('two bags of 50 kilos are a hundred kilos, and a bag costs 50 times the kilo from then on', async () => {
  const counter = await openGrainShop({ settings: { 'item.party_wise_rate': true } });
  const bill = await counter.enter('BAG', { docType: 'purchase' });
  const { key } = bill;
  expect(bill.note()).toEqual({ ...counted, asks: true });
  await bill.work((e) => e.dispatch({ type: 'setQty', key, qty: '2' }));
  await bill.work((e) => e.dispatch({ type: 'setDiscount', key, entry: 'amount', value: '100' }));
  await bill.work((e) => e.dispatch({ type: 'setPrice', key, price: '1300' }));
  await bill.work((e) => {
    e.commitQuick();
    e.duplicateRow(key);
    return e.giveSecondUnit(key, oneHolds('50'));
  });
  const entered = { qty: '2', unitPrice: '1300', discount: '100', unitCode: 'BAG', unitFactor: '0.02' };
  expect(bill.now().state.lines).toMatchObject([entered, entered]);
  expect(await bill.save()).toMatchObject({ ok: true });
  expect(await counter.stockOf('wheat')).toBe('200');
  expect(await counter.db.getAll('SELECT unit_price FROM party_item_rates')).toEqual([{ unit_price: '26' }]);

  for (const [unitCode, unitPrice, mrp] of [
    ['KGS', '32.00', '35.00'],
    ['BAG', '1600.00', '1750.00'],
  ] as const) {
    const sale = await counter.enter(unitCode);
    expect(sale.note()).toBeNull();
    expect(sale.now().quick).toMatchObject({ unitCode, unitPrice, mrp });
    expect(await sale.save()).toMatchObject({ ok: true });
  }
  expect(await counter.stockOf('wheat')).toBe('149');
});

test('what a bag holds is stored even if “Add” is tapped at once, and the bag is merged into the line on the bill', async () => {
  const { enter, item } = await openGrainShop();
  const { work, now } = await enter('BAG');
  await work((e) => e.commitQuick());
  const { key } = now().quick;
  const wheat = await item('wheat');
  await work((e) => e.pickItem(key, wheat));
  await work((e) => e.dispatch({ type: 'setLineUnit', key, unitCode: 'BAG' }));
  await work((e) => {
    const answer = e.giveSecondUnit(key, oneHolds('50'));
    e.commitQuick();
    return answer;
  });
  expect(now().state.lines).toMatchObject([{ qty: '2', unitCode: 'BAG', unitFactor: '0.02', unitPrice: '1600.00' }]);
});

test('a list price becomes that of a bag once the user enters what it holds, and that of a kilo if this is undone', async () => {
  const { enter, item } = await openGrainShop();
  const sale = await enter('BAG');
  const priced = () => [sale.now().quick.unitPrice, sale.now().quick.mrp, sale.note()?.asks];
  expect(priced()).toEqual(['32.00', '35.00', true]);
  const answer = await sale.work((e) => e.giveSecondUnit(sale.key, oneHolds('50')));
  expect(priced()).toEqual(['1600.00', '1750.00', undefined]);
  await sale.work(() => answer.undo?.());
  expect(priced()).toEqual(['32.00', '35.00', true]);
  expect(await item('wheat')).toMatchObject({ unitId: 'KGS', secondaryUnitId: null, conversionFactor: null });
});

test.each([
  ['1500', '32', '1500'],
  ['30', '32', '1500.00'],
  ['1500', '0', '1500'],
])(
  '%s typed for goods at %s a kilo, before the bag of 50 is picked, makes the bag %s',
  async (price, listed, ofBag) => {
    const { db, enter } = await openGrainShop();
    await db.execute("UPDATE items SET sale_price = ?, secondary_unit_id = 'BAG', conversion_factor = '0.02'", [
      listed,
    ]);
    const { key, work, now } = await enter('KGS');
    await work((e) => e.dispatch({ type: 'setPrice', key, price }));
    await work((e) => e.dispatch({ type: 'setLineUnit', key, unitCode: 'BAG' }));
    expect(now().quick.unitPrice).toBe(ofBag);
  },
);

test.each([
  ['sale', '30', '1500.00'],
  ['sale', '1450', '1450'],
  ['purchase', '25', '1250.00'],
  ['purchase', '1300', '1300'],
] as const)(
  'on a %s, %s typed for wheat counts as the price of a kilo or a bag, whichever is likely: a bag of 50 then costs %s',
  async (docType, price, ofBag) => {
    const { db, enter } = await openGrainShop();
    await db.execute("UPDATE items SET purchase_price = '26'");
    const { key, work, now } = await enter('BAG', { docType });
    await work((e) => e.dispatch({ type: 'setPrice', key, price }));
    await work((e) => e.dispatch({ type: 'setDiscount', key, entry: 'pct', value: '10' }));
    const entered = now().quick;
    const wrong = await work((e) => e.giveSecondUnit(key, oneHolds('5')));
    await work(() => wrong.undo?.());
    expect(now().quick).toMatchObject({ unitPrice: price, discount: entered.discount, unitFactor: '1' });
    await work((e) => e.giveSecondUnit(key, oneHolds('50')));
    expect(now().quick).toMatchObject({ unitPrice: ofBag, discount: `${(Number(ofBag) / 10).toFixed(2)}` });
  },
);

test.each<[string, string, { sql?: string; role?: string; target?: Partial<EditorTarget> }, UnitNote | null]>([
  ['an order asks, too', 'BAG', { target: { docType: 'purchase_order' } }, { ...counted, asks: true }],
  [
    'a carton of goods that are counted without a unit',
    'CTN',
    { sql: 'unit_id = NULL' },
    { ...counted, stockUnit: '' },
  ],
  ['a kilo of them', 'KGS', { sql: 'unit_id = NULL' }, null],
  ['who may not change items', 'BAG', { role: 'biller' }, counted],
  ['goods whose stock is not counted', 'BAG', { sql: 'track_stock = 0' }, null],
  ['the unit of the stock', 'KGS', {}, null],
  ['a set that is one piece', 'BAG', { sql: "secondary_unit_id = 'BAG', conversion_factor = '1'" }, null],
])('%s', async (_, unitCode, { sql, role, target }, note) => {
  const { db, enter } = await openGrainShop({ role });
  if (sql) await db.execute(`UPDATE items SET ${sql} WHERE id = 'wheat'`);
  expect((await enter(unitCode, target)).note()).toEqual(note);
});

test.each([
  ['its factor', { conversion_factor: '0.02' }, 'KGS', '100'],
  ['its units', { unit_id: 'BAG', secondary_unit_id: 'KGS' }, 'BAG', '2'],
])(
  'a bill from before an item was corrected in %s shows a note, and one tap corrects it',
  async (_, put, unit, stock) => {
    const { data, enter, open, stockOf } = await openGrainShop();
    await data.repos.masters.update('items', 'wheat', { secondary_unit_id: 'BAG', conversion_factor: '50' });
    const bought = await enter('BAG', { docType: 'purchase' });
    await bought.work((e) => e.dispatch({ type: 'setQty', key: bought.key, qty: '2' }));
    await bought.work((e) => e.dispatch({ type: 'setPrice', key: bought.key, price: '1300' }));
    const purchase = await bought.save();
    if (!purchase.ok) throw new Error('not saved');
    expect(await stockOf('wheat')).toBe('0.04');
    await data.repos.masters.update('items', 'wheat', put);

    const opened = await open({ id: purchase.id, docType: 'purchase' });
    const lineNow = () => opened.now().state.lines[0] ?? opened.now().quick;
    const { key, ...before } = lineNow();
    const note = opened.now().unitNote(lineNow());
    expect(note).toMatchObject({ stockUnit: unit, held: '0.02', asks: false });
    expect(opened.now().isDirty).toBe(false);
    await opened.work((e) => e.giveSecondUnit(key, note?.known ?? toDecimal('0')));
    expect(opened.now().unitNote(lineNow())).toBeNull();
    expect(lineNow()).toMatchObject({ qty: '2', unitCode: 'BAG', unitPrice: before.unitPrice });
    expect(await opened.save()).toMatchObject({ ok: true });
    expect(await stockOf('wheat')).toBe(stock);
  },
);

test('documents that were saved before anybody entered what a bag holds', async () => {
  const counter = await openGrainShop({ settings: { 'item.party_wise_rate': true } });
  const { enter, open, stockOf } = counter;
  const ordered = await enter('BAG', { docType: 'sale_order' });
  await ordered.work((e) => e.dispatch({ type: 'setQty', key: ordered.key, qty: '3' }));
  await ordered.work((e) => e.dispatch({ type: 'setPrice', key: ordered.key, price: '1500' }));
  const order = await ordered.save();
  const bought = await enter('BAG', { docType: 'purchase' });
  await bought.work((e) => e.dispatch({ type: 'setQty', key: bought.key, qty: '4' }));
  await bought.work((e) => e.dispatch({ type: 'setPrice', key: bought.key, price: '1300' }));
  const purchase = await bought.save();
  if (!order.ok || !purchase.ok) throw new Error('not saved');
  expect(await stockOf('wheat')).toBe('4');
  expect(await counter.db.getAll('SELECT id FROM party_item_rates')).toEqual([]);
  const draft = await enter('BAG');
  const kept = snapshotEditor(draft.now().state);
  await draft.work((e) => e.giveSecondUnit(draft.key, oneHolds('50')));

  // A stored bill still counts a bag as one kilo. A note tells that a bag holds 50 kilos, and one tap corrects the
  // bill.
  const opened = await open({ id: purchase.id, docType: 'purchase' });
  const [line] = opened.now().state.lines;
  if (!line) throw new Error('no line');
  expect(opened.now().isDirty).toBe(false);
  expect(opened.now().unitNote(line)).toMatchObject({ held: '1', known: oneHolds('50') });
  await opened.work((e) => e.giveSecondUnit(line.key, oneHolds('50')));
  expect(await opened.save()).toMatchObject({ ok: true });
  expect(await stockOf('wheat')).toBe('200');

  // Of the three ordered bags, one is billed first, and then the other two.
  for (const qty of ['1', '2']) {
    const bill = await open({ from: { sources: [order.id] } });
    const [due] = bill.now().state.lines;
    const agreed = { unitCode: 'BAG', unitFactor: '0.02', unitPrice: '1500.00' };
    expect(due).toMatchObject({ ...agreed, qty: qty === '1' ? '3' : '2' });
    await bill.work((e) => e.dispatch({ type: 'setQty', key: `${due?.key}`, qty }));
    if (!(await bill.save()).ok) await bill.work((e) => e.answerPartial(true));
  }
  expect(await stockOf('wheat')).toBe('50');

  // If the size of a bag was entered meanwhile on another device or bill, that size is kept: 50 kilos instead of 40.
  const restored = await open({ draft: kept });
  const { key } = restored.now().quick;
  expect(restored.now().unitNote(restored.now().quick)).toMatchObject({ asks: true });
  await restored.work((e) => e.giveSecondUnit(key, oneHolds('40')));
  expect(restored.now().quick).toMatchObject({ unitFactor: '0.02' });
});
