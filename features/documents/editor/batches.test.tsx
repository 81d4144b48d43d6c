/*
 * Checks how the editor ties sold and returned goods to batches and serial numbers. Stock is
 * booked directly through the counter, then a test types into the batch fields of a line or uses
 * the batch dialog, and most tests save and compare the stock of each batch with what is expected.
 * The helpers buy the batches first and open the sale afterwards, and they close the dialog so
 * that the line starts without a batch. The last test repeats this with random typing and keeps
 * its own count of the stock.
 */
import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { LineBatch } from '@/data/stock/batches';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import { readQuery } from '@/data/store/readQuery';
import { line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { Dice } from '@/data/testing/dice';
import { seeded } from '@/domain/testing/seeded';
import { openCounter } from './testing';

const fields = ['batch', 'mrp', 'expiry_date', 'size'].map((name) => [`item_fields.${name}`, true]);
const settings = {
  ...Object.fromEntries(fields),
  'item_fields.serial': true,
  'item.low_stock_dialog': false,
  'item_fields.sale_price_from_mrp': true,
};

type Counter = Awaited<ReturnType<typeof openCounter>>;
type Editor = Awaited<ReturnType<Counter['open']>>;

/** The stock of each batch, e.g. "B1 90 2040-05-01: 8". Empty batches are left out. */
async function held({ db }: Counter) {
  // Reads the batches of the syrup only. A batch that was sold without being bought has negative
  // stock and stays in the list, e.g. "B1 90 2040-06-01: -1".
  const query = BatchSerialRepository.batchesQuery(shop.companyId, shop.syrup);
  const batches = await readQuery(db, query, BatchSerialRepository.mapBatches);
  return batches.flatMap(({ batchNo, mrp, expDate, stock }) =>
    stock === '0' ? [] : `${[batchNo, mrp, expDate].filter(Boolean).join(' ')}: ${stock}`,
  );
}

const buy = (counter: Counter, id: string, batch: LineBatch, qty = '10') =>
  counter.book(id, 'purchase', { lines: [line('syrup', qty, { batch })] });

/** Types into the batch fields of a line, one after the other. */
async function type(editor: Editor, cells: Partial<Record<'batchNo' | 'mrp' | 'exp', string>>, at = 0) {
  for (const [column, text] of Object.entries(cells)) {
    await editor.work((e) => e.batchSerial.setCell(`${e.state.lines[at]?.key}`, column as 'batchNo', text));
  }
  await editor.work((e) => e.batchSerial.scan(''));
}

/** Adds syrup, and closes the batch dialog that opens. */
async function addSyrup(editor: Editor) {
  await editor.add(shop.syrup);
  await editor.work((e) => e.batchSerial.batchDialog.cancel());
}

/**
 * The purchases are named "bought 0", "bought 1" and so on. To open a second sale on the same
 * counter, call this without batches, as the names would repeat.
 */
async function openSale(counter: Counter, ...bought: LineBatch[]) {
  for (const [at, batch] of bought.entries()) await buy(counter, `bought ${at}`, batch);
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  await addSyrup(editor);
  return editor;
}

/**
 * Expires in the middle of the month, while the fields take only month and year. Typing 05/2040
 * must still find this batch and not create one for the first of May.
 */
const b1 = { batchNo: 'B1', mrp: '90', expDate: '2040-05-15' };
const b2 = { batchNo: 'B2', mrp: '112', expDate: '2041-01-01' };

// Each case gives the batches bought, ten of each, the cells typed in turn, and the stock after
// one bottle is sold. An expiry that no batch has makes a new batch dated the first of that month,
// with stock -1. If B1 is typed again after B2, the line returns to the MRP of 95 that was chosen
// earlier, not to the first B1. An emptied number leaves all batches as they were.
test.each<[string, LineBatch[], Parameters<typeof type>[1][], string[]]>([
  ['its number and expiry', [b1], [{ batchNo: 'b1', exp: '05/2040' }], ['B1 90 2040-05-15: 9']],
  ['the month of its expiry, then its number', [b1], [{ exp: '05/2040', batchNo: 'b1' }], ['B1 90 2040-05-15: 9']],
  [
    'another number over it',
    [b1, b2],
    [{ batchNo: 'B1' }, { batchNo: 'B2' }],
    ['B1 90 2040-05-15: 10', 'B2 112 2041-01-01: 9'],
  ],
  [
    'the expiry of another one with its number over it',
    [b1, { ...b2, batchNo: 'B1' }],
    [{ batchNo: 'B1', exp: '05/2040' }, { exp: '01/2041' }],
    ['B1 90 2040-05-15: 10', 'B1 112 2041-01-01: 9'],
  ],
  [
    'its number after another one',
    [b1, { ...b1, mrp: '95' }, b2],
    [{ batchNo: 'B1', mrp: '95' }, { batchNo: 'B2' }, { batchNo: 'B1' }],
    ['B1 90 2040-05-15: 10', 'B1 95 2040-05-15: 9', 'B2 112 2041-01-01: 10'],
  ],
  [
    'an expiry that none has',
    [b1],
    [{ batchNo: 'B1', exp: '06/2040' }],
    ['B1 90 2040-05-15: 10', 'B1 90 2040-06-01: -1'],
  ],
  ['a number that is emptied again', [b1], [{ batchNo: 'X' }, { batchNo: '' }], ['B1 90 2040-05-15: 10']],
])('a batch is sold by typing %s', async (_, bought, typed, stockLeft) => {
  const counter = await openCounter({ settings });
  const editor = await openSale(counter, ...bought);
  // All rounds go to the same line, so each one starts from what the round before left in its
  // fields.
  for (const cells of typed) await type(editor, cells);
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await held(counter)).toEqual(stockLeft);
});

