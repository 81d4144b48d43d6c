import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { shop } from '@/data/testing/company';
import { gstOfMonth } from '@/service/reports/testing/gstOfMonth';
import { openTestDevice } from '@/service/testing/testDevice';
import { openTestShop } from '@/service/testing/testShop';
import type { EditorTarget } from './editorTarget';
import { openCounter } from './testing';

const freight = (rate: string) => JSON.stringify([{ name: 'Freight', on: true, sac: '9965', rate }]);

const settings = {
  ...{ 'txn.orders': true, 'txn.estimate': true, 'txn.challan': true },
  ...{ 'sale.additional_charges': true, 'sale.round_off': false, 'sale.charges': freight('18') },
};

/** A shop with two devices. Soap is sold at 100 and bought at 60. It has 18% GST, like its freight. */
async function openQuarter() {
  const service = await openTestShop();
  for (const [key, value] of Object.entries(settings)) service.set(key, value);
  service.write('items', shop.soap, { sale_price: '100' });
  service.write('tax_groups', 'gst-5', { name: 'GST@5%', is_system: 1, exempt: 0 });
  for (const component of ['cgst', 'sgst']) {
    service.write('tax_rates', component, { name: component, component, percent: '2.5', is_system: 1 });
    service.write('tax_group_members', component, { group_id: 'gst-5', rate_id: component });
  }
  const openPhone = async (name: string) => {
    const device = await openTestDevice(service, name);
    await device.pull();
    return { device, counter: await openCounter({ device, minutesSinceSync: 1 }) };
  };
  const [owner, clerk] = [await openPhone('counter1'), await openPhone('counter2')];

  /** Uploads and downloads on both devices, so that each has what the other has done. */
  async function sync() {
    for (const { device } of [owner, clerk]) await device.push();
    for (const { device } of [owner, clerk]) await device.pull();
    expect(service.refusals()).toEqual([]);
  }
  return { service, owner, clerk, sync };
}

type Phone = Awaited<ReturnType<typeof openQuarter>>['owner'];

interface Typed {
  readonly partyId?: string;
  readonly soaps?: string;
  readonly freight?: string;
  /** Quantity of the first line. */
  readonly qty?: string;
}

/** Enters and saves a document in the form, as a user does. */
async function write({ counter }: Phone, date: string, target: Partial<EditorTarget>, typed: Typed) {
  const editor = await counter.open(target);
  await editor.work((e) => e.setDate(date));
  if (typed.partyId) await editor.pickParty(typed.partyId);
  if (typed.soaps) await editor.add(shop.soap, { qty: typed.soaps });
  if (typed.freight) await editor.work((e) => e.setCharge('Freight', `${typed.freight}`));
  if (typed.qty) await editor.patch(0, { qty: typed.qty });
  const saved = await editor.save();
  const total = editor.now().summary?.grandTotal.value;
  editor.close();
  return { id: saved.ok ? saved.id : '', total: saved.ok ? total : saved.message };
}

/** Waits until the form uses the new settings, which it reads a moment after they were downloaded. */
const usesNewRates = ({ counter }: Phone) =>
  waitFor(async () => {
    const editor = await counter.open();
    await editor.work((e) => e.setCharge('Freight', '100'));
    const { summary } = editor.now();
    editor.close();
    expect(summary?.grandTotal.value).toBe('105.00');
  });

