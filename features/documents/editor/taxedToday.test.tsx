/*
 * Checks which tax rates a document gets when it is made from an earlier one after the rates, the
 * party's state or the shop's GST setting have changed. The usual path is `openShop`, `write` at
 * 18%, a change such as `lowerRates`, and then `total` of the form that a copy or a conversion
 * opens. Bills, purchases and expenses take the current tax, while returns keep the old one, and
 * choices made by hand survive. `forgetTaxes` repeats some checks on documents without the stored
 * basis of their taxes. The totals come from goods of 1000 and, where `write` is used, freight of
 * 100.
 */
import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import type { CompanyDatabase } from '@/data/store/database';
import { line } from '@/data/testing/books';
import { addRow, addSetting, shop } from '@/data/testing/company';
import type { DocType } from '@/domain/documents/documentTypes';
import { toDecimal } from '@/domain/money/decimal';
import type { EditorTarget } from './editorTarget';
import type { EditorLine } from './state/editorLine';
import { openCounter } from './testing';
import type { DocumentEditor } from './useDocumentEditor';

/**
 * Returns JSON text and not an array, because the setting holds its list of charges as a string.
 */
const freight = (rate: string) => JSON.stringify([{ name: 'Freight', on: true, sac: '9965', rate }]);

const settings = {
  ...{ 'txn.orders': true, 'txn.estimate': true, 'txn.proforma': true, 'txn.challan': true },
  ...{ 'sale.additional_charges': true, 'sale.charges': freight('18'), 'sale.round_off': false },
};

/**
 * Names the document to write first, its party, and the target that opens the next document from
 * the saved id.
 */
type Way = readonly [docType: DocType, partyId: string, onward: (id: string) => Partial<EditorTarget>];

/**
 * Converts the source into a document of the given type, whereas `copyOf` below duplicates it.
 * Both take the type first, so that the table can hold them before any id exists.
 */
const billOf = (docType: DocType) => (id: string) => ({ docType, from: { sources: [id] } });
const copyOf = (docType: DocType) => (id: string) => ({ docType, copyOf: id });

const ways: Readonly<Record<string, Way>> = {
  'a duplicate of a sale': ['sale', shop.customer, copyOf('sale')],
  'the bill of an order': ['sale_order', shop.customer, billOf('sale')],
  'the bill of an estimate': ['estimate', shop.customer, billOf('sale')],
  'the bill of a proforma': ['proforma', shop.customer, billOf('sale')],
  'the bill of a challan': ['challan', shop.customer, billOf('sale')],
  'a duplicate of a purchase': ['purchase', shop.supplier, copyOf('purchase')],
  'the bill of a purchase order': ['purchase_order', shop.supplier, billOf('purchase')],
};

/** A shop whose soap costs 100. Soap and freight have 18% GST until `lowerRates` makes it 5%. */
async function openShop() {
  const counter = await openCounter({ settings });
  const { db } = counter;
  // Round prices make the totals easy to check: ten soaps and freight come to 1100, which is 1298
  // with 18% and 1155 with 5%.
  await db.execute("UPDATE items SET sale_price = '100', purchase_price = '100' WHERE id = 'soap'");
  await addRow(db, 'tax_groups', { id: 'gst-5', name: 'GST@5%', is_system: 1, exempt: 0 });
  // The 5% is made of two halves, 2.5% CGST and 2.5% SGST, each with its own rate and its
  // membership in the group.
  for (const component of ['cgst', 'sgst']) {
    await addRow(db, 'tax_rates', { id: component, name: component, component, percent: '2.5', is_system: 1 });
    await addRow(db, 'tax_group_members', { id: component, group_id: 'gst-5', rate_id: component });
  }
  return {
    ...counter,
    async lowerRates() {
      // Changes the item and the charge but no stored document, so a document written earlier
      // still has its 18%.
      await db.execute("UPDATE items SET tax_group_id = 'gst-5', gst_rate = '5' WHERE id = 'soap'");
      // `freight` has already returned JSON text. It is encoded once more because the `value`
      // column holds JSON, and the setting itself is a string.
      const charges = JSON.stringify(freight('5'));
      await db.execute("UPDATE company_settings SET value = ? WHERE key = 'sale.charges'", [charges]);
    },
    /** Enters and saves ten soaps at 100, with freight of 100. */
    async write(docType: DocType, partyId: string, more: (editor: DocumentEditor) => void = () => undefined) {
      const editor = await counter.open({ docType });
      await editor.pickParty(partyId);
      await editor.add(shop.soap, { qty: '10' });
      await editor.work((e) => e.setCharge('Freight', '100'));
      // Runs last, so `more` can rely on the soap line and the freight being there.
      await editor.work(more);
      const saved = await editor.save();
      editor.close();
      if (!saved.ok) throw new Error(`${saved.message}`);
      return saved.id;
    },
    async total(target: Partial<EditorTarget>) {
      const editor = await counter.open(target);
      const { summary, isDirty } = editor.now();
      editor.close();
      // A form that has just been opened must not count as edited, even if its taxes differ from
      // those of its source. Returning 'changed' instead of a total makes every comparison fail in
      // that case.
      return isDirty ? 'changed' : summary?.grandTotal.value;
    },
  };
}

