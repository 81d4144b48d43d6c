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
import { openReportShop } from '../testing/reportShop';

const { orgId, companyId } = shop;
const godowns = [shop.godownId, shop.otherGodownId] as const;
type Godown = (typeof godowns)[number];

const units = { QTL: 3, LTR: 3, KGS: 3, DOZ: 2, BAG: 0, BOX: 0, BTL: 0, PCS: 0 } as const;
type Unit = keyof typeof units;

interface Goods {
  readonly id: string;
  readonly base: Unit;
  readonly second: Unit;
  readonly factor: string;
  /** The smallest part that anything can be counted in: how many are in a base unit, and in a second one. */
  readonly parts: readonly [base: number, second: number];
  /** What is bought and sold at once, as it is typed. */
  readonly typed: readonly (readonly [qty: string, unit: Unit])[];
  readonly batches?: readonly string[];
  /** Each piece has its number. */
  readonly numbered?: boolean;
}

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
];

const partsIn = ({ base, parts }: Goods, [qty, unit]: readonly [string, Unit]) =>
  Math.round(Number(qty) * parts[unit === base ? 0 : 1]);

/** Whole parts, added up by nothing that the app has. */
class Count {
  private readonly held = new Map<string, number>();

  move(goods: Goods, godown: Godown, parts: number, batch = '') {
    for (const key of [goods.id, `${goods.id} ${godown}`, ...(batch ? [`${goods.id} ${batch}`] : [])])
      this.held.set(key, (this.held.get(key) ?? 0) + parts);
  }

  /** As the app shows it: in base units, to four places. */
  of(goods: Goods, where = '') {
    const parts = this.held.get(`${goods.id} ${where}`.trim()) ?? 0;
    return quotient(toDecimal(`${parts}`), toDecimal(`${goods.parts[0]}`), 4).toFixed();
  }
}

