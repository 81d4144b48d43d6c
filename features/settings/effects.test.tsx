import { renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { defaultPrinterConfig } from '@/core/settings/printerConfig';
import { settingRows } from '@/core/settings/settingRows';
import { line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { SettingsRegistry, type SettingValues } from '@/domain/settings/settingsRegistry';
import { blankEditor } from '../documents/editor/state/editorState';
import { openCounter } from '../documents/editor/testing';
import { useDocumentEditor } from '../documents/editor/useDocumentEditor';
import { type EditorFields, editorFields } from '../documents/editor/view/editorFields';
import { useDocAccess } from '../documents/useDocAccess';
import { shownItemFields } from '../items/editor/shownItemFields';
import { itemFieldLabels } from '../items/itemFieldLabels';
import { usePartyEditor } from '../parties/editor/usePartyEditor';
import { usePaymentEditor } from '../payments/editor/usePaymentEditor';
import { useSampleModel, useSamplePrintModel } from '../printing/model/sampleBill';
import { usePrintModel } from '../printing/model/usePrintModel';
import { receiptRenderer } from '../printing/output/receiptOutput';
import { openPrintShop, twoSoaps } from '../printing/testing';
import { saleSettingsOf } from '../shared/documents/saleSettings';
import { batchSerialSettings } from '../stock/tracking/trackingSettings';
import { pageBlocks, receiptBlocks } from './printing/printChoices';

const allOn: SettingValues = Object.fromEntries(
  SettingsRegistry.defs.map(({ key, type, defaultValue }) => [key, type === 'bool' || defaultValue]),
);

/** A value of the setting other than the one in `allOn`. */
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
])('without %s, the form of a sale has no %j', (key, gone) => {
  const state = blankEditor({ docType: 'sale', branchId: '', today: '', stateCode: '27' });
  const facts = {
    can: () => true,
    registration: 'regular',
    branches: [1, 2],
    customDefs: [{ section: 'transport' }],
    converted: false,
  };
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
  ['item_fields.mrp', ['mrp', 'taxOnMrp', 'saleFromMrp', 'mrpDiscounts']],
  ['item_fields.tax_on_mrp', ['taxOnMrp']],
  ['item_fields.sale_price_from_mrp', ['saleFromMrp', 'mrpDiscounts']],
  ['item_fields.location', ['location']],
])('without %s, the form of an item has no %j', (key, gone) => {
  const fields = (settings: SettingValues) =>
    shownItemFields(
      { kind: 'goods', trackStock: true },
      { settings, sellKind: 'both', savedKind: null, cost: true, customFields: false },
    );
  expect(changedFields(fields(allOn), fields({ ...allOn, [key]: false }))).toEqual(gone);
});

test.each([
  ['item.description_label', ['description']],
  ['item_fields.mrp_label', ['mrp']],
  ['item_fields.model_no_label', ['modelNo']],
  ['item_fields.size_label', ['size']],
])('%s renames %j of an item', (key, renamed) => {
  expect(changedFields(itemFieldLabels(allOn), itemFieldLabels({ ...allOn, [key]: 'Other' }))).toEqual(renamed);
});

test.each([
  ['batch_mrp', ['mrp', 'priceFromBatchMrp']],
  ['expiry_date', ['expiry']],
  ['mfg_date', ['mfg']],
  ['model_no', ['modelNo']],
  ['size', ['size']],
  ['expiry_format', ['expiryFormat']],
  ['mfg_format', ['mfgFormat']],
  ['batch_label', ['batchNo label']],
  ['expiry_label', ['expiry label']],
  ['mfg_label', ['mfg label']],
  ['model_no_label', ['modelNo label']],
  ['size_label', ['size label']],
  ['mrp_label', ['mrp label']],
  ['serial_label', ['serial label']],
])('item_fields.%s changes %j of a batch or a serial number', (name, changed) => {
  const key = `item_fields.${name}`;
  function facts(settings: SettingValues) {
    const { fields, labels, ...rest } = batchSerialSettings(settings);
    const named = Object.entries(labels).map(([field, label]) => [`${field} label`, label]);
    return { ...fields, ...rest, ...Object.fromEntries(named) };
  }
  expect(changedFields(facts(allOn), facts({ ...allOn, [key]: otherValue(key) }))).toEqual(changed);
});

