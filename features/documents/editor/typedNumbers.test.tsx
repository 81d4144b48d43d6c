import { expect, test } from 'vitest';
import { line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { openCounter } from './testing';

const wholePieces = {
  'item.qty_decimals': 0,
  'sale.free_qty': true,
  'item_fields.mrp': true,
  'sale.txn_discount': true,
};

test('numbers that are typed key by key are saved as they were meant, or refused at their box', async () => {
  const counter = await openCounter({ settings: wholePieces });
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.soap);
  const { key } = editor.now().state.lines[0] ?? { key: '' };
  const boxes = {
    qty: (qty: string) => editor.work((e) => e.dispatch({ type: 'setQty', key, qty })),
    freeQty: (freeQty: string) => editor.patch(0, { freeQty }),
    unitPrice: (unitPrice: string) => editor.patch(0, { unitPrice }),
    mrp: (mrp: string) => editor.patch(0, { mrp }),
  };
  const refused = async (box: keyof typeof boxes, text: string) => {
    for (let length = 1; length <= text.length; length++) await boxes[box](text.slice(0, length));
    expect(editor.now().state.lines[0]?.[box]).toBe(text);
    const result = await editor.save();
    return result.ok ? null : result.message;
  };
  for (const [box, text, message] of [
    ['qty', '2.5', 'xferStock_err_decimals'],
    ['qty', '2,5', 'err_numberInvalid'],
    ['qty', '-5', 'sales_err_lineQtyMinus'],
    ['qty', '1,007', null],
    ['freeQty', '2.5', 'xferStock_err_decimals'],
    ['freeQty', '007', null],
    ['unitPrice', '12,50', 'err_numberInvalid'],
    ['unitPrice', '.5', null],
    ['mrp', '12,50', 'err_numberInvalid'],
    ['mrp', '1,250', null],
  ] as const) {
    expect([box, text, await refused(box, text)]).toEqual([box, text, message]);
  }
  expect(await counter.db.getAll('SELECT qty, free_qty, unit_price, mrp FROM invoice_lines')).toEqual([
    { qty: '1007', free_qty: '7', unit_price: '0.5', mrp: '1250' },
  ]);
});

test('a second entry of an item with an invalid quantity is refused, and not left out of the bill', async () => {
  const counter = await openCounter({ settings: wholePieces });
  const editor = await counter.open();
  await editor.add(shop.soap);
  const total = editor.now().summary?.knownTotal;
  const { key } = editor.now().quick;
  const soap = await counter.item(shop.soap);
  await editor.work((e) => e.pickItem(key, soap));
  await editor.work((e) => e.dispatch({ type: 'setQty', key, qty: '2,5' }));
  expect(editor.now().summary?.knownTotal).toBe(null);
  expect(editor.now().lineError(key, 'qty')).toBe(null);
  expect(await editor.work((e) => e.acceptsNumbers(key))).toBe(false);
  expect(editor.now().lineError(key, 'qty')).toBe('err_numberInvalid');

  // The new line is not merged into the other one, since its quantity would count as 0.
  await editor.work((e) => e.commitQuick());
  expect(editor.now().state.lines.map(({ qty }) => qty)).toEqual(['1', '2,5']);
  await editor.work((e) => e.removeRow(key));
  expect(editor.now().summary?.knownTotal).toBe(total);
});

test('a bill from the time when half pieces were allowed can still be corrected and copied', async () => {
  const counter = await openCounter({ settings: wholePieces });
  await counter.book('half', 'sale', { lines: [line('soap', '2.5')] });
  for (const target of [{ id: 'half' }, { copyOf: 'half' }]) {
    const editor = await counter.open(target);
    await editor.patch(0, { unitPrice: '90' });
    expect(await editor.save()).toMatchObject({ ok: true });
    await editor.work((e) => e.dispatch({ type: 'setQty', key: `${e.state.lines[0]?.key}`, qty: '2.55' }));
    expect(await editor.save()).toMatchObject({ message: 'xferStock_err_decimals' });
  }
});

test('an amount of loyalty points that is no number is refused, and does not count as 0', async () => {
  const counter = await openCounter({ settings: { 'loyalty.enabled': true } });
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.soap);
  await editor.work((e) => e.loyalty.toggle(true));
  await editor.work((e) => e.loyalty.setValue('12,50'));
  expect(await editor.save()).toMatchObject({ message: 'loyalty_err_points' });
});