test('tax rates change on 1 April: all bills, returns and accounts match those computed by hand', async () => {
  const { service, owner, clerk, sync } = await openQuarter();
  const totals: Record<string, string | null | undefined> = {};
  const on =
    (date: string) =>
    async (name: string, phone: Phone, target: Partial<EditorTarget>, typed: Typed = {}) => {
      const { id, total } = await write(phone, date, target, typed);
      totals[name] = total;
      return id;
    };
  const [asha, mills] = [{ partyId: shop.customer }, { partyId: shop.supplier }];

  const inMarch = on('2026-03-10');
  const stock = await inMarch('stock', owner, { docType: 'purchase' }, { ...mills, soaps: '100' });
  const sale = await inMarch('sale', owner, {}, { ...asha, soaps: '10', freight: '50' });
  const order = await inMarch('order', owner, { docType: 'sale_order' }, { ...asha, soaps: '10', freight: '50' });
  const estimate = await inMarch('estimate', owner, { docType: 'estimate' }, { partyId: shop.farCustomer, soaps: '5' });
  const challan = await inMarch('challan', clerk, { docType: 'challan' }, { ...asha, soaps: '2' });
  const wanted = await inMarch('wanted', clerk, { docType: 'purchase_order' }, { ...mills, soaps: '50' });
  await sync();

  await clerk.device.items.setGstFields(shop.soap, { tax: { groupId: 'gst-5', gstRate: '5', cessRate: '0' } });
  service.set('sale.charges', freight('5'));
  await sync();
  for (const phone of [owner, clerk]) await usesNewRates(phone);

  const inApril = on('2026-04-02');
  const billOf = (id: string) => ({ from: { sources: [id] } });
  await inApril('bill of the order', clerk, billOf(order));
  const far = await inApril('bill of the estimate', owner, billOf(estimate));
  await inApril('bill of the challan', owner, billOf(challan));
  await inApril('duplicate of the sale', clerk, { copyOf: sale });
  await inApril('bill of what was wanted', clerk, { docType: 'purchase', ...billOf(wanted) });
  await inApril('4 of the sale back', owner, { docType: 'credit_note', returnOf: sale }, { qty: '4' });
  await sync();

  const inMay = on('2026-05-04');
  await inMay('all of the estimate back', clerk, { docType: 'credit_note', returnOf: far });
  await inMay('new sale', owner, {}, { ...asha, soaps: '3' });
  await inMay('the same stock', owner, { docType: 'purchase', copyOf: stock });
  await sync();

  expect(totals).toEqual({
    stock: '7080.00', // 6000 + 18%
    sale: '1239.00', // 1050 + 18%
    order: '1239.00',
    estimate: '590.00', // 500 + 18%
    challan: '236.00', // 200 + 18%
    wanted: '3540.00', // 3000 + 18%
    'bill of the order': '1102.50', // 1050 + 5%
    'bill of the estimate': '525.00',
    'bill of the challan': '210.00',
    'duplicate of the sale': '1102.50',
    'bill of what was wanted': '3150.00',
    '4 of the sale back': '472.00', // 400 + 18%
    'all of the estimate back': '525.00',
    'new sale': '315.00',
    'the same stock': '6300.00',
  });
  expect(await gstOfMonth(owner.device.db, '2026-03')).toEqual({
    gstr3b: [
      [1050, 94.5, 94.5, 0],
      [0, 540, 540, 0],
    ],
    consumers: [[18, 1050, 94.5]],
    registered: [],
    accounts: { GST_IN_CGST: -540, GST_OUT_CGST: 94.5, PURCHASES: -6000, SALES: 1000 },
  });
  // Sales: 1050 + 500 + 200 + 1050 - 400. CGST and SGST: 26.25 + 5 + 26.25 - 36 each.
  expect(await gstOfMonth(owner.device.db, '2026-04')).toEqual({
    gstr3b: [
      [2400, 21.5, 21.5, 25],
      [0, 75, 75, 0],
    ],
    consumers: [
      [5, 2300, 57.5],
      [18, -400, -36],
    ],
    registered: [525],
    accounts: { GST_IN_CGST: -75, GST_OUT_CGST: 21.5, GST_OUT_IGST: 25, PURCHASES: -3000, SALES: 2300 },
  });
  expect(await gstOfMonth(owner.device.db, '2026-05')).toEqual({
    gstr3b: [
      [-200, 7.5, 7.5, -25],
      [0, 150, 150, 0],
    ],
    consumers: [[5, 300, 7.5]],
    registered: [525],
    accounts: { GST_IN_CGST: -150, GST_OUT_CGST: 7.5, GST_OUT_IGST: -25, PURCHASES: -6000, SALES: -200 },
  });
}, 60_000);
