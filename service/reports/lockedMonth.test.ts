import { afterEach, expect, test, vi } from 'vitest';
import { FinalizeException } from '@/data/finalizer/failures';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { Dice } from '@/data/testing/dice';
import { rareActions } from '@/data/testing/rareActions';
import { ServerCopy } from '@/data/testing/serverCopy';
import { Shopkeeper } from '@/data/testing/shopkeeper';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { seeded } from '@/domain/testing/seeded';
import { openTestDevice } from '../testing/testDevice';
import { movedPages, pagesOf } from './testing/pastReports';
import { openShopOnFile } from './testing/reportShop';

afterEach(() => void vi.useRealTimers());

/**
 * Cells and reports that may change after the month is locked: they show which bills are settled and which orders are
 * open.
 */
const asOfToday = [
  ...['received', 'balance', 'status', 'paid', 'unpaid', 'linked', 'overdue', 'unused', 'txn_balance'],
  ...['sale_aging', 'purchase_aging', 'order_list', 'order_items'],
];
const needed = {
  party_id: shop.customer,
  item_id: shop.soap,
  bank_account_id: shop.bankId,
  order_type: 'sale_order',
  firm_id: shop.firmId,
};

// Seeds that once failed stay in this list.
test.each([2, 49])(
  'nothing that happens after a month was locked changes its reports (seed %i)',
  async (seed) => {
    vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2025-03-31T06:00:00Z') });
    const company = await openShopOnFile();
    for (const key of ['godown.enabled', 'loyalty.enabled']) company.set(key, true);
    const device = await openTestDevice(company, 'counter1');
    await device.pull();
    const { db, hlc, finalizer } = device;
    const [copy, dice] = [new ServerCopy(), new Dice(seeded(seed))];
    const keeper = new Shopkeeper(db, finalizer, copy, dice);
    // Opening stock and opening balances are entered only after the month is locked. The owner may correct them even in
    // a locked month. If they were entered before the lock, such a correction would change the month's reports, and
    // this test would fail although nothing is wrong.
    const { openStock, openParty, ...rare } = rareActions(keeper, db, hlc, dice);
    const trade = Object.values({ ...keeper.actions, ...rare });
    const { buy, sell, returnSale, offer, convert } = keeper.actions;
    const callOff = () => {
      const begun = copy
        .rows('invoices')
        .filter((row) => row.status === 'finalized' && !row.deleted_at && DocTypeSets.unposted.has(`${row.doc_type}`));
      return begun.length > 0 ? finalizer.cancelInvoice(`${dice.oneOf(begun).id}`, 'Given up') : null;
    };
    async function go(times: number, actions: readonly (() => unknown)[]) {
      for (let step = 0; step < times; step++) {
        await Promise.resolve(dice.oneOf(actions)()).catch((error) => {
          if (!(error instanceof FinalizeException)) throw error;
        });
        await copy.receive(db);
      }
      await device.push();
    }
    const stockUp = (docDate: string, qty: string, unitPrice: string) =>
      finalizer.finalizeNew(
        documentInput('purchase', {
          docDate,
          lines: (['soap', 'oil', 'cup', 'syrup', 'phone'] as const).map((name) => line(name, qty, { unitPrice })),
        }),
      );

    dice.days = ['2025-03-05', '2025-03-12', '2025-03-20', '2025-03-31'];
    await stockUp('2025-03-01', '20', '31');
    await go(90, [...trade, buy, sell, returnSale, offer, offer, convert]);
    // Buys plenty of stock before the month is locked. If goods were sold before they were bought, their cost would
    // come from a purchase after the lock, and change the locked month.
    await stockUp('2025-03-31', '500', '41');
    await device.push();
    company.set('tax.lock_before', '2025-04-01');
    await device.pull();
    const pages = () => pagesOf(company, { from: '2024-04-01', to: '2025-03-31' }, needed, { firms: [shop.firmId] });
    const before = await pages();
    vi.setSystemTime(Date.parse('2025-04-20T06:00:00Z'));
    company.store.run('UPDATE tokens SET expires_ms = ?', Number.MAX_SAFE_INTEGER);
    dice.days = ['2025-04-01', '2025-04-10', '2025-04-20'];
    await go(110, [...trade, openStock, openParty, callOff, callOff, returnSale, returnSale, convert]);
    expect(movedPages(before, await pages(), asOfToday)).toEqual([]);
    expect(company.refusals()).toEqual([]);
  },
  60_000,
);