// Three were bought, and the saved bill took two of them. While that bill is open, the dialog
// counts its two as available and shows 3. One more makes three and fits, but two more make four
// and are short.
test('the dialog warns if all lines of a bill together take more of a batch than there is', async () => {
  const counter = await openCounter({ settings });
  const batch = { batchNo: 'B1' };
  await buy(counter, 'bought', batch, '3');
  await counter.book('bill', 'sale', { lines: [line('syrup', '2', { batch })] });
  const editor = await counter.open({ id: 'bill' });
  // Picking the item on the empty quick row opens the dialog for a second line, next to the saved
  // one.
  await editor.work(async (e) => e.pickItem(e.quick.key, await counter.item(shop.syrup)));
  const dialog = () => editor.now().batchSerial.batchDialog;
  await waitFor(() => expect(dialog().rows).toMatchObject([{ batchNo: 'B1', stock: '3' }]));
  const isShort: boolean[] = [];
  for (const qty of ['1', '2']) {
    await editor.work(() => dialog().setQty(`${dialog().rows[0]?.key}`, qty));
    isShort.push(...dialog().rows.map(dialog().isShort));
  }
  expect(isShort).toEqual([false, true]);
});

// The first B7 has no expiry and is sold out when the second one arrives. The two returned bottles
// must bring it back to 2 and leave the later batch at 10.
test('returned goods go to the batch that they were sold from, not to a later one with the same number', async () => {
  const counter = await openCounter({ settings });
  const sold = line('syrup', '2', { batch: { batchNo: 'B7' } });
  await counter.book('in', 'purchase', { lines: [sold] });
  await counter.book('out', 'sale', { lines: [sold] });
  await buy(counter, 'later', { batchNo: 'B7', expDate: '2041-01-01' });
  const returned = await counter.open({ docType: 'credit_note', returnOf: 'out' });
  expect(await returned.save()).toMatchObject({ ok: true });
  expect(await held(counter)).toEqual(['B7: 2', 'B7 2041-01-01: 10']);
});

// The price is the MRP without 12% tax: 56 / 1.12 = 50 and 224 / 1.12 = 200. B2 fits two batches,
// so the line gets no MRP and goes back to the item's own price of 80. It cannot be saved until
// the MRP decides between them.
test('a typed batch sets the price by its MRP, and if several have the same number, the user must choose one', async () => {
  const counter = await openCounter({ settings });
  const editor = await openSale(counter, { ...b1, mrp: '56' }, b2, { ...b2, mrp: '224' });
  const shown = () => editor.now().state.lines.map(({ batch, unitPrice }) => [batch?.mrp, unitPrice]);
  await type(editor, { batchNo: 'B1' });
  expect(shown()).toEqual([['56', '50.00']]);
  await type(editor, { batchNo: 'B2' });
  expect(shown()).toEqual([[null, '80.00']]);
  expect(await editor.save()).toMatchObject({ ok: false, message: 'bs_err_whichBatch' });
  await type(editor, { mrp: '224' });
  expect(shown()).toEqual([['224', '200.00']]);
});