/** Removes the data that the taxes of a document were based on, since older app versions did not store it. */
async function forgetTaxes({ db }: { db: CompanyDatabase }) {
  // The state of the party is stored on the document and the tax of the item on each line, so both
  // tables need the change.
  await db.execute("UPDATE invoices SET agreed = json_remove(agreed, '$.partyState')");
  await db.execute("UPDATE invoice_lines SET agreed = json_remove(agreed, '$.itemTax')");
}

/**
 * Finds the line's key when the step runs and not when `taxOf` is called, since the key is not
 * known before the line exists.
 */
const taxOf = (at: number, choice: string) => (e: DocumentEditor) => e.setLineTax(`${e.state.lines[at]?.key}`, choice);

test.each(Object.entries(ways))('%s has the taxes of its own date', async (_, [docType, partyId, onward]) => {
  const counter = await openShop();
  const followed = await counter.write(docType, partyId);
  const untaxed = await counter.write(docType, partyId, taxOf(0, ''));
  const withTax = await counter.write(docType, partyId, (e) => {
    // The price is set after the switch to prices with tax, so that 100 is the price including tax
    // whatever the switch does to the earlier figure.
    e.priceMode.set(true);
    e.dispatch({ type: 'setLine', key: `${e.state.lines[0]?.key}`, patch: { unitPrice: '100' } });
  });
  await counter.lowerRates();
  // The form uses the lowered rates only a moment after `lowerRates` has written them.
  await waitFor(async () => expect(await counter.total(onward(followed))).toBe('1155.00'));
  // The soap stays untaxed at 1000, while the freight follows the new rate and comes to 105.
  expect(await counter.total(onward(untaxed)), 'a tax that was chosen by hand').toBe('1105.00');
  // The prices include the tax, so a lower rate changes the share of tax within them but not the
  // 1100 that the customer pays.
  expect(await counter.total(onward(withTax)), 'a price with tax').toBe('1100.00');
  await forgetTaxes(counter);
  expect(await counter.total(onward(followed)), 'of an older version').toBe('1155.00');
  expect(await counter.total(onward(untaxed)), 'of an older version').toBe('1105.00');
});

