/*
 * Plays random trades in a test shop and checks that fully returning a bill undoes it. Each seed
 * drives one run: stock and points are put in place, the balances recorded and a random bill
 * booked. Five rounds of returns, edits and deletions follow, a last return takes what is left,
 * and the balances are compared with the recorded ones. The choices of a run come from one Dice,
 * so an added or moved draw changes the later choices of that seed.
 */
import { expect, test } from 'vitest';
import type { DocumentInput, LineInput } from '@/data/finalizer/documents/documentInput';
import type { CompanyDatabase } from '@/data/store/database';
import { line } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { Dice } from '@/data/testing/dice';
import { toDecimal } from '@/domain/money/decimal';
import { seeded } from '@/domain/testing/seeded';
import { enterOpeningNames } from '../../../items/testing';
import { openCounter } from '../testing';

type Counter = Awaited<ReturnType<typeof openCounter>>;

const settings = {
  'item.units': true,
  'sale.free_qty': true,
  'sale.additional_charges': true,
  'sale.txn_discount': true,
  'item.item_wise_discount': true,
  'item_fields.serial': true,
  'item_fields.batch': true,
  'loyalty.enabled': true,
  'loyalty.earn_amount_per_point': 10_000,
  'loyalty.redeem_value_per_point': 25,
  'loyalty.max_redeem_pct': 100,
};

/**
 * The balances of money (receivable, payable and cash together), the other accounts, stock, serial numbers and points.
 */
async function standing(db: CompanyDatabase) {
  // Serial numbers are summed one by one first, so one at 1 and another at -1 count as 2, not as
  // 0. Without serial or points rows SUM gives null, which becomes 0 below. The names matter:
  // trade matches their beginnings to pick a tolerance.
  const rows =
    await db.getAll(`SELECT CASE WHEN account_code IN ('AR', 'AP', 'CASH') THEN 'money' ELSE account_code END AS name,
      SUM(debit_minor - credit_minor) AS value FROM journal_lines GROUP BY 1
    UNION ALL SELECT 'stock ' || item_id, ROUND(SUM(CAST(qty_delta AS REAL)), 4) FROM stock_movements GROUP BY item_id
    UNION ALL SELECT 'serials', SUM(ABS(n)) FROM (SELECT SUM(qty_delta) AS n FROM serial_movements GROUP BY serial_id)
    UNION ALL SELECT 'points', SUM(points_c) FROM loyalty_ledger`);
  return Object.fromEntries(rows.map(({ name, value }) => [`${name}`, Number(value)]));
}

function anyLine(dice: Dice, at: number): LineInput {
  const qty = 1 + dice.below(9);
  const off = dice.oneOf([{}, { discountPct: toDecimal('7.5') }, { discount: toDecimal('3.33') }]);
  const free = dice.chance(30) ? { freeQty: toDecimal('2') } : {};
  const batchNo = dice.oneOf(['B1', 'B2']);
  return dice.oneOf<() => LineInput>([
    () => line('soap', `${qty}`, { unitPrice: dice.oneOf(['15', '99.99']), ...off, ...free }),
    () => line('cup', `${qty}`, { unitCode: 'PCS', unitFactor: toDecimal('12'), unitPrice: '15', ...off }),
    () => line('cup', `${1 + dice.below(2)}`, { unitCode: 'BOX', unitPrice: '120', ...free }),
    () => line('syrup', `${qty}`, { batch: { batchNo }, unitPrice: dice.oneOf(['80', '70']), ...off }),
    () => line('phone', '2', { serialNos: [`P${at}`, `Q${at}`], unitPrice: dice.oneOf(['7000', '9000']) }),
  ])();
}

