import { afterEach, expect, test, vi } from 'vitest';
import { billLeft } from '@/data/documents/billLeft';
import { FinalizeException } from '@/data/finalizer/failures';
import type { Row } from '@/data/store/database';
import { minor, text } from '@/data/store/rowReaders';
import { capacity, isLive, owed, settled } from '@/data/testing/bookFaults';
import { paymentInput } from '@/data/testing/books';
import { addRow, register, shop } from '@/data/testing/company';
import { Dice } from '@/data/testing/dice';
import { rareActions } from '@/data/testing/rareActions';
import { ServerCopy } from '@/data/testing/serverCopy';
import { Shopkeeper } from '@/data/testing/shopkeeper';
import type { DocType } from '@/domain/documents/documentTypes';
import { PartyOpeningSource } from '@/domain/ledger/openingBalance';
import { accountPlaces, owedAt } from '@/domain/payments/partyAccount';
import { seeded } from '@/domain/testing/seeded';
import { enterOpeningNames } from '../items/testing';
import { everywhere, readOpenBills, readPartyBalances } from '../testing/partyBalances';
import { openCounter } from './editor/testing';

afterEach(() => void vi.useRealTimers());

const today = '2025-06-15';
const on = [
  'godown.enabled',
  'loyalty.enabled',
  'general.multi_firm',
  'item.units',
  'sale.free_qty',
  'sale.additional_charges',
  'sale.txn_discount',
  'item.item_wise_discount',
  'item_fields.serial',
  'item_fields.batch',
];
const parties = [shop.customer, shop.farCustomer, shop.supplier, shop.trader];
const returns = new Map<unknown, DocType>([
  ['sale', 'credit_note'],
  ['purchase', 'debit_note'],
]);

/**
 * The party's balance and the open amount of each of its bills, computed from all rows that the device has queued for
 * upload.
 */
function openWith(copy: ServerCopy, partyId: string) {
  const { bills, payments } = settled(copy);
  const own = (row: Row) => isLive(row) && row.party_id === partyId;
  const open: Record<string, bigint> = {};
  let sum = 0n;
  const add = (what: unknown, remaining: bigint) => {
    const place = accountPlaces.get(`${what}`);
    sum += place ? owedAt(place, remaining, 'in') : 0n;
    return place?.[1] === 'billsMinor' && remaining !== 0n;
  };
  for (const row of copy.rows('invoices').filter((row) => own(row) && row.payment_mode === 'credit')) {
    const remaining = owed(row) - bills.get(text(row, 'id'));
    if (add(row.doc_type, remaining)) open[text(row, 'id')] = remaining;
  }
  for (const row of copy.rows('payments').filter(own)) add(row.kind, capacity(row) - payments.get(text(row, 'id')));
  const openings: readonly unknown[] = Object.values(PartyOpeningSource);
  for (const line of copy.rows('journal_lines').filter((row) => row.party_id === partyId)) {
    const entry = copy.row('journal_entries', text(line, 'entry_id'));
    if (openings.includes(entry.source_type)) sum += minor(line, 'debit_minor') - minor(line, 'credit_minor');
  }
  return { sum, open };
}

/**
 * Simulates a shop that makes records at random, and then undoes them, e.g. cancels a bill or returns its goods.
 * `steps` lists what was done.
 */