test('a typed batch that is not in stock is marked on its line, however often it was sold', async () => {
  const counter = await openCounter({ settings });
  // The note refers to one batch object and is compared by identity, so it no longer counts once
  // the line has another batch. The check for a batch is needed because a line with neither batch
  // nor note would compare undefined with undefined and seem marked.
  const isNoted = (editor: Editor, at = 0) => {
    const { batch, before } = editor.now().state.lines[at] ?? {};
    return Boolean(batch) && batch === before?.batchNotInStock;
  };
  const isMarked = async (editor: Editor, cells: Parameters<typeof type>[1]) => {
    await type(editor, cells);
    return isNoted(editor);
  };
  const first = await openSale(counter, b1, b2, { ...b2, mrp: '120' });
  const marks = [];
  // The marks follow each change: B1 at 90 is in stock, 95 is not, and 90 is again. In the last
  // round the MRP is emptied before the number, so that B2 is left open between its two MRPs.
  for (const cells of [{ batchNo: 'B1' }, { mrp: '95' }, { mrp: '90' }, { mrp: '', batchNo: 'B2' }])
    marks.push(await isMarked(first, cells));
  // Two batches have the number B2. The user must choose one of them, and both are in stock.
  expect(marks).toEqual([false, true, false, false]);
  await type(first, { batchNo: 'B1', mrp: '95' });
  const saved = await first.save();
  if (!saved.ok) throw new Error(saved.message);
  first.close();
  // The mark must survive saving, both in the bill itself and in a copy of it.
  for (const target of [{ id: saved.id }, { copyOf: saved.id }]) expect(isNoted(await counter.open(target))).toBe(true);
  // This bill takes all ten of B1, which leaves none. It is still not marked, because its own
  // goods were in stock.
  await counter.book('last of B1', 'sale', { lines: [line('syrup', '10', { batch: b1 })] });
  expect(isNoted(await counter.open({ id: 'last of B1' }))).toBe(false);
  const second = await openSale(counter);
  // B1 at 95 is now known from the first sale, but only with negative stock, so it is marked
  // again.
  expect(await isMarked(second, { batchNo: 'B1', mrp: '95' })).toBe(true);
  await second.work(async (e) => e.pickItem(e.quick.key, await counter.item(shop.syrup)));
  const dialog = () => second.now().batchSerial.batchDialog;
  await waitFor(() => expect(dialog().ready).toBe(true));
  await second.work(() => dialog().addBatch());
  // The new row is the last one. Its key is read once and used for both fields.
  const { key } = dialog().rows.at(-1) ?? { key: '' };
  await second.work(() => dialog().setField(key, 'batchNo', 'B9'));
  await second.work(() => dialog().setQty(key, '1'));
  // The save is not awaited here, so the next line waits until the batch is on the second line.
  await second.work(() => void dialog().save());
  await waitFor(() => expect(isNoted(second, 1)).toBe(true));
  // A purchase brings the batch in and an estimate moves no stock, so neither is marked for a
  // batch that is missing.
  for (const docType of ['purchase', 'estimate'] as const) {
    const editor = await counter.open({ docType });
    await addSyrup(editor);
    expect(await isMarked(editor, { batchNo: 'B9' })).toBe(false);
  }
});

test('a line that was saved before its item was tracked gets a batch at its own price, but no serial number', async () => {
  const counter = await openCounter({ settings });
  // In SQLite a comparison gives 0 or 1. With `on` = 1 only the syrup tracks batches and only the
  // phone tracks serial numbers, and with 0 no item tracks either.
  const track = (on: 0 | 1) =>
    counter.db.execute(`UPDATE items SET track_batch = ${on} * (id = ?), track_serial = ${on} * (id = ?)`, [
      shop.syrup,
      shop.phone,
    ]);
  // Has to be booked while the syrup is still tracked, so that the stock has a batch to sell from.
  await buy(counter, 'bought', { ...b1, mrp: '56' });
  await track(0);
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  for (const id of [shop.syrup, shop.phone]) await editor.add(id, { unitPrice: '77' });
  const saved = await editor.save();
  if (!saved.ok) throw new Error(saved.message);
  editor.close();

  await track(1);
  const again = await counter.open({ id: saved.id });
  // Opening the old bill must not change it. It only notes that one line could have a batch, and
  // says nothing about the phone's serial number.
  expect(again.now()).toMatchObject({ isDirty: false, batchSerial: { batchNote: { count: 1 }, serialNote: null } });
  await type(again, { batchNo: 'B1' });
  // The batch fills in its MRP of 56, which would normally set the price to 50. The price saved on
  // the bill wins, so it stays at 77.
  expect(again.now().state.lines).toMatchObject([{ unitPrice: '77.00', mrp: '56.00' }, { tracking: null }]);
  expect(await again.save()).toMatchObject({ ok: true, batchNote: null });
  expect(await held(counter)).toEqual(['B1 56 2040-05-15: 9']);
});