function anyBill(dice: Dice, sold: boolean): Partial<DocumentInput> {
  const lines = Array.from({ length: 1 + dice.below(4) }, (_, at) => anyLine(dice, at));
  const freight = {
    ...line('plain', '1', { unitPrice: '50' }),
    kind: 'charge',
    itemId: null,
    description: 'Freight',
  } as const;
  // A false operand spreads to nothing, so that field is absent. Points are redeemed in sales
  // only, and 100 to 799 of them stay within the 10,000 that trade gives the customer first.
  return {
    lines: dice.chance(40) ? [...lines, freight] : lines,
    docDiscount: toDecimal(dice.oneOf(['0', '10'])),
    roundOff: dice.chance(50),
    ...(sold && dice.chance(40) && { loyaltyPointsC: BigInt(100 + dice.below(700)) }),
    ...(dice.chance(40) && { receivedRows: [{ mode: 'cash', amountMinor: dice.amount(900n) }] }),
  };
}

/** Edits the bill in a random way. A change that its returns forbid is refused, and must change nothing. */
async function correct(counter: Counter, dice: Dice, docType: 'sale' | 'purchase') {
  const editor = await counter.open({ id: 'bill', docType });
  const { key, serialNos = [] } = dice.oneOf(editor.now().state.lines.filter(({ kind }) => kind === 'item')) ?? {};
  const change = dice.oneOf(['note', 'qty', 'percent', 'more']);
  if (change === 'more') await editor.add('oil', { qty: '2' });
  else
    await editor.work((e) => {
      // Lines with serial numbers keep their quantity, and a bill with `agreed.why` set keeps its
      // discount. Both cases edit the note instead, so the step's text names the change drawn, not
      // always the one made.
      if (change === 'qty' && serialNos.length === 0)
        e.dispatch({ type: 'setQty', key: `${key}`, qty: `${1 + dice.below(9)}` });
      else if (change === 'percent' && !e.agreed.why) e.setDocDiscount('pct', '7.5');
      else e.dispatch({ type: 'set', field: 'notes', value: `${dice.below(1000)}` });
    });
  const saved = await editor.save();
  editor.close();
  return `bill ${change}: ${saved?.ok || saved?.message}`;
}

/** Returns goods of the bill, or edits or deletes an earlier return. */
async function returnGoods(counter: Counter, dice: Dice, docType: 'credit_note' | 'debit_note') {
  const { db } = counter;
  const notes = await db.getAll("SELECT id FROM invoices WHERE ref_invoice_id = 'bill' AND deleted_at IS NULL");
  if (notes.length > 0 && dice.chance(10)) {
    await counter.data.finalizer.deleteInvoice(`${dice.oneOf(notes).id}`);
    return 'undone';
  }
  const corrects = notes.length > 0 && dice.chance(40);
  const editor = await counter.open({
    docType,
    ...(corrects ? { id: `${dice.oneOf(notes).id}` } : { returnOf: 'bill' }),
  });
  const goods = () => editor.now().state.lines.filter(({ kind }) => kind === 'item');
  // Collected before any row is removed, because the scanned and picked ways start from an emptied
  // return. A line with serial numbers gives those, any other its item id.
  const codes = goods().flatMap(({ itemId, serialNos }) => (serialNos.length > 0 ? serialNos : [`${itemId}`]));
  const way = dice.oneOf(['typed', 'typed', 'scanned', 'picked']);
  if (way === 'typed') {
    for (const { key, qty, serialNos } of goods()) {
      // For a quantity of 2 the draw is 0, 1 or 2. Zero removes the row; a row with serial numbers
      // is otherwise kept whole.
      const part = `${dice.below(Math.ceil(Number(qty)) + 1)}`;
      if (part === '0') await editor.work((e) => e.removeRow(key));
      else if (serialNos.length === 0) await editor.work((e) => e.dispatch({ type: 'setQty', key, qty: part }));
    }
  } else {
    for (const { key } of goods()) await editor.work((e) => e.removeRow(key));
    for (const code of codes.slice(0, 1 + dice.below(3))) {
      // The serial numbers from anyLine have two characters, such as P0, and the item ids are
      // longer. Longer numbers there would be taken for items here.
      const isItem = code.length > 2;
      if (way === 'picked' && isItem) await editor.add(code);
      else await editor.work((e) => e.batchSerial.scan(code));
      if (editor.now().batchSerial.batchDialog) await editor.work((e) => e.batchSerial.batchDialog?.cancel());
    }
  }
  const saved = await editor.save();
  editor.close();
  return `${corrects ? 'corrected' : 'new'} ${way}: ${saved?.ok || saved?.message}`;
}