async function openWalk(seed: number) {
  vi.useFakeTimers({ now: new Date(`${today}T09:00:00Z`), toFake: ['Date'] });
  const counter = await openCounter({ settings: Object.fromEntries(on.map((key) => [key, true])) });
  const { db } = counter;
  for (const party_id of parties) {
    const gift = { party_id, kind: 'adjust', points_c: 10_000, entry_date: '2020-01-01' };
    await addRow(db, 'loyalty_ledger', { id: `gift ${party_id}`, ...gift });
  }
  const { finalizer, hlc } = counter.data;
  const [copy, dice] = [new ServerCopy(), new Dice(seeded(seed))];
  const keeper = new Shopkeeper(db, finalizer, copy, dice);
  const steps: string[] = [];
  const live = (...types: readonly unknown[]) =>
    copy.rows('invoices').filter((row) => isLive(row) && types.includes(row.doc_type));

  /** Returns some or all of the goods left on a bill. Resolves to true if nothing was left to return. */
  async function returnGoods({ id, doc_type: billed }: Row): Promise<boolean> {
    const editor = await counter.open({ docType: returns.get(billed), returnOf: `${id}` });
    const { lines } = editor.now().state;
    const isPart = dice.chance(50);
    for (const { key, kind, qty, serialNos } of lines) {
      if (!isPart || kind !== 'item') continue;
      const part = dice.below(Math.ceil(Number(qty)));
      if (part === 0) await editor.work((e) => e.removeRow(key));
      else if (serialNos.length === 0) await editor.work((e) => e.dispatch({ type: 'setQty', key, qty: `${part}` }));
    }
    const [paid] = editor.now().state.receivedRows;
    const due = Math.floor(Number(editor.now().summary?.grandTotal.value ?? 0));
    if (paid && due > 1 && dice.chance(30)) {
      const patch = { amount: `${1 + dice.below(due - 1)}` };
      await editor.work((e) => e.dispatch({ type: 'setPaidRow', key: paid.key, patch }));
    }
    if (lines.length > 0) await editor.save();
    editor.close();
    if (lines.length > 0) return false;
    // An empty form does not mean that all was returned: purchased goods with a batch or serial number can go back to
    // the supplier only while they are in stock.
    const remaining = await billLeft(db, `${id}`);
    return [...(remaining?.goods.values() ?? [])].every(({ qty }) => qty.isZero());
  }

  /**
   * Checks that a new note on a stored document changes none of its amounts. Skips documents in which only some prices
   * include tax, since the form cannot make such documents.
   */
  async function addNote() {
    const row = dice.oneOf(live('sale', 'purchase', 'expense', 'sale_order', 'challan', 'credit_note', 'debit_note'));
    const lines = copy.rows('invoice_lines').filter((line) => line.invoice_id === row?.id && !line.deleted_at);
    if (!row || new Set(lines.map(({ inclusive }) => inclusive)).size > 1) return;
    const editor = await counter.open({ id: text(row, 'id'), docType: `${row.doc_type}` as DocType });
    await editor.work((e) => e.dispatch({ type: 'set', field: 'notes', value: `Note ${steps.length}` }));
    await editor.save();
    editor.close();
    await copy.receive(db);
    const billed = ({ place_of_supply, cgst_minor, sgst_minor, igst_minor, cess_minor, other_minor, ...sums }: Row) =>
      [place_of_supply, cgst_minor, sgst_minor, igst_minor, cess_minor, other_minor, sums.grand_total_minor].join(' ');
    expect(billed(copy.row('invoices', text(row, 'id'))), steps.join('\n')).toBe(billed(row));
  }

  /**
   * Changes of items, parties and firms. Goods that were billed before must still be returned on the terms of their
   * bill.
   */
  const recordChanges = {
    changeTaxRate: () =>
      db.execute('UPDATE items SET gst_rate = ?, tax_group_id = NULL WHERE id = ?', [
        dice.oneOf(['5', '12', '18']),
        dice.oneOf([shop.soap, shop.oil, shop.cup, shop.phone]),
      ]),
    changeParty() {
      const [state, gstin, type] = dice.oneOf([
        ['27', '27ABCDE1234F1Z0', 'regular'],
        ['29', '29ABCDE1234F1ZW', 'composition'],
        ['29', null, 'unregistered'],
      ]);
      const columns = [state, gstin, type, dice.oneOf(parties)];
      return db.execute('UPDATE parties SET state_code = ?, gstin = ?, gst_type = ? WHERE id = ?', columns);
    },
    changeFirm: () =>
      register(db, dice.oneOf(['regular', 'composition', 'unregistered']), dice.oneOf([shop.firmId, shop.otherFirmId])),
  };

  const someOf = (type: string) => async () => {
    const bill = dice.oneOf(live(type));
    if (bill) await returnGoods(bill);
  };
  const actions: Record<string, () => Promise<unknown> | null> = Object.assign(
    rareActions(keeper, db, hlc, dice),
    keeper.actions,
    recordChanges,
    {
      // Returns are made through the form, because only the form computes which share of discounts, points and charges
      // a partial return takes.
      returnSale: someOf('sale'),
      returnPurchase: someOf('purchase'),
      addNote,
      /** Tracks an item by batch or serial number from now on. */
      startTracking: () =>
        enterOpeningNames(db, dice.oneOf(['soap', 'oil', 'cup']), dice.oneOf(['batch', 'serial']), () => ({})),
      sellToWalkIn: () =>
        keeper.save('sale', { partyId: null, billingName: 'Walk in', paymentMode: 'cash', receivedRows: null }),
    },
  );

  /**
   * Runs one step, which the finalizer may refuse. Then checks that different parts of the app report the same balance
   * for a party.
   */
  async function step(name: string, work: () => Promise<unknown> | null) {
    steps.push(name);
    await Promise.resolve(work()).catch((error) => {
      if (!(error instanceof FinalizeException)) throw new Error(steps.join('\n'), { cause: error });
      steps.push(`  refused: ${error.message}`);
    });
    await copy.receive(db);
    for (const party of steps.length % 10 === 0 ? parties : [dice.oneOf(parties)]) {
      const { sum, open } = openWith(copy, party);
      const [balances, ofBills] = [await readPartyBalances(db, party, today), await readOpenBills(db, party, today)];
      const expected = [everywhere(balances, sum), everywhere(ofBills, open)];
      expect([balances, ofBills], `${party}\n${steps.join('\n')}`).toEqual(expected);
    }
  }

  const payBack = (payment: Row) =>
    finalizer.finalizePayment(
      paymentInput(minor(payment, 'amount_minor'), {
        kind: payment.kind === 'in' ? 'out' : 'in',
        partyId: text(payment, 'party_id'),
        firmId: dice.oneOf([shop.firmId, shop.otherFirmId]),
        discountMinor: minor(payment, 'discount_minor'),
      }),
    );

  return {
    steps,
    trade() {
      const frequentSteps = [
        'sell',
        'buy',
        'convert',
        'pay',
        'amend',
        'setOff',
        'useAdvance',
        'returnSale',
        'returnPurchase',
      ];
      const name = dice.oneOf([...Object.keys(actions), ...frequentSteps]);
      return step(name, () => actions[name]?.() ?? null);
    },

    /** Cancels, deletes, returns or pays back each record, in random order, until nothing is left to do. */
    async undoEverything() {
      const done = new Set<unknown>();
      const tables = ['invoices', 'payments', 'cash_transfers', 'stock_transfers'] as const;
      const remaining = () =>
        tables.flatMap((table) =>
          copy.rows(table).flatMap((row) => (isLive(row) && !done.has(row.id) ? [[table, row] as const] : [])),
        );
      for (let one = dice.oneOf(remaining()); one; one = dice.oneOf(remaining())) {
        expect(steps.length, `no way ends some record\n${steps.slice(-40).join('\n')}`).toBeLessThan(1000);
        const [table, row] = one;
        const id = text(row, 'id');
        const ways = {
          cash_transfers: [() => finalizer.deleteTransfer(id)],
          stock_transfers: [() => finalizer.deleteStockTransfer(id)],
          payments: [
            () => finalizer.cancelPayment(id, 'Bounced'),
            () => finalizer.deletePayment(id),
            async () => {
              const { paymentId } = await payBack(row);
              done.add(id).add(paymentId);
            },
          ],
          invoices: [
            () => finalizer.cancelInvoice(id, 'Wrong'),
            () => finalizer.deleteInvoice(id),
            ...Array(returns.has(row.doc_type) ? 4 : 0).fill(async () => {
              if (await returnGoods(row)) done.add(id);
            }),
          ],
        };
        // Skips a return if its bill still exists, and an order if a bill made from it still exists. Neither needs a
        // step of its own: once the bill is undone as well, nothing of the two is left in the books.
        const isTied = live('sale', 'purchase').some((bill) => bill.id === row.ref_invoice_id);
        const isBilled = copy
          .rows('document_links')
          .some((link) => link.source_id === id && isLive(copy.row('invoices', text(link, 'bill_id'))));
        if (isTied || isBilled) done.add(id);
        else await step(`ends ${row.doc_type ?? table} ${id}`, dice.oneOf(ways[table]));
      }
    },

    /** Accounts, stock and points that are not back where they started, apart from the rounding of returns. */
    async remains() {
      const traded = `source_id IN (SELECT id FROM invoices UNION ALL SELECT id FROM payments
        UNION ALL SELECT id FROM cash_transfers UNION ALL SELECT id FROM stock_transfers)`;
      const money = `'AR', 'AP', 'CASH', 'BANK', 'CHQ_UNDEPOSITED', 'CHQ_UNWITHDRAWN'`;
      const accounts = await db.getAll(
        // Adds up both discount accounts: if a payment with an allowed discount is paid back, the discount is booked as
        // received.
        `SELECT CASE WHEN account_code IN (${money}) THEN 'money'
            WHEN account_code IN ('DISC_ALLOWED', 'DISC_RECV') THEN 'discount' ELSE account_code END AS name,
          SUM(debit_minor - credit_minor) AS net
        FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id WHERE ${traded} GROUP BY 1
        HAVING ABS(net) > 4 * (SELECT COUNT(*) FROM invoices WHERE status = 'finalized' AND deleted_at IS NULL)`,
      );
      const goods =
        await db.getAll(`SELECT item_id AS name, ROUND(SUM(CAST(qty_delta AS REAL)), 3) AS net FROM stock_movements
          WHERE ${traded} GROUP BY 1 HAVING net <> 0
        UNION ALL SELECT 'batch ' || batch_id, ROUND(SUM(CAST(qty_delta AS REAL)), 3) AS net FROM stock_movements
          WHERE batch_id <> '' GROUP BY 1 HAVING net <> 0
        UNION ALL SELECT 'serial ' || serial_id, SUM(qty_delta) AS net FROM serial_movements GROUP BY 1 HAVING net <> 0
        UNION ALL SELECT 'points ' || party_id, SUM(points_c) - 10000 AS net FROM loyalty_ledger GROUP BY 1 HAVING net <> 0`);
      return [...accounts, ...goods];
    },
  };
}

// Seed 4 covers the return of a line without a tax code, and seed 5 a return after the firm has changed its GST scheme.
// Both must keep the tax of their bill. KELVARA_RUNS="1 2 3" runs other seeds.
const seeds = (process.env.KELVARA_RUNS ?? '4 5').split(' ').map(Number);

test.each(seeds)(
  'all places agree on what a party owes, and after everything is undone nothing is left in the books (seed %i)',
  async (seed) => {
    const walk = await openWalk(seed);
    for (let step = 1; step <= 30; step += 1) await walk.trade();
    await walk.undoEverything();
    expect(await walk.remains(), walk.steps.join('\n')).toEqual([]);
  },
  120_000,
);
