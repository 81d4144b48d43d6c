import { expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { createRepos } from '@/core/company/repos';
import { toDecimal } from '@/domain/money/decimal';
import { openShop } from '@/scripts/rig/shop';
import { counterOf } from '@/scripts/rig/smallShop';
import { button, choose, figure, fill, inBrowser, press, rowsOn, saveRecord, scan, sheet, shows } from './steps';

const sold = ['SN1', 'SN2', 'SN3', 'SN4', 'SN5', 'SN6'];

inBrowser('wrong taps', () => {
  test('on a narrow phone, wrong taps that are corrected change nothing', async () => {
    const { page, more: billed } = await openShop({
      stock: 'small',
      width: 390,
      path: '/sales',
      settings: { 'item_fields.serial': true, 'item.item_wise_discount': true, 'item.wholesale_price': true },
      async fill(company, shop) {
        const { db, hlc, deviceId, orgId, companyId } = company;
        const repos = createRepos(db, hlc, deviceId);
        const owner = { orgId, companyId };
        const goods = { kind: 'goods', track_stock: 1, is_active: 1, sale_price: '1800', price_inclusive: 0 };
        const itemId = await repos.items.save({ ...owner, fields: { ...goods, name: 'Phone', track_serial: 1 } });
        const offEach = { sale_discount: '5', sale_discount_type: 'amount' };
        const many = { wholesale_price: '80', wholesale_min_qty: '3' };
        await repos.items.save({ ...owner, id: shop.pen, fields: { ...offEach, ...many } });
        const { bill } = counterOf(company, shop, todayIso());
        const phones = (...serialNos: string[]) => {
          const numbers = {
            qty: toDecimal(`${serialNos.length}`),
            unitPrice: toDecimal('1800'),
            gstRate: toDecimal('0'),
          };
          return [{ itemId, description: 'Phone', serialNos, taxCode: 'none', ...numbers } as const];
        };
        await bill('purchase', { partyId: shop.vikas, lines: phones(...sold, 'NEW1', 'NEW2') });
        return bill('sale', { partyId: shop.asha, lines: phones(...sold) });
      },
    });
    // Two phones are in stock, and the wrong one is ticked first. The right one is then scanned, while no text box has
    // the focus.
    for (const name of ['New sale bill', /^Customer/, /^Asha/, 'Add item', /^Phone Stock/]) await press(page, name);
    for (const name of ['NEW1', 'NEW1']) await sheet(page).getByRole('checkbox', { name }).click();
    await scan(page, 'NEW2');
    await press(sheet(page), 'Save');
    await button(page, /^Phone, 1 ×/).waitFor();
    await shows(page, 'Serial No.: NEW2');
    await saveRecord(page);
    await shows(figure(page, 'Total'), '₹1,800.00');

    // Only one of six phones is returned, so the others are unticked.
    await page.goto(`/sales/${billed}`);
    await press(page, 'Convert to Return');
    await press(page, /^Phone, 6 ×/);
    await fill(page, { Qty: '1' });
    await press(page, 'Serial No. (6)');
    for (const name of sold.slice(1)) await sheet(page).getByRole('checkbox', { name }).click();
    await press(sheet(page), 'Save');
    await press(sheet(page), 'Close');
    await saveRecord(page);
    await shows(figure(page, 'Total'), '₹1,800.00');

    // A pen has a discount of 5. Three scans of it reach the quantity for the wholesale price.
    await page.goto('/sales');
    await press(page, 'New sale bill');
    await button(page, 'Add item').waitFor();
    await scan(page, 'PEN1', 'PEN1', 'PEN1');
    await button(page, /^Pen, 3 ×/).waitFor();

    // A customer owes 5,000. He is first marked as a supplier by mistake, then as both.
    await page.goto('/parties');
    await press(page, 'New party');
    await fill(page, { 'Party name': 'Chetan', 'Opening balance': '5000' });
    await choose(page, 'Supplier');
    await choose(page, 'Both');
    await press(page, 'Save');
    await shows(page, 'Chetan');
    const opening =
      "SELECT debit_minor FROM journal_lines WHERE account_code = 'AR' AND party_id IN (SELECT id FROM parties WHERE name = 'Chetan')";
    await expect.poll(() => rowsOn(page, opening)).toEqual([{ debit_minor: 500_000 }]);
  }, 240_000);
});