/** Tracks the soap by serial number, and enters up to two numbers for its stock. */
async function follow({ db }: Counter, dice: Dice, before: Record<string, number>) {
  // The recorded count keeps the names new: at 0, two numbers become S0 0 and S0 1, the count
  // rises to 2, and the next name is S2 0.
  const numbers = Array.from({ length: dice.below(3) }, (_, at) => `S${before.serials} ${at}`);
  await enterOpeningNames(db, 'soap', 'serial', (form) => ({ openingSerials: [...form.openingSerials, ...numbers] }));
  // No return takes these numbers away, so the caller's `before` is raised to match. Otherwise the
  // final comparison would report them as left over.
  before.serials = (before.serials ?? 0) + numbers.length;
  return `followed, ${numbers.length} numbers`;
}

async function trade(seed: number) {
  const dice = new Dice(seeded(seed));
  const sold = dice.chance(70);
  const counter = await openCounter({ settings });
  const { db } = counter;
  await counter.book('shelf', 'purchase', { lines: [line('soap', '100')] });
  await addRow(db, 'loyalty_ledger', {
    id: 'gift',
    party_id: shop.customer,
    kind: 'adjust',
    points_c: 10_000,
    entry_date: '2020-01-01',
  });
  // Taken after the shelf stock and the gift but before the bill, so that neither of them shows up
  // as a difference.
  const before = await standing(db);
  await counter.book('bill', sold ? 'sale' : 'purchase', anyBill(dice, sold));
  const docType = sold ? 'credit_note' : 'debit_note';
  const steps: string[] = [];
  for (let step = 0; step < 5; step += 1) {
    if (dice.chance(20)) steps.push(await follow(counter, dice, before));
    steps.push(
      dice.chance(30)
        ? await correct(counter, dice, sold ? 'sale' : 'purchase')
        : await returnGoods(counter, dice, docType),
    );
  }
  const rest = await counter.open({ docType, returnOf: 'bill' });
  if (rest.now().state.lines.length > 0)
    steps.push(`rest: ${(await rest.save())?.ok || rest.now().state.lines.length}`);
  const after = await standing(db);
  // A balance that first appears after the bill counts as 0 before it.
  const changedFields = Object.keys(after).filter((name) => {
    const differs = Math.abs((after[name] ?? 0) - (before[name] ?? 0));
    // Money, stock, serial numbers and points must be exactly as before. Other accounts, e.g. for tax, may differ by up
    // to 12 paise: each return rounds its own amounts, and the round-off of the last return corrects only the total.
    return differs > (/^(money|stock|serials|points)/.test(name) ? 0.0001 : 12);
  });
  return {
    steps,
    left: Object.fromEntries(changedFields.map((name) => [name, (after[name] ?? 0) - (before[name] ?? 0)])),
  };
}

/**
 * Seeds 1 to 12 by default. SEEDS is the count and FROM the first seed, so SEEDS=1 with FROM=37
 * repeats run 37 alone.
 */
const seeds = Array.from({ length: Number(process.env.SEEDS ?? 12) }, (_, at) => at + Number(process.env.FROM ?? 1));

test('after a bill was returned in random parts, with corrections in between, all balances are as before', async () => {
  for (const seed of seeds) {
    const { steps, left: changedFields } = await trade(seed);
    // A soft check lets the remaining seeds run after a failure.
    expect.soft(changedFields, `seed ${seed}: ${steps.join(' | ')}`).toEqual({});
  }
}, 600_000);