// The first batch fills in an MRP of 90, and the second has none. Once the expiry points to the
// second, the MRP must stay empty and the price must be the item's own 80, not one worked out from
// 90.
test('details that were filled in from one batch are not billed with another', async () => {
  const counter = await openCounter({ settings });
  const editor = await openSale(counter, b1, { batchNo: 'B1', expDate: '2041-01-01' });
  await type(editor, { batchNo: 'B1', mrp: '90' });
  await type(editor, { mrp: '', exp: '01/2041' });
  const batch = { mrp: null, expDate: '2041-01-01' };
  expect(editor.now().state.lines).toMatchObject([{ mrp: '', unitPrice: '80.00', batch }]);
});

test('if a number was billed at two MRPs, the typed MRP tells which batch is returned', async () => {
  const counter = await openCounter({ settings });
  // Nothing was bought, so each of the two batches is at -1 after the sale.
  const sold = (unitPrice: string) => line('syrup', '1', { unitPrice, batch: { batchNo: 'B1', mrp: unitPrice } });
  await counter.book('bill', 'sale', { lines: [sold('100'), sold('120')] });
  const editor = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
  // The proposed lines already know their batches. They are removed so that the batch has to be
  // found from what is typed.
  for (const { key } of editor.now().state.lines) await editor.work((e) => e.removeRow(key));
  await addSyrup(editor);
  await type(editor, { batchNo: 'B1', mrp: '120' });
  // The price comes from the line sold at 120: with 12% tax it is 134.40, rounded to 134. The
  // return brings that batch back to zero, so only the one at 100 is listed afterwards.
  expect(editor.now().summary?.grandTotal.value).toBe('134.00');
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await held(counter)).toEqual(['B1 100: -1']);
});

// Two phones are on each bill, but only A is named. One is therefore unnamed, and one number that
// the bill does not have, such as B, can be accepted. B and C together are one too many.
test('goods that were billed before they were tracked can be returned with their batch and serial number', async () => {
  const counter = await openCounter({ settings });
  const unnamed = { lines: [line('syrup', '2'), line('phone', '2', { serialNos: ['A'] })] };
  await counter.book('in', 'purchase', unnamed);
  await counter.book('out', 'sale', unnamed);
  await buy(counter, 'named', b1);
  // The second round builds on the first. The customer returns two bottles into B1, which makes 10
  // + 2 = 12, and then two go back to the supplier, which leaves 10.
  for (const [docType, returnOf, stockLeft] of [
    ['credit_note', 'out', '12'],
    ['debit_note', 'in', '10'],
  ] as const) {
    const editor = await counter.open({ docType, returnOf });
    await editor.patch(1, { serialNos: ['B'], qty: '1' });
    const before = editor.now().summary?.grandTotal.value;
    await type(editor, { batchNo: 'B1' });
    // Naming the batch must not change the price, since the goods are returned at what was billed.
    expect(editor.now().summary?.grandTotal.value).toBe(before);
    await editor.patch(1, { serialNos: ['B', 'C'], qty: '2' });
    expect(await editor.save()).toMatchObject({ ok: false, message: 'ret_err_notBilled' });
    await editor.patch(1, { serialNos: ['B'], qty: '1' });
    expect(await editor.save()).toMatchObject({ ok: true });
    expect(await held(counter)).toEqual([`B1 90 2040-05-15: ${stockLeft}`]);
  }
});