test('a document made from another has its party’s current state as place of supply, unless the user had chosen one', async () => {
  const counter = await openShop();
  const { db } = counter;
  const order = await counter.write('sale_order', shop.customer);
  // The state is set by hand and differs from the one the parties get below, so the test can tell
  // a choice from a value that was merely taken from the party.
  const fromBihar = (e: DocumentEditor) => e.dispatch({ type: 'set', field: 'placeOfSupply', value: '10' });
  const chosen = await counter.write('sale_order', shop.customer, fromBihar);
  const bought = await counter.write('purchase_order', shop.supplier);
  // A date far ahead makes the change of state later than any order here, which matters once the
  // stored state is gone and the dates have to decide.
  await db.execute("UPDATE parties SET state_code = '29', updated_at = '2999-01-01'");
  // Edits the order's notes after the party's state was changed. The order must still count as written before that
  // change.
  const notedOrder = await counter.open({ id: order });
  await notedOrder.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'Soon' }));
  await notedOrder.save();

  const taxesOf = async (id: string, docType: DocType = 'sale') => {
    const editor = await counter.open(billOf(docType)(id));
    const { state, summary } = editor.now();
    editor.close();
    return [state.placeOfSupply, summary?.igst?.value, summary?.cgst?.value];
  };
  // Goods and freight of 1100 at 18% give a tax of 198. It is all IGST, because the place of
  // supply is now another state than the shop's.
  const far = ['29', '198.00', '0.00'];
  expect(await taxesOf(order)).toEqual(far);
  expect(await taxesOf(bought, 'purchase')).toEqual(far);
  expect(await taxesOf(chosen)).toEqual(['10', '198.00', '0.00']);
  await forgetTaxes(counter);
  expect(await taxesOf(order), 'of an older version').toEqual(far);
  // The parties now count as unchanged since before the orders were written. An order whose place
  // differs from the party's state can then only have got it from the user, so 10 is kept.
  await db.execute("UPDATE parties SET updated_at = '2000-01-01'");
  expect(await taxesOf(chosen), 'of an older version, and the customer as he was').toEqual(['10', '198.00', '0.00']);
});

test('an order from when the shop charged no GST is billed with GST once it does', async () => {
  const counter = await openShop();
  const charges = (on: boolean) =>
    counter.db.execute("UPDATE company_settings SET value = ? WHERE key = 'tax.gst_enabled'", [`${on}`]);
  // Adds the row that `charges` updates later; without it, that UPDATE would match nothing and GST
  // would not be switched on.
  await addSetting(counter.db, 'tax.gst_enabled', false);
  const order = await counter.write('sale_order', shop.customer);
  const copy = await counter.open(copyOf('sale_order')(order));
  const copied = await copy.save();
  await charges(true);
  // Covers a copy saved without GST as well as the order itself. Both are billed at 1100 plus 18%,
  // which is 1298.
  for (const id of [order, copied.ok ? copied.id : '']) {
    await waitFor(async () => expect(await counter.total(billOf('sale')(id))).toBe('1298.00'));
  }
});