const callbacks = { onClose() {}, onSaved() {} };

function useOpenForms(shipped: string, challan: string) {
  const party = usePartyEditor({ id: null }, callbacks).show;
  const sale = useDocumentEditor({ id: null, docType: 'sale' }, callbacks);
  const { may, needsReturnGoods } = useDocAccess();
  return {
    group: party.group,
    status: party.status,
    shipping: party.shipping,
    creditLimit: party.creditLimit,
    printedShipping: usePrintModel(shipped).html()?.includes('Gate 4'),
    estimate: may('create', 'estimate'),
    proforma: may('create', 'proforma'),
    saleOrder: may('create', 'sale_order'),
    purchaseOrder: may('create', 'purchase_order'),
    challan: may('create', 'challan'),
    goodsReturn: needsReturnGoods('challan'),
    challanAmount: usePrintModel(challan).html()?.includes('236.00'),
    billChequeDate: sale.received.postDated,
    paymentChequeDate: usePaymentEditor({ id: null }, callbacks).postDated,
  };
}

test('switching a setting off only removes its own fields from open forms', async () => {
  const { wrapper, bill, set } = await openPrintShop({ settings: allOn });
  const shipped = await bill('sale', { partyId: shop.customer, shippingAddress: 'Gate 4' });
  const challan = await bill('challan', { partyId: shop.customer });
  const { result } = renderHook(() => useOpenForms(shipped, challan), { wrapper });
  const gone = () => Object.entries(result.current).flatMap(([name, isShown]) => (isShown ? [] : [name]));
  const hasLost = (names: string[], key: string) =>
    waitFor(() => expect(gone(), key).toEqual(names), { interval: 5, timeout: 10_000 });

  const effects = {
    'party.grouping': ['group'],
    'party.status': ['status'],
    'party.shipping_address': ['shipping', 'printedShipping'],
    'party.print_shipping_address': ['printedShipping'],
    'party.credit_limit': ['creditLimit'],
    'txn.estimate': ['estimate'],
    'txn.proforma': ['proforma'],
    'txn.orders': ['saleOrder', 'purchaseOrder'],
    'txn.challan': ['challan'],
    'txn.challan_goods_return': ['goodsReturn'],
    'txn.challan_print_amount': ['challanAmount'],
    'cheque.post_dated': ['billChequeDate', 'paymentChequeDate'],
  };
  for (const [key, names] of Object.entries(effects)) {
    await hasLost([], key);
    await set({ [key]: false });
    await hasLost(names, key);
    await set({ [key]: true });
  }
}, 60_000);

test.each([
  ['sale.merge_same_item', [2, 1]],
  ['purchase.merge_same_item', [1, 2]],
])('with %s off, a soap added twice makes %j lines on a sale and on a purchase', async (key, expected) => {
  const counter = await openCounter({
    settings: { 'sale.merge_same_item': true, 'purchase.merge_same_item': true, [key]: false },
  });
  const lines = [];
  for (const docType of ['sale', 'purchase'] as const) {
    const editor = await counter.open({ docType });
    await editor.add(shop.soap);
    await editor.add(shop.soap);
    lines.push(editor.now().state.lines.length);
  }
  expect(lines).toEqual(expected);
});

const pageKeys = Object.values(pageBlocks).flat();
const receiptKeys = Object.values(receiptBlocks).flat();

test('every setting for printed pages and receipts has a row or another control', () => {
  const withoutControl = (group: string, shown: readonly string[]) =>
    settingRows(group, {}, { canManage: true })
      .map(({ key }) => key)
      .filter((key) => !shown.includes(key));
  expect(withoutControl('print', pageKeys)).toEqual([
    'print.theme',
    'print.accent',
    'print.doc_titles',
    'print.item_columns',
  ]);
  expect(withoutControl('thermal', receiptKeys)).toEqual(['thermal.item_columns']);
});

test('every page setting changes a printed bill, and every receipt setting a receipt', async () => {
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

  // In this test, only the sample bill has batches and serial numbers.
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
  // `expand_table` only adds a class that has no style. `printing_type` only chooses whether receipts are printed as
  // text or as pages.
  expect(withoutEffect).toEqual(['print.expand_table', 'thermal.printing_type']);
}, 60_000);