async function openShelf(seed: number) {
  const books = await openReportShop();
  const { db, finalizer, run } = books;
  for (const key of ['godown.enabled', 'item_fields.batch', 'item_fields.serial']) await addSetting(db, key, true);
  const hlc = new Hlc(shop.deviceId);
  const stock = new StockRepository(db, hlc, { deviceId: shop.deviceId });
  const row = () => insertStamp({ orgId, companyId }, { hlc, now: new Date().toISOString() });
  const unitRows = Object.entries(units).map(([code, decimals]) => ({ id: `u-${code}`, code, name: code, decimals }));
  await insertRows(
    db,
    'units',
    unitRows.map((unit) => ({ ...unit, ...row() })),
  );
  const items = shelf.map(({ id, base, second, factor, batches, numbered }) => ({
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
      track_batch: batches ? 1 : 0,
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

  const [below, count] = [seeded(seed), new Count()];
  const oneOf = <T>(list: readonly T[]) => list[below(list.length)] as T;
  const factorOf = (goods: Goods, unit: Unit) => toDecimal(unit === goods.second ? goods.factor : '1');
  const bills: { id: string; type: 'sale' | 'purchase' | 'credit_note' | 'debit_note'; undo: () => void }[] = [];

  // Only who brings a batch in types more than its number, and may do so after the first of it was sold.
  const batchOf = (batchNo: string, comesIn: boolean) => ({ batchNo, ...(comesIn && { expDate: '2030-01-01' }) });

  /** By number, how often it is there. */
  const numbers = new Map<string, number>();
  const moveNumbers = (serialNos: readonly string[], sign: number) => {
    for (const serialNo of serialNos) numbers.set(serialNo, (numbers.get(serialNo) ?? 0) + sign);
  };
  /** As many numbers as come in anew, or as lie there: fewer goods can go then. */
  function numbersFor({ numbered }: Goods, qty: string, comesIn: boolean): string[] {
    if (!numbered) return [];
    const there = [...numbers].flatMap(([serialNo, held]) => (held === (comesIn ? 0 : 1) ? [serialNo] : []));
    const anew = Array.from({ length: comesIn ? 3 : 0 }, (_, at) => `P${numbers.size + at}`);
    return [...there.slice(-below(3)), ...anew].slice(0, Number(qty));
  }

  function lines(type: (typeof bills)[number]['type'], godown: Godown) {
    const sign = type === 'purchase' || type === 'credit_note' ? 1 : -1;
    const moves: [Goods, number, string][] = [];
    const numbered: string[] = [];
    const made = Array.from({ length: 1 + below(3) }, (_, at): LineInput => {
      const wanted = oneOf(shelf);
      const serialNos = at === 0 ? numbersFor(wanted, oneOf(wanted.typed)[0], sign > 0) : [];
      const goods = wanted.numbered && serialNos.length === 0 ? (shelf[0] as Goods) : wanted;
      const [qty, unit] = goods.numbered ? ([`${serialNos.length}`, goods.base] as const) : oneOf(goods.typed);
      numbered.push(...serialNos);
      const batchNo = goods.batches ? oneOf(goods.batches) : '';
      const batch = batchNo ? batchOf(batchNo, type === 'purchase') : null;
      moves.push([goods, sign * partsIn(goods, [qty, unit]), batchNo]);
      const line = { itemId: goods.id, qty: toDecimal(qty), unitPrice: toDecimal('10'), gstRate: toDecimal('0') };
      return { ...line, unitCode: unit, unitFactor: factorOf(goods, unit), batch, serialNos };
    });
    const post = (way: 1 | -1) => {
      moveNumbers(numbered, way * sign);
      for (const [goods, parts, batch] of moves) count.move(goods, godown, way * parts, batch);
    };
    return { made, post };
  }

  async function bill(type: (typeof bills)[number]['type'], amended?: string) {
    const godown = oneOf(godowns);
    const { made, post } = lines(type, godown);
    const input = documentInput(type, { branchId: godown, lines: made });
    const { invoiceId } = amended ? await finalizer.amendInvoice(amended, input) : await finalizer.finalizeNew(input);
    post(1);
    bills.push({ id: invoiceId, type, undo: () => post(-1) });
  }

  const drawn = () => bills.splice(below(bills.length), 1)[0];
  const actions = {
    buy: () => bill('purchase'),
    sell: () => bill('sale'),
    takeBack: () => bill('credit_note'),
    sendBack: () => bill('debit_note'),
    async amend() {
      const former = drawn();
      if (!former) return;
      former.undo();
      await bill(former.type, former.id);
    },
    async end() {
      const former = drawn();
      if (!former) return;
      former.undo();
      if (former.type === 'sale') await finalizer.cancelInvoice(former.id, 'a mistake');
      else await finalizer.deleteInvoice(former.id);
    },
    async transfer() {
      const goods = oneOf(shelf);
      const [qty, unit] = oneOf(goods.typed);
      const [from, to] = below(2) ? godowns : godowns.toReversed();
      const moved = unit === goods.second ? { code: unit, factor: factorOf(goods, unit) } : null;
      const input = {
        ...{ orgId, companyId, date: '2025-06-15', fromGodownId: `${from}`, toGodownId: `${to}` },
        lines: [{ itemId: goods.id, qty: toDecimal(qty), unit: moved }],
      };
      const id = await finalizer.saveStockTransfer(input, { confirmShort: true });
      if (!below(5)) return finalizer.deleteStockTransfer(id);
      count.move(goods, from as Godown, -partsIn(goods, [qty, unit]));
      count.move(goods, to as Godown, partsIn(goods, [qty, unit]));
    },
    async countAgain() {
      const goods = oneOf(shelf.filter(({ numbered }) => !numbered));
      const [qty, unit] = oneOf(goods.typed);
      const [godown, sign] = [oneOf(godowns), below(2) ? 1 : -1];
      const inBase = UnitConversion.toBase(toDecimal(qty), factorOf(goods, unit));
      const batchNo = goods.batches && oneOf(goods.batches);
      await stock.adjustStock({
        ...{ orgId, companyId, branchId: godown, itemId: goods.id, delta: inBase.times(sign) },
        ...{ costPerUnit: toDecimal('1'), at: new Date('2025-06-15T10:00:00Z') },
        ...(batchNo && { batches: [{ batch: batchOf(batchNo, sign > 0), qty: inBase }] }),
      });
      count.move(goods, godown, sign * partsIn(goods, [qty, unit]), batchNo);
    },
  };

  const ids = shelf.map(({ id }) => id);
  const days = { from: '2025-04-01', to: '2026-03-31' };
  type Told = Readonly<Record<string, unknown>>;
  const told = (rows: readonly { readonly id: string; readonly stock: { toFixed(): string } }[]): Told =>
    Object.fromEntries(rows.map(({ id, stock: qty }) => [id, qty.toFixed()]));

  /** What the list, the bill, the item's page, the transfer and the reports tell of one godown, or of all. */
  async function placesOf(branchId: Godown | null): Promise<Told[]> {
    const of: Record<string, string> = branchId ? { branch_id: branchId } : {};
    const summary = await run('stock_summary', { date: days.to, ...of });
    const closing: Record<string, unknown> = {};
    const page: Record<string, unknown> = {};
    for (const id of ids) {
      closing[id] = (await run('item_detail', { ...days, item_id: id, ...of })).figures.closing_qty;
      const perGodown = await read(db, branchStockQuery(companyId, id), mapBranchStock);
      page[id] = perGodown.find((each) => each.branchId === branchId)?.qty.toFixed();
    }
    return [
      told(await read(db, itemsQuery({ companyId, branchId }), ItemRepository.mapItems)),
      told(await read(db, itemsByIdQuery({ companyId, branchId }, ids), ItemRepository.mapItems)),
      Object.fromEntries(summary.rows.map((row: Told) => [row.item_name, row.stock_qty])),
      closing,
      ...(branchId ? [page, told(await transferable(branchId))] : []),
    ];
  }
  const transferable = (godown: Godown) =>
    read(db, StockTransferRepository.itemOptionsQuery(companyId, godown), StockTransferRepository.mapItemOptions);

  async function faults() {
    const wrong: string[] = [];
    const compare = (goods: Goods, where: string, figures: readonly unknown[]) => {
      const counted = count.of(goods, where);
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
      const reported = Object.fromEntries(rows.map((row: Told) => [row.batch_no, row.qty]));
      for (const { batchNo, stock: qty } of batches) compare(goods, batchNo, [qty, reported[batchNo]]);
      if (batches.length > (goods.batches?.length ?? 0)) wrong.push(`${goods.id} has ${batches.length} batches`);
    }
    const query = BatchSerialRepository.serialsQuery(companyId, 'phones');
    const listed = await read(db, query, BatchSerialRepository.mapSerials);
    const { rows } = await run('item_serial', { item_id: 'phones' });
    for (const [serialNo, held] of numbers) {
      const told = [listed.find((each) => each.serialNo === serialNo)?.stock];
      told.push(Number(rows.find((row: Told) => row.serial_no === serialNo)?.qty));
      if (told.some((each) => each !== held)) wrong.push(`${serialNo}: ${held}, told ${told}`);
    }
    return wrong;
  }
  return { actions, oneOf, faults };
}

// A seed that once failed joins the list.
test.each([1, 2, 3])(
  'whatever is traded, moved and counted, every place tells the stock that is there (seed %i)',
  async (seed) => {
    const { actions, oneOf, faults } = await openShelf(seed);
    for (let step = 1; step <= 120; step += 1) {
      const name = oneOf(Object.keys(actions) as (keyof typeof actions)[]);
      await actions[name]();
      if (step % 60 === 0) expect(await faults(), `step ${step}, ${name}`).toEqual([]);
    }
  },
  120_000,
);