test('if the bill comes to less than the advance of its order, the refusal names a way that does not change the order’s month', async () => {
  const counter = await openShop();
  const { db } = counter;
  const { finalizer } = counter.data;
  // Each order comes to 1180 and is paid in full in advance. After `lowerRates` its bill is 1050,
  // so the advance is 130 too high.
  const ordered = { docDate: '2025-03-20', lines: [line('plain', '10', { taxGroupId: 'gst-18' })] };
  const paidIn = (mode: 'cash' | 'cheque') => ({ receivedRows: [{ id: 'row', mode, amountMinor: 118_000n }] });
  for (const docType of ['sale_order', 'purchase_order'] as const) {
    await counter.book(docType, docType, { ...ordered, ...paidIn('cash') });
  }
  const { orgId, companyId, bankId: toBankAccountId } = shop;
  const deposit = { orgId, companyId, toBankAccountId, kind: 'cheque_deposit', amountMinor: 118_000n } as const;
  for (const [sourceId, date] of [
    ['cheque', '2025-03-20'],
    ['cheque of today', todayIso()],
  ] as const) {
    // `docDate` must come after the spread of `ordered`, which has a date of its own that would
    // otherwise win.
    await counter.book(sourceId, 'sale_order', { ...ordered, ...paidIn('cheque'), docDate: date });
    // Ties the deposit to the order's payment row. From here on the cheque is at the bank, which
    // leads to another refusal than cash does.
    await finalizer.saveTransfer({ ...deposit, date, cheque: { sourceId, rowId: 'row' } });
  }
  await counter.lowerRates();

  // Returns null if the bill could be saved, and the message key if not. The optional patch
  // changes the first line before saving.
  const refusal = async (id: string, docType: DocType = 'sale', patch: Partial<EditorLine> = {}) => {
    const editor = await counter.open(billOf(docType)(id));
    await editor.patch(0, patch);
    const saved = await editor.save();
    editor.close();
    return saved.ok ? null : saved.message;
  };
  expect(await refusal('sale_order')).toBe('src_err_advanceOfPast');
  expect(await refusal('purchase_order', 'purchase')).toBe('src_err_advanceOfPast');
  expect(await refusal('cheque')).toBe('src_err_advanceAtBank');
  expect(await refusal('cheque of today')).toBe('src_err_advanceAtBank');
  // Half the quantity does not change the answer for a deposited cheque, nor does the order's
  // date.
  expect(await refusal('cheque of today', 'sale', { qty: '5' })).toBe('src_err_advanceAtBank');
  // Five pieces would come to 590 even with the old 18%, far below the advance of 1180. The tax is
  // not the cause here, so the message is a different one.
  expect(await refusal('sale_order', 'sale', { qty: '5' })).toBe('src_err_advanceAboveTotal');

  // Follows the way out for a cash advance: cancel the order, copy it and bill the copy. The copy
  // has no advance, so nothing exceeds the 1050 of its bill.
  await finalizer.cancelInvoice('sale_order', 'Lower tax');
  const copiedOrder = await counter.open(copyOf('sale_order')('sale_order'));
  const saved = await copiedOrder.save();
  expect(await refusal(saved.ok ? saved.id : '')).toBeNull();
  // A single row also proves that none of the refused saves above left a finalized sale behind.
  expect(await counter.bills('grand_total_minor, received_minor')).toEqual([
    { grand_total_minor: 105_000, received_minor: 0 },
  ]);

  // Does what the refusal `src_err_advanceAtBank` advises: bills the order with its old tax, converts that bill to a
  // return, and copies the order. The copy has today's tax.
  const asOrdered = await counter.open(billOf('sale')('cheque'));
  // With 18% chosen by hand the bill is 1180 again, equal to the advance, and can be saved.
  await asOrdered.work(taxOf(0, 'gst-18'));
  const billed = await asOrdered.save();
  const returned = await counter.open({ docType: 'credit_note', returnOf: billed.ok ? billed.id : '' });
  expect(await returned.save()).toMatchObject({ ok: true });
  expect(await counter.total(copyOf('sale_order')('cheque'))).toBe('1050.00');
  // None of these steps may have amended a document dated before April 2025, as that would alter a
  // month that is over.
  expect(
    await db.getAll("SELECT number FROM invoices WHERE doc_date < '2025-04-01' AND amended_at IS NOT NULL"),
  ).toEqual([]);
});

test.each(['credit_note', 'debit_note'] as const)(
  'a copy of a %s keeps the tax of the returned goods',
  async (docType) => {
    const counter = await openShop();
    const note = await counter.write(docType, docType === 'credit_note' ? shop.customer : shop.supplier);
    await counter.lowerRates();
    // Unlike the copies in `ways`, this one stays at 1298 after the rates were lowered, since a
    // return has to reverse the tax that was charged on the goods.
    expect(await counter.total(copyOf(docType)(note))).toBe('1298.00');
  },
);

test.each([
  ['1000', 'without tax', false],
  ['1050', 'with tax', true],
])('a copy of an expense of ₹%s %s has the current tax', async (price, _, priceInclusive) => {
  const counter = await openShop();
  const { expenseItems } = counter.data.repos;
  const { orgId, companyId, rentAccount } = shop;
  const fields = { name: 'Internet', price: toDecimal(price), priceInclusive, taxGroupId: 'gst-18' };
  const id = await expenseItems.save({ orgId, companyId, fields });
  const editor = await counter.open({ docType: 'expense' });
  // The rows of expense items are awaited after the search is opened, because the next step picks
  // from them and would pick nothing from an empty list.
  await editor.work((e) => e.setItemSearchOpen(true));
  await waitFor(() => expect(editor.now().expenseItems.rows).toHaveLength(1));
  await editor.work((e) => {
    e.expense.setCategory(rentAccount);
    for (const item of e.expenseItems.rows) e.expenseItems.pick(e.quick.key, item);
  });
  const saved = await editor.save();
  // Passing the `id` changes the existing item, and just its tax group; the name and price stay as
  // they were saved.
  await expenseItems.save({ orgId, companyId, id, fields: { taxGroupId: 'gst-5' } });
  expect(await counter.total(copyOf('expense')(saved.ok ? saved.id : ''))).toBe('1050.00');
});
