/*
 * Follows one item, bought by the bag and sold by both bag and kilo, across two devices of the
 * same shop. The phone makes the purchase and a first sale, and the laptop then sells a bag and
 * takes part of it back. After each device's turn the other one is checked, so the stock, its
 * value and the profit must survive the sync as well as the change of unit.
 */
import { test } from 'vitest';
import { createRepos } from '@/core/company/repos';
import type { OpenCompany } from '@/scripts/demo/device';
import { createShop } from '@/scripts/rig/shop';
import {
  addLine,
  allSent,
  choose,
  figure,
  fill,
  fromMore,
  inBrowser,
  press,
  saveRecord,
  sheet,
  shows,
  tap,
  toTab,
} from './steps';

/** Adds wheat, which is counted in kilos, and its supplier. */
async function fillShop({ db, hlc, deviceId, orgId, companyId, stateCode }: OpenCompany) {
  const repos = createRepos(db, hlc, deviceId);
  const owner = { orgId, companyId };
  // The unit already exists in a new shop, and the item refers to it by id.
  const { id } = await db.get("SELECT id FROM units WHERE code = 'KGS'");
  const goods = { kind: 'goods', track_stock: 1, is_active: 1, price_inclusive: 0, purchase_price_inclusive: 0 };
  await repos.items.save({ ...owner, fields: { ...goods, name: 'Wheat', unit_id: `${id}`, sale_price: '32' } });
  const mill = { name: 'Kiran Mills', kind: 'supplier', gst_type: 'unregistered', state_code: stateCode };
  await repos.parties.save({ ...owner, fields: { ...mill, currency: 'INR' } });
}

inBrowser('wheat by the bag and by the kilo', () => {
  test('a first purchase in bags asks how many kilos a bag holds, and gives the right stock and profit on both devices', {
    timeout: 180_000,
  }, async () => {
    const shop = await createShop({ fill: fillShop });
    const phone = await shop.visit({ width: 390 });
    const laptop = await shop.visit({ width: 1366 });
    await fromMore(phone, 'Purchases');
    await tap(phone, 'New purchase', 'Supplier', /^Kiran/, 'Add item', /^Wheat/);
    await fill(phone, { Qty: '2', 'Purchase price': '1300' });
    await tap(phone, /^Unit/, /^BAG/);
    await shows(phone, 'If you leave this empty, 1 BAG will count as 1 KGS in stock.');
    // Two bags of 50 make 100 kg for ₹2,600, so a kilo costs ₹26. The figures below build on this.
    await fill(phone, { 'How many KGS are in 1 BAG?': '50' });
    await shows(phone, '1 BAG = 50 KGS');
    await press(phone, 'Add');
    await saveRecord(phone);
    await shows(figure(phone, 'Total'), '₹2,600.00');

    await toTab(phone, 'Sales');
    await press(phone, 'New sale bill');
    await choose(phone, 'Cash');
    await addLine(phone, /^Wheat/, { Qty: '35' });
    await saveRecord(phone);
    // The laptop can only show what has been sent, so the phone must finish first.
    await allSent(phone);
    await toTab(laptop, 'Items');
    await press(laptop, /^Wheat/);
    // 100 kg less 35 leaves 65, and 65 at ₹26 are worth ₹1,690.
    await shows(laptop, '65 KGS', '₹1,690.00');

    // The laptop sells a bag, and then enters a return of 20 kg from it.
    await toTab(laptop, 'Sales');
    await press(laptop, 'New sale bill');
    await choose(laptop, 'Cash');
    await tap(laptop, 'Add item', /^Wheat/, /^Unit/, /^BAG/, 'Add');
    await saveRecord(laptop);
    // No price was entered for a bag. It follows from the kilo price: 50 at ₹32 make ₹1,600.
    await shows(figure(laptop, 'Total'), '₹1,600.00');
    await tap(laptop, 'Convert to Return', /^Wheat, /, /^Unit/, /^KGS/);
    await fill(laptop, { Qty: '20' });
    await press(sheet(laptop), 'Close');
    await saveRecord(laptop);
    await allSent(laptop);
    await toTab(phone, 'Items');
    await press(phone, /^Wheat/);
    // 65 less a bag of 50, plus the 20 returned, gives 35 kg, worth ₹910.
    await shows(phone, '35 KGS', '₹910.00');
    await fromMore(phone, 'Reports');
    await press(phone, 'Bill-wise profit');
    // After the return, 35 + 50 - 20 = 65 kg remain sold, which cost ₹1,690. They brought in 65
    // times ₹32, or ₹2,080, hence the profit of ₹390.
    await shows(figure(phone, 'Cost of goods sold'), '₹1,690.00');
    await shows(figure(phone, 'Profit or loss'), '₹390.00');
  });
});
