import { expect, test } from 'vitest';
import { FinalizeException } from '@/data/finalizer/failures';
import { Finalizer } from '@/data/finalizer/finalizer';
import { Hlc } from '@/data/store/clock';
import { documentInput } from '@/data/testing/books';
import { addSetting, shop } from '@/data/testing/company';
import { Dice } from '@/data/testing/dice';
import { rareActions } from '@/data/testing/rareActions';
import { ServerCopy } from '@/data/testing/serverCopy';
import { Shopkeeper } from '@/data/testing/shopkeeper';
import { toDecimal } from '@/domain/money/decimal';
import { seeded } from '@/domain/testing/seeded';
import { deviceFacts } from './testing/deviceFacts';
import { openShopOnFile } from './testing/reportShop';
import { columnsWithoutFigures, expectTies, expectWholeCatalogue } from './testing/ties';

const required = { party_id: shop.trader, item_id: shop.soap, bank_account_id: shop.bankId, order_type: 'sale_order' };

/**
 * Columns that stay empty: figures of the annual return that only the accountant knows, and cesses that no bill has.
 */
const leftEmpty = [
  'gstr9 t9: paid_cash itc_cgst itc_sgst itc_igst itc_cess',
  'gstr9 t14: payable paid',
  'gstr9 t15: cgst sgst igst cess interest penalty late_fee',
  'gstr9 t19: payable paid',
  'hsn_summary hsn: add_cess',
  'hsn_summary items: add_cess flood_cess',
  'sac sac: add_cess',
  'sac items: add_cess flood_cess',
];

test('every report answers for a company that has not traded yet', async () => {
  await expectWholeCatalogue(await openShopOnFile(), { from: '2025-04-01', to: '2026-03-31' }, required);
}, 60_000);

// Seeds that once failed stay in this list.
test.each([24])(
  'after hundreds of random operations all reports agree with each other and with the device (seed %i)',
  async (seed) => {
    const books = await openShopOnFile();
    const { db } = books;
    for (const key of ['godown.enabled', 'loyalty.enabled']) await addSetting(db, key, true);
    let ids = 0;
    const uuid = () => `id-${`${ids++}`.padStart(6, '0')}`;
    const hlc = new Hlc(shop.deviceId);
    const finalizer = new Finalizer({ db, hlc, deviceId: shop.deviceId, userId: shop.userId, uuid });
    const [copy, dice] = [new ServerCopy(), new Dice(seeded(seed))];
    const keeper = new Shopkeeper(db, finalizer, copy, dice);
    const { sell, buy, pay, amend, returnSale, returnPurchase, setOff } = keeper.actions;
    const rare = Object.values(rareActions(keeper, db, hlc, dice));
    const actions = [
      ...Object.values(keeper.actions),
      sell,
      buy,
      pay,
      amend,
      returnSale,
      returnPurchase,
      setOff,
      ...rare,
      ...rare,
    ];
    for (let step = 1; step <= 500; step++) {
      await Promise.resolve(dice.oneOf(actions)()).catch((error) => {
        if (!(error instanceof FinalizeException)) throw error;
      });
      await copy.receive(db);
      // Runs a report every few steps, so that the copy and the cached stock are updated in small steps, as in a real
      // shop.
      if (step % 5 === 0) await books.run('stock_summary', { date: '2026-03-31' });
    }
    const device = await deviceFacts(db, shop.companyId, '2025-06-30');
    for (const day of ['2025-03-31', '2025-04-01']) await expectTies(books, device, day);
    await expectWholeCatalogue(books, { from: '2025-03-01', to: '2025-06-15' }, required);

    await finalizer.finalizeNew(documentInput('sale_order', { docDate: '2025-06-15' }));
    await finalizer.saveStockTransfer(
      {
        orgId: shop.orgId,
        companyId: shop.companyId,
        date: '2025-06-15',
        fromGodownId: shop.godownId,
        toGodownId: shop.otherGodownId,
        lines: [{ itemId: shop.soap, qty: toDecimal('1') }],
      },
      { confirmShort: true },
    );
    await db.execute(`UPDATE items SET min_stock = '999999' WHERE id = ?`, [shop.soap]);
    const noFigures = await columnsWithoutFigures(books, { from: '2025-03-01', to: '2025-06-15' }, required);
    expect(noFigures, 'columns of the catalogue that no report computes').toEqual(leftEmpty);

    const { sections } = await books.run('gstr3b', { from: '2025-04-01', to: '2026-03-31' });
    const empty = sections[0].rows.filter((row: { taxable: string }) => row.taxable === '0.00');
    expect(empty, 'a walk without some kind of supply shows nothing of it').toEqual([]);
  },
  120_000,
);
