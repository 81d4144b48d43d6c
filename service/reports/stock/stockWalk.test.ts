/*
 * Plays random shop days against the app and checks that every place that shows stock agrees with
 * a simple count kept by the test. `openShelf` sets up the goods and returns the `actions`, a
 * random picker and `faults`. Each action first changes the books through the app and then enters
 * the same change in `Count` and in the serial number maps. `faults` compares both sides. All
 * choices come from one seeded generator, so a seed replays the same run.
 */
import { expect, test } from 'vitest';
import type { LineInput } from '@/data/finalizer/documents/documentInput';
import { itemsByIdQuery, itemsQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import { branchStockQuery, mapBranchStock } from '@/data/stock/godownStock';
import { StockRepository } from '@/data/stock/stockRepository';
import { StockTransferRepository } from '@/data/stock/stockTransferRepository';
import { Hlc } from '@/data/store/clock';
import { insertStamp } from '@/data/store/rowStamp';
import { insertRows } from '@/data/store/sql';
import { documentInput } from '@/data/testing/books';
import { addSetting, shop } from '@/data/testing/company';
import { read } from '@/data/testing/read';
import { UnitConversion } from '@/domain/items/unitConversion';
import { quotient, toDecimal } from '@/domain/money/decimal';
import { seeded } from '@/domain/testing/seeded';
import { enterOpeningNames } from '@/features/items/testing';
import { openReportShop } from '../testing/reportShop';

const { orgId, companyId } = shop;
const godowns = [shop.godownId, shop.otherGodownId] as const;
type Godown = (typeof godowns)[number];

/**
 * The number of decimals that each unit allows.
 */
const units = { QTL: 3, LTR: 3, KGS: 3, DOZ: 2, BAG: 0, BOX: 0, BTL: 0, PCS: 0 } as const;
type Unit = keyof typeof units;

/**
 * Describes one item of the test shop. `factor` says how many secondary units make one base unit.
 */
interface Goods {
  readonly id: string;
  readonly base: Unit;
  readonly second: Unit;
  readonly factor: string;
  /**
   * How many parts a base unit and a secondary unit have. The test counts stock in these small parts, so that all
   * quantities are whole numbers.
   */
  readonly parts: readonly [base: number, second: number];
  /** The quantities that are bought and sold, as they are typed. */
  readonly typed: readonly (readonly [qty: string, unit: Unit])[];
  readonly batches?: readonly string[];
  /** Whether each piece has a serial number. */
  readonly numbered?: boolean;
  /** Set if the item has no batches or serial numbers at first, and the test switches them on later. */
  readonly later?: 'batch' | 'serial';
}

/**
 * The factors are chosen to provoke rounding. A bottle of milk is a third of a litre and a cup is
 * a seventh of a box, which no decimal can hold exactly. In parts they are whole: a litre is 3000
 * and a bottle 1000, so three bottles are exactly one litre. The parts must also fit the smallest
 * typed quantity: 0.01 dozen eggs is 3 of 300 parts. The first entry must stay without batches and
 * serial numbers, because `lines` falls back to it.
 */
const shelf: readonly Goods[] = [
  {
    ...{ id: 'rice', base: 'QTL', second: 'BAG', factor: '2', parts: [1000, 500] },
    typed: [...['3', '0.24', '0.006'].map((qty) => [qty, 'QTL'] as const), ['1', 'BAG'], ['3', 'BAG']],
  },
  {
    ...{ id: 'flour', base: 'BAG', second: 'KGS', factor: '50', parts: [50_000, 1000] },
    typed: [...['0.125', '7.5', '49.999'].map((qty) => [qty, 'KGS'] as const), ['2', 'BAG'], ['0.5', 'BAG']],
  },
  {
    ...{ id: 'milk', base: 'LTR', second: 'BTL', factor: '3', parts: [3000, 1000] },
    typed: [...['4', '0.75', '0.001'].map((qty) => [qty, 'LTR'] as const), ['1', 'BTL'], ['7', 'BTL']],
  },
  {
    ...{ id: 'eggs', base: 'DOZ', second: 'PCS', factor: '12', parts: [300, 25] },
    typed: [...['5', '0.25', '0.01'].map((qty) => [qty, 'DOZ'] as const), ['1', 'PCS'], ['7', 'PCS']],
  },
  {
    ...{ id: 'cups', base: 'BOX', second: 'PCS', factor: '7', parts: [7, 1] },
    typed: [['2', 'BOX'], ...['1', '2', '5', '13'].map((qty) => [qty, 'PCS'] as const)],
  },
  {
    ...{ id: 'pills', base: 'BOX', second: 'PCS', factor: '12', parts: [12, 1], batches: ['B1', 'B2', 'B3'] },
    typed: [['1', 'BOX'], ...['1', '5', '7', '30'].map((qty) => [qty, 'PCS'] as const)],
  },
  {
    ...{ id: 'phones', base: 'PCS', second: 'PCS', factor: '1', parts: [1, 1], numbered: true },
    typed: ['1', '2', '3'].map((qty) => [qty, 'PCS'] as const),
  },
  {
    ...{ id: 'watches', base: 'PCS', second: 'PCS', factor: '1', parts: [1, 1], later: 'serial' },
    typed: ['1', '2', '5'].map((qty) => [qty, 'PCS'] as const),
  },
  {
    ...{ id: 'lamps', base: 'BOX', second: 'PCS', factor: '12', parts: [12, 1], later: 'serial' },
    typed: [['1', 'BOX'], ...['1', '5', '7'].map((qty) => [qty, 'PCS'] as const)],
  },
  {
    ...{ id: 'creams', base: 'BOX', second: 'PCS', factor: '12', parts: [12, 1], later: 'batch' },
    ...{ batches: ['B1', 'B2', 'B3'], typed: [['1', 'BOX'], ...['1', '5', '7'].map((qty) => [qty, 'PCS'] as const)] },
  },
];

/**
 * Rounding removes the floating-point error of the product; the result is meant to be whole. If
 * both units are the same, the first entry of `parts` is used.
 */
const partsIn = ({ base, parts }: Goods, [qty, unit]: readonly [string, Unit]) =>
  Math.round(Number(qty) * parts[unit === base ? 0 : 1]);

/** The expected stock, added up without any code of the app. It is counted in whole parts, see `Goods.parts`. */
class Count {
  /**
   * Keys are the item id alone for the total, or the id followed by a godown or a batch.
   */
  private readonly held = new Map<string, number>();

  /**
   * Books one change under the total, the godown and, if given, the batch, so the three stay in
   * step.
   */
  move(goods: Goods, godown: Godown, parts: number, batch = '') {
    for (const key of [goods.id, `${goods.id} ${godown}`, ...(batch ? [`${goods.id} ${batch}`] : [])])
      this.held.set(key, (this.held.get(key) ?? 0) + parts);
  }

  /** Assigns a batch to goods that are already in stock. */
  name(goods: Goods, batch: string, parts: number) {
    // Leaves the total and the godown alone, since no goods arrive.
    this.held.set(`${goods.id} ${batch}`, this.parts(goods, batch) + parts);
  }

  parts(goods: Goods, where = ''): number {
    // Without `where` the trailing space is trimmed, which gives the key of the total.
    return this.held.get(`${goods.id} ${where}`.trim()) ?? 0;
  }

  /** The expected stock as the app shows it: in base units, with up to four decimals. */
  of(goods: Goods, where = '') {
    // Divides just once, at the end, so no rounding error can build up. 1000 parts of milk are
    // 1000 / 3000, shown as 0.3333.
    const parts = this.parts(goods, where);
    return quotient(toDecimal(`${parts}`), toDecimal(`${goods.parts[0]}`), 4).toFixed();
  }
}

/**
 * Prepares the shop for one seed. The state below is shared by all actions, so they must run one
 * after the other.
 */
async function openShelf(seed: number) {
  const books = await openReportShop();
  const { db, finalizer, run } = books;
  for (const key of ['godown.enabled', 'item_fields.batch', 'item_fields.serial']) await addSetting(db, key, true);
  const hlc = new Hlc(shop.deviceId);
  const stock = new StockRepository(db, hlc, { deviceId: shop.deviceId });
  // A function and not a constant, so that each inserted row gets a stamp of its own.
  const row = () => insertStamp({ orgId, companyId }, { hlc, now: new Date().toISOString() });
  const unitRows = Object.entries(units).map(([code, decimals]) => ({ id: `u-${code}`, code, name: code, decimals }));
  await insertRows(
    db,
    'units',
    unitRows.map((unit) => ({ ...unit, ...row() })),
  );
  // Items marked `later` start without batch or serial tracking, even if they have `batches`.
  // Goods with equal units get no secondary unit.
  const items = shelf.map(({ id, base, second, factor, batches, numbered, later }) => ({
    ...{
      id,
      name: id,
      kind: 'goods',
      unit_id: `u-${base}`,
      secondary_unit_id: second === base ? null : `u-${second}`,
      conversion_factor: second === base ? null : factor,
    },
    ...{
      track_stock: 1,
      track_batch: batches && !later ? 1 : 0,
      track_serial: numbered ? 1 : 0,
      is_active: 1,
      sale_price: '10',
      gst_rate: '0',
    },
  }));
  await insertRows(
    db,
    'items',
    items.map((item) => ({ ...item, ...row() })),
  );

  // The sequence of calls to `below` is part of the test: an added, removed or reordered call
  // gives every seed a different run, including seeds that are kept because they once failed.
  const [below, count] = [seeded(seed), new Count()];
  const oneOf = <T>(list: readonly T[]) => list[below(list.length)] as T;
  const factorOf = (goods: Goods, unit: Unit) => toDecimal(unit === goods.second ? goods.factor : '1');
  // The bills that still stand. `undo` takes a bill out of the expected stock, and `batches` holds
  // the batch of each item on it.
  const bills: {
    id: string;
    type: 'sale' | 'purchase' | 'credit_note' | 'debit_note';
    batches: ReadonlyMap<string, string>;
    undo: () => void;
  }[] = [];

  // The expiry date of a batch is entered only when goods are received. The first pieces of the batch may have been
  // sold before that.
  const batchOf = (batchNo: string, comesIn: boolean) => ({ batchNo, ...(comesIn && { expDate: '2030-01-01' }) });

  /** The expected stock of each serial number, by item. */
  const numbers = new Map(shelf.map(({ id }) => [id, new Map<string, number>()]));
  const numbersOf = ({ id }: Goods) => numbers.get(id) ?? new Map<string, number>();
  // Adds `sign` to the expected stock of each number, which is 1 for a piece in stock and 0 for
  // one that is gone.
  const moveNumbers = (goods: Goods, serialNos: readonly string[], sign: number) => {
    const held = numbersOf(goods);
    for (const serialNo of serialNos) held.set(serialNo, (held.get(serialNo) ?? 0) + sign);
  };
  let numbered = 0;
  // The counter runs through the whole test, so a number is not handed out twice.
  const newNumbers = (count: number) => Array.from({ length: count }, () => `P${++numbered}`);
  /** The serial numbers (`entered`) and the pieces (`opening`) in each item's opening stock. */
  const entered = new Map<string, string[]>();
  const opening = new Map<string, number>();
  /** Items whose batches or serial numbers were switched on during the test (see `Goods.later`). */
  const followed = new Set<string>();
  // Goods without `later` count as followed from the start.
  const isFollowed = ({ id, later }: Goods) => !later || followed.has(id);
  /**
   * Picks serial numbers for a line. Goods that come in get new numbers, or numbers that are out of stock. Goods that
   * go out get numbers in stock; some are typed on this bill for the first time.
   */
  function numbersFor(goods: Goods, pieces: number, comesIn: boolean): string[] {
    if (!goods.numbered && !(goods.later === 'serial' && isFollowed(goods))) return [];
    // Incoming goods may reuse a number whose stock is 0, as when a sold piece is returned.
    // Outgoing goods need one whose stock is 1.
    const candidates = [...numbersOf(goods)].flatMap(([serialNo, held]) =>
      held === (comesIn ? 0 : 1) ? [serialNo] : [],
    );
    // Outgoing goods get a new number only if their tracking began later, because then pieces
    // without a number may be on the shelf.
    const newOnes = newNumbers(comesIn ? 3 : goods.later ? below(2) : 0);
    // A draw of 0 takes all candidates, since `slice(-0)` starts at the beginning; 1 or 2 take the
    // last one or two. The list is cut to the number of pieces and may be shorter than that, or
    // empty.
    return [...candidates.slice(-below(3)), ...newOnes].slice(0, pieces);
  }

  /**
   * Creates random lines. On an amended bill, each item keeps its batch (`keptBatches`): the app could treat another
   * batch as a correction of the old one.
   */
  function lines(type: (typeof bills)[number]['type'], godown: Godown, keptBatches?: ReadonlyMap<string, string>) {
    const sign = type === 'purchase' || type === 'credit_note' ? 1 : -1;
    // Changes are collected here and booked by `post`, so the expected stock stays untouched until
    // the app has saved the bill.
    const moves: [Goods, number, string][] = [];
    const numbered: [Goods, readonly string[]][] = [];
    const made = Array.from({ length: 1 + below(3) }, (_, at): LineInput => {
      const wanted = oneOf(shelf);
      const typed = oneOf(wanted.typed);
      // Only the first line gets serial numbers. A second line would pick from the same stock, not
      // yet updated, and could choose the same number again.
      const serialNos = at === 0 ? numbersFor(wanted, partsIn(wanted, typed), sign > 0) : [];
      // Goods that need a number for each piece cannot be sold when none is left, so the line
      // switches to the first item and a quantity typed for that item.
      const goods = wanted.numbered && serialNos.length === 0 ? (shelf[0] as Goods) : wanted;
      const other = goods === wanted ? typed : oneOf(goods.typed);
      // For numbered goods the quantity follows from the serial numbers found, not from the typed
      // one.
      const [qty, unit] = goods.numbered ? ([`${serialNos.length}`, goods.base] as const) : other;
      numbered.push([goods, serialNos]);
      // The `||` matters: an item that had no batch on the former bill is stored with an empty
      // text, and then a batch is drawn.
      const batchNo = goods.batches && isFollowed(goods) ? keptBatches?.get(goods.id) || oneOf(goods.batches) : '';
      const batch = batchNo ? batchOf(batchNo, type === 'purchase') : null;
      moves.push([goods, sign * partsIn(goods, [qty, unit]), batchNo]);
      const line = { itemId: goods.id, qty: toDecimal(qty), unitPrice: toDecimal('10'), gstRate: toDecimal('0') };
      return { ...line, unitCode: unit, unitFactor: factorOf(goods, unit), batch, serialNos };
    });
    // Called with 1 it books the bill, with −1 it takes the same changes back. For a sale of 5
    // pieces, `sign` is −1, so undoing adds 5.
    const post = (way: 1 | -1) => {
      for (const [goods, serialNos] of numbered) moveNumbers(goods, serialNos, way * sign);
      for (const [goods, parts, batch] of moves) count.move(goods, godown, way * parts, batch);
    };
    return { made, post, batches: new Map(moves.map(([{ id }, , batchNo]) => [id, batchNo])) };
  }

  // Saves a new bill or amends `former`. The godown is drawn anew each time, so an amendment can
  // also move the goods to another godown.
  async function bill(type: (typeof bills)[number]['type'], former?: (typeof bills)[number]) {
    const godown = oneOf(godowns);
    const { made, post, batches } = lines(type, godown, former?.batches);
    const input = documentInput(type, { branchId: godown, lines: made });
    const saved = former ? finalizer.amendInvoice(former.id, input) : finalizer.finalizeNew(input);
    const { invoiceId } = await saved;
    post(1);
    // An amended bill is listed again under the id that the app returned, and can be drawn again
    // later.
    bills.push({ id: invoiceId, type, batches, undo: () => post(-1) });
  }

  // Takes a random bill off the list, so it cannot be amended or ended twice. Gives undefined if
  // there is none.
  const drawn = () => bills.splice(below(bills.length), 1)[0];
  // Each key is one kind of step that the test can draw by name. Steps that find nothing to do
  // simply return.
  const actions = {
    buy: () => bill('purchase'),
    sell: () => bill('sale'),
    returnGoods: () => bill('credit_note'),
    sendBack: () => bill('debit_note'),
    async amend() {
      const former = drawn();
      if (!former) return;
      // Must come before the new lines are made: `numbersFor` then sees the pieces of the old bill
      // as free again and may put them on the amended one.
      former.undo();
      await bill(former.type, former);
    },
    async end() {
      const former = drawn();
      if (!former) return;
      // Cancelling and deleting must have the same effect on stock, so both are undone in the same
      // way.
      former.undo();
      if (former.type === 'sale') await finalizer.cancelInvoice(former.id, 'a mistake');
      else await finalizer.deleteInvoice(former.id);
    },
    async transfer() {
      const goods = oneOf(shelf);
      const [qty, unit] = oneOf(goods.typed);
      const [from, to] = below(2) ? godowns : godowns.toReversed();
      // The unit is passed only for a secondary unit; null stands for the base unit.
      const moved = unit === goods.second ? { code: unit, factor: factorOf(goods, unit) } : null;
      const input = {
        ...{ orgId, companyId, date: '2025-06-15', fromGodownId: `${from}`, toGodownId: `${to}` },
        lines: [{ itemId: goods.id, qty: toDecimal(qty), unit: moved }],
      };
      // The step does not look whether the godown holds enough, so it confirms a shortage in
      // advance. Stock may go below zero.
      const id = await finalizer.saveStockTransfer(input, { confirmShort: true });
      // One transfer in five is deleted at once. It must leave no trace in stock, so it is not
      // booked in the count.
      if (!below(5)) return finalizer.deleteStockTransfer(id);
      count.move(goods, from as Godown, -partsIn(goods, [qty, unit]));
      count.move(goods, to as Godown, partsIn(goods, [qty, unit]));
    },
    async countAgain() {
      // Goods that need a serial number for each piece are left out, since the adjustment below
      // passes none.
      const goods = oneOf(shelf.filter(({ numbered }) => !numbered));
      const [qty, unit] = oneOf(goods.typed);
      const [godown, sign] = [oneOf(godowns), below(2) ? 1 : -1];
      const inBase = UnitConversion.toBase(toDecimal(qty), factorOf(goods, unit));
      const batchNo = goods.batches && isFollowed(goods) ? oneOf(goods.batches) : '';
      // `delta` carries the sign, while the quantity in `batches` stays positive even when stock
      // is reduced.
      await stock.adjustStock({
        ...{ orgId, companyId, branchId: godown, itemId: goods.id, delta: inBase.times(sign) },
        ...{ costPerUnit: toDecimal('1'), at: new Date('2025-06-15T10:00:00Z') },
        ...(batchNo && { batches: [{ batch: batchOf(batchNo, sign > 0), qty: inBase }] }),
      });
      count.move(goods, godown, sign * partsIn(goods, [qty, unit]), batchNo);
    },
    /**
     * Enters batches or serial numbers for stock that has none yet: for a part of this stock, for all of it, or for one
     * piece more. Sometimes deletes a serial number instead.
     */
    async nameShelf() {
      const goods = oneOf(shelf.filter(({ later }) => later));
      // From now on bills for this item carry batches or serial numbers, even if this step ends up
      // entering none.
      followed.add(goods.id);
      const inStock = count.parts(goods);
      const inBatches = () => (goods.batches ?? []).map((batchNo) => count.parts(goods, batchNo));
      // Batches or numbers below zero count as 0, so a shortage in one does not hide pieces named
      // in another.
      const named = () =>
        [...numbersOf(goods).values(), ...inBatches()].reduce((all, held) => all + Math.max(held, 0), 0);
      // Can be negative when more pieces have a name than are in stock.
      const unnamed = inStock - named();
      const openingNumbers = entered.get(goods.id) ?? [];
      // Deleting a serial number from the opening stock removes a piece only if every piece in stock has a number.
      // Otherwise the piece stays, without a number.
      if (!goods.batches && openingNumbers.length > 0 && below(3) === 0) {
        // `splice` changes the array inside `entered` itself, so the number is gone from there
        // without another `set`.
        const [out = ''] = openingNumbers.splice(below(openingNumbers.length), 1);
        await enterOpeningNames(db, goods.id, 'serial', (form) => ({
          openingSerials: form.openingSerials.filter((no) => no !== out),
        }));
        moveNumbers(goods, [out], -1);
        // `unnamed` was worked out before the deletion. With an unnamed piece on the shelf nothing
        // leaves stock; otherwise one piece does, unless the opening stock is already used up.
        const removed = unnamed > 0 ? 0 : Math.min(1, opening.get(goods.id) ?? 0);
        opening.set(goods.id, (opening.get(goods.id) ?? 0) - removed);
        count.move(goods, shop.godownId, -removed);
        return;
      }
      // One time in four names one piece more than there are unnamed ones; otherwise any number
      // from none to all of them.
      const pieces = below(4) === 0 ? Math.max(unnamed, 0) + 1 : below(Math.max(unnamed, 0) + 1);
      const batchNo = goods.batches ? oneOf(goods.batches) : '';
      const serialNos = goods.batches ? [] : newNumbers(pieces);
      // The form takes base units with four decimals: 5 of 12 lamps are entered as 0.4167 boxes,
      // which the app must still count as 5 pieces.
      const qty = quotient(toDecimal(`${pieces}`), toDecimal(goods.factor), 4).toFixed();
      await enterOpeningNames(db, goods.id, goods.batches ? 'batch' : 'serial', (form) => ({
        openingSerials: [...serialNos, ...form.openingSerials],
        openingBatches:
          batchNo && pieces > 0
            ? [...form.openingBatches, { batch: { batchNo, expDate: '2030-01-01' }, qty }]
            : form.openingBatches,
      }));
      moveNumbers(goods, serialNos, 1);
      if (batchNo) count.name(goods, batchNo, pieces);
      // Works only after the new names are booked above, as `named()` must include them. With 5 in
      // stock and 3 named, naming 3 more makes 6, so 1 piece is new. If nothing was unnamed, all
      // entered pieces are new stock.
      const found = unnamed > 0 ? Math.max(named() - inStock, 0) : pieces;
      // Booked without a batch, because `count.name` has already added the pieces to it. They go
      // to `shop.godownId`, the godown in which opening stock is kept.
      count.move(goods, shop.godownId, found);
      opening.set(goods.id, (opening.get(goods.id) ?? 0) + found);
      entered.set(goods.id, [...openingNumbers, ...serialNos]);
    },
  };

  const ids = shelf.map(({ id }) => id);
  // Must include 2025-06-15, the date of the transfers and adjustments.
  const days = { from: '2025-04-01', to: '2026-03-31' };
  type StockById = Readonly<Record<string, unknown>>;
  // Stock is compared as text, so a wrong number of decimals is noticed as well.
  const stockById = (rows: readonly { readonly id: string; readonly stock: { toFixed(): string } }[]): StockById =>
    Object.fromEntries(rows.map(({ id, stock: qty }) => [id, qty.toFixed()]));

  /**
   * Returns the stock of all items as each part of the app shows it, e.g. the item list, the bill form and the reports.
   * Null stands for all godowns together.
   */
  async function placesOf(branchId: Godown | null): Promise<StockById[]> {
    const of: Record<string, string> = branchId ? { branch_id: branchId } : {};
    const summary = await run('stock_summary', { date: days.to, ...of });
    const closing: Record<string, unknown> = {};
    const page: Record<string, unknown> = {};
    for (const id of ids) {
      // The closing figure of this report is a running sum of movements, worked out separately
      // from the summary above.
      closing[id] = (await run('item_detail', { ...days, item_id: id, ...of })).figures.closing_qty;
      const perGodown = await read(db, branchStockQuery(companyId, id), mapBranchStock);
      page[id] = perGodown.find((each) => each.branchId === branchId)?.qty.toFixed();
    }
    // The last two places exist only for a single godown, so they are left out when all godowns
    // are asked for together.
    return [
      stockById(await read(db, itemsQuery({ companyId, branchId }), ItemRepository.mapItems)),
      stockById(await read(db, itemsByIdQuery({ companyId, branchId }, ids), ItemRepository.mapItems)),
      // The report may leave out items without stock movements.
      Object.fromEntries([
        ...ids.map((id) => [id, '0']),
        ...summary.rows.map((row: StockById) => [row.item_name, row.stock_qty]),
      ]),
      closing,
      ...(branchId ? [page, stockById(await transferable(branchId))] : []),
    ];
  }
  const transferable = (godown: Godown) =>
    read(db, StockTransferRepository.itemOptionsQuery(companyId, godown), StockTransferRepository.mapItemOptions);

  // Collects all differences as text, so that a failed run shows every wrong place at once and not
  // just the first.
  async function faults() {
    const wrong: string[] = [];
    const compare = (goods: Goods, where: string, figures: readonly unknown[]) => {
      const counted = count.of(goods, where);
      // An item that is missing from a list gives undefined, which also counts as a difference.
      if (figures.some((figure) => figure !== counted))
        wrong.push(`${goods.id} ${where}: ${counted}, told ${figures.join(' ')}`);
    };
    for (const godown of [null, ...godowns]) {
      const places = await placesOf(godown);
      for (const goods of shelf) {
        const figures = places.map((place) => place[goods.id]);
        compare(goods, godown ?? '', figures);
      }
    }
    for (const goods of shelf.filter(({ batches }) => batches)) {
      const query = BatchSerialRepository.batchesQuery(companyId, goods.id);
      const batches = await read(db, query, BatchSerialRepository.mapBatches);
      const { rows } = await run('item_batch', { item_id: goods.id });
      const reported = Object.fromEntries(rows.map((row: StockById) => [row.batch_no, row.qty]));
      // Compares the batches that the app lists, so a batch without stock may be absent.
      for (const { batchNo, stock: qty } of batches) compare(goods, batchNo, [qty, reported[batchNo]]);
      // The same batch number is entered with and without an expiry date. If the app kept these as
      // two batches, the list would be longer than the names in use.
      if (batches.length > (goods.batches?.length ?? 0)) wrong.push(`${goods.id} has ${batches.length} batches`);
    }
    for (const [id, counted] of numbers) {
      if (counted.size === 0) continue;
      const query = BatchSerialRepository.serialsQuery(companyId, id);
      const listed = await read(db, query, BatchSerialRepository.mapSerials);
      const { rows } = await run('item_serial', { item_id: id });
      for (const [serialNo, held] of counted) {
        const shownStock = [listed.find((each) => each.serialNo === serialNo)?.stock];
        // A missing row turns into `NaN`, which equals nothing and is therefore reported.
        shownStock.push(Number(rows.find((row: StockById) => row.serial_no === serialNo)?.qty));
        if (shownStock.some((each) => each !== held)) wrong.push(`${id} ${serialNo}: ${held}, told ${shownStock}`);
      }
    }
    return wrong;
  }
  return { actions, oneOf, faults };
}

// Seeds that once failed stay in this list.
const seeds = (process.env.KELVARA_RUNS ?? '1 2 3 112').split(' ').map(Number);
// The environment variable replaces the list with other seeds, separated by spaces. With the long
// time limit below, many steps on a real database have room to finish.
test.each(seeds)(
  'after random sales, purchases, transfers and counts, every list and report shows the right stock (seed %i)',
  async (seed) => {
    const { actions, oneOf, faults } = await openShelf(seed);
    // Stock is checked after steps 60 and 120, as a full comparison runs many reports. The message
    // names the last step, but the cause may lie in any step since the previous check.
    for (let step = 1; step <= 120; step += 1) {
      const name = oneOf(Object.keys(actions) as (keyof typeof actions)[]);
      await actions[name]();
      if (step % 60 === 0) expect(await faults(), `step ${step}, ${name}`).toEqual([]);
    }
  },
  120_000,
);
