import { renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { settingRows } from '@/core/settings/settingRows';
import { line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { SettingsRegistry, type SettingValues } from '@/domain/settings/settingsRegistry';
import { blankEditor } from '../documents/editor/state/editorState';
import { type EditorFields, editorFields } from '../documents/editor/view/editorFields';
import { shownItemFields } from '../items/editor/shownItemFields';
import { useSampleModel, useSamplePrintModel } from '../printing/model/sampleBill';
import { usePrintModel } from '../printing/model/usePrintModel';
import { receiptRenderer } from '../printing/output/receiptOutput';
import { defaultPrinterConfig } from '../printing/printer/printerConfig';
import { openPrintShop, twoSoaps } from '../printing/testing';
import { saleSettingsOf } from '../shared/documents/saleSettings';
import { pageBlocks, receiptBlocks } from './printing/printChoices';

const allOn: SettingValues = Object.fromEntries(
  SettingsRegistry.defs.map(({ key, type, defaultValue }) => [key, type === 'bool' || defaultValue]),
);

/** A value of the setting that it does not have in `allOn`. */
function otherValue(key: string) {
  const { type, options = [], defaultValue, max = 0 } = SettingsRegistry.lookup(key) ?? {};
  return type === 'bool'
    ? false
    : type === 'int'
      ? max
      : (options.findLast((option) => option !== defaultValue) ?? 'Other');
}

const changedFields = <Fields extends object>(before: Fields, after: Fields) =>
  (Object.keys(before) as (keyof Fields)[]).filter((name) => before[name] !== after[name]);

test.each<[string, (keyof EditorFields)[]]>([
  ['tax.gst_enabled', ['placeOfSupply', 'gst', 'hsn', 'cess', 'itemWiseTax']],
  ['tax.additional_cess', ['cess']],
  ['tax.place_of_supply', ['placeOfSupply']],
  ['sale.billing_name', ['billingName']],
  ['sale.po_details', ['po']],
  ['sale.eway_bill', ['ewayBill']],
  ['sale.time_on_txn', ['time']],
  ['sale.due_dates', ['dueDate', 'paymentTerms']],
  ['sale.terms', ['terms']],
  ['sale.transport', ['transport']],
  ['sale.additional_charges', ['charges']],
  ['sale.txn_discount', ['docDiscount']],
  ['sale.free_qty', ['freeQty']],
  ['item.barcode_scan', ['barcode', 'directBarcodeScan']],
  ['item.stock_maintenance', ['stock']],
  ['item.description', ['description']],
  ['item.item_wise_tax', ['itemWiseTax']],
  ['item.item_wise_discount', ['discount']],
  ['godown.enabled', ['godown']],
])('%s off takes %j from the form of a sale', (key, gone) => {
  const state = blankEditor({ docType: 'sale', branchId: '', today: '', stateCode: '27' });
  const facts = { registration: 'regular', branches: [1, 2], customDefs: [{ section: 'transport' }], converted: false };
  const fields = (settings: SettingValues) =>
    editorFields(state, {
      ...facts,
      settings: saleSettingsOf({ settings, loaded: true, company: null, costView: true }),
    });
  expect(changedFields(fields(allOn), fields({ ...allOn, [key]: false }))).toEqual(gone);
});

test.each([
  ['tax.hsn_enabled', ['hsn']],
  ['item.units', ['unit']],
  ['item.category', ['category']],
  ['item.description', ['description']],
  ['item.image', ['image']],
  ['item.item_wise_tax', ['taxGroup']],
  ['item.wholesale_price', ['wholesale']],
  ['item.stock_maintenance', ['stockSection', 'stockFields', 'location']],
  ['item_fields.mrp', ['mrp', 'taxOnMrp', 'saleFromMrp']],
  ['item_fields.tax_on_mrp', ['taxOnMrp']],
  ['item_fields.sale_price_from_mrp', ['saleFromMrp']],
  ['item_fields.location', ['location']],
])('%s off takes %j from the form of an item', (key, gone) => {
  const fields = (settings: SettingValues) =>
    shownItemFields(
      { kind: 'goods', trackStock: true },
      { settings, sellKind: 'both', savedKind: null, cost: true, customFields: false },
    );
  expect(changedFields(fields(allOn), fields({ ...allOn, [key]: false }))).toEqual(gone);
});

const pageKeys = Object.values(pageBlocks).flat();
const receiptKeys = Object.values(receiptBlocks).flat();

test('every setting of page and receipt has a row or a control of its own', () => {
  const left = (group: string, shown: readonly string[]) =>
    settingRows(group, {}, { canManage: true })
      .map(({ key }) => key)
      .filter((key) => !shown.includes(key));
  expect(left('print', pageKeys)).toEqual(['print.theme', 'print.accent', 'print.doc_titles', 'print.item_columns']);
  expect(left('thermal', receiptKeys)).toEqual(['thermal.item_columns']);
});

test('every row of the page changes a printed bill, and every row of the receipt a receipt', async () => {
  const { data, wrapper, bill, set } = await openPrintShop({ settings: allOn });
  const { db, repos, orgId, companyId } = data;
  await db.execute("UPDATE firms SET address = 'Temple Road', phone = '98765', email = 'a@b.in'");
  await repos.printing.saveAsset({ orgId, companyId, kind: 'logo', data: 'iVBORw0KGgo=', width: 1, height: 1 });
  const lines = [{ ...twoSoaps, qty: toDecimal('20'), discountPct: toDecimal('10') }];
  const taxed = await bill('sale', { partyId: shop.customer, lines });
  const untaxed = await bill('sale', {
    partyId: shop.customer,
    lines: [line('plain', '1', { gstRate: toDecimal('0') })],
  });
  await db.execute("UPDATE invoices SET notes = 'Fragile', terms_text = 'No returns'");

  const { result } = renderHook(
    () => ({
      bills: [usePrintModel(taxed), usePrintModel(untaxed)],
      sample: useSamplePrintModel(),
      ...useSampleModel(),
    }),
    { wrapper },
  );
  await waitFor(() => expect(result.current.bills.map(({ ready }) => ready)).toEqual([true, true]));

  // Only the sample has batches and serial numbers.
  const printed = (key: string) => {
    const { bills, sample, settings } = result.current;
    if (pageBlocks.itemDetails.includes(key)) return sample.html;
    if (receiptBlocks.itemDetails.includes(key)) return JSON.stringify(sample.receipt);
    if (key.startsWith('print.')) return bills.map((one) => one.html()?.replace(' expand"', '"')).join();
    const { printable, receipt } = bills[0] ?? {};
    const text = receipt?.();
    const bytes = text && receiptRenderer(defaultPrinterConfig, settings).render(text);
    return `${bytes} ${printable?.rollPage(settings.receipt, { paper: 'mm80', textSize: settings.thermal.textSize })}`;
  };
  async function store(key: string, value: SettingValues[string] = null) {
    await set({ [key]: value });
    await waitFor(() => expect(result.current.settings.values[key]).toBe(value), { interval: 5, timeout: 10_000 });
  }

  const withoutEffect = [];
  for (const key of [...pageKeys, ...receiptKeys]) {
    const before = printed(key);
    await store(key, otherValue(key));
    if (printed(key) === before) withoutEffect.push(key);
    await store(key, allOn[key]);
  }
  // The first only names a class that no style knows; the second chooses between the two ways of printing a receipt.
  expect(withoutEffect).toEqual(['print.expand_table', 'thermal.printing_type']);
}, 60_000);