test('a return suggests only serial numbers that can still be returned', async () => {
  const counter = await openCounter({ settings });
  const phones = (...serialNos: string[]) => line('phone', `${serialNos.length}`, { serialNos });
  const syrup = (qty: string) => line('syrup', qty, { batch: { batchNo: 'B1' } });
  // Lists the quantity and serial numbers of each proposed line, followed by the message about
  // goods left out, if there is one.
  const proposed = async (docType: 'debit_note' | 'credit_note', returnOf: string) => {
    const editor = await counter.open({ docType, returnOf });
    const lines = editor.now().state.lines.map(({ qty, serialNos }) => [qty, ...serialNos].join(' '));
    return [...lines, editor.now().returning?.leftOut].filter(Boolean);
  };
  await counter.book('in', 'purchase', { lines: [phones('A', 'B', 'C'), syrup('6'), syrup('4')] });
  await counter.book('out', 'sale', { lines: [phones('A', 'B'), syrup('3')] });
  // A and B are sold, so only C can go back. Of ten bottles three are sold, and the seven that
  // remain fill the first line with 6 and the second with 1.
  expect(await proposed('debit_note', 'in')).toEqual(['1 C', '6', '1', 'ret_leftOutBought']);
  expect(await proposed('credit_note', 'out')).toEqual(['2 A B', '3']);
  // The customer returned one phone without naming its bill, and later it was sold again.
  await counter.book('back', 'credit_note', { lines: [phones('A')] });
  expect(await proposed('credit_note', 'out')).toEqual(['1 B', '3', 'ret_leftOut']);
  await counter.book('again', 'sale', { lines: [phones('a')] });
  // A is with a customer again, but under the newer bill. The old bill must still offer only B.
  expect(await proposed('credit_note', 'out')).toEqual(['1 B', '3', 'ret_leftOut']);
});

test.each([1, 2, 3])(
  'batches have the right stock, whatever was typed before the bills were saved: %i',
  async (seed) => {
    const dice = new Dice(seeded(seed));
    const counter = await openCounter({ settings });
    // Two batches share the number B1, two share the MRP of 90, and B3 has only its number. No
    // single field is therefore enough to tell all of them apart.
    const shelf = [
      { batchNo: 'B1', mrp: '90', exp: '05/2040' },
      { batchNo: 'B1', mrp: '95', exp: '05/2040' },
      { batchNo: 'B2', mrp: '90', exp: '06/2041' },
      { batchNo: 'B3', mrp: '', exp: '' },
    ].map((cells) => ({ cells, held: 10 }));
    for (const [at, { cells }] of shelf.entries()) {
      await buy(counter, `${at}`, {
        ...cells,
        expDate: cells.exp && `${cells.exp.slice(3)}-${cells.exp.slice(0, 2)}-01`,
      });
    }
    const sold: { id: string; strip: (typeof shelf)[number] }[] = [];
    const steps: string[] = [];
    for (let step = 0; step < 10; step += 1) {
      const [strip, other] = [dice.oneOf(shelf), dice.oneOf(shelf)];
      // With no earlier sale to reopen, `pop` gives undefined and the step makes a new bill.
      const bill = dice.chance(30) ? sold.pop() : undefined;
      const editor = bill ? await counter.open({ id: bill.id }) : await openSale(counter);
      // What is typed always ends with all three cells of `strip`, whatever detours come first:
      // another batch, or one cell overwritten with text that fits no batch. The saved line must
      // therefore belong to `strip`.
      const typed = [...(dice.chance(50) ? [other.cells] : []), strip.cells];
      if (dice.chance(50))
        typed.push({ ...strip.cells, [dice.oneOf(['batchNo', 'mrp', 'exp'])]: '01/2035' }, strip.cells);
      for (const cells of typed) await type(editor, cells);
      steps.push(typed.map((cells) => Object.values(cells).join(' ')).join(', '));
      const saved = await editor.save();
      if (!saved.ok) throw new Error(`${steps.join('\n')}: ${saved.message}`);
      editor.close();
      // A reopened bill gives its bottle back to the batch it was sold from before taking one from
      // the new batch. If both are the same, the count does not change.
      if (bill) bill.strip.held += 1;
      strip.held -= 1;
      sold.push({ id: saved.id, strip });
    }
    // Builds the same texts as `held`, in the order of the shelf, which the comparison also
    // checks.
    const counted = shelf.map(({ cells: { batchNo, mrp, exp }, held: stockLeft }) => {
      const expDate = exp && `${exp.slice(3)}-${exp.slice(0, 2)}-01`;
      return `${[batchNo, mrp, expDate].filter(Boolean).join(' ')}: ${stockLeft}`;
    });
    expect(await held(counter), steps.join('\n')).toEqual(counted);
  },
);
