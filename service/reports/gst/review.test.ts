/*
 * Runs the GST error check over a shop kept free of faults, breaks one thing at a time and
 * compares the complete list of findings. `soundShop` builds the books and returns `check`, which
 * asks the report for June 2025 and flattens its four tabs into strings such as `item hsn_empty`
 * or `invoice warning gstin_outdated`. The first two tests vary firms, items and parties; the
 * others follow bills and credit notes while the customer's registration changes. Within a test,
 * the books carry over from step to step, so the order of the saves matters.
 */
import { expect, test } from 'vitest';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import type { TableName } from '@/data/schema/schema';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import type { RowData } from '../../store/companyRows';
import { openShopOnFile, type Page } from '../testing/reportShop';

/**
 * The customer is in state 29 and the firm in state 27, so the sale is inter-state unless a test
 * changes the place of supply.
 */
const sound = { partyId: shop.farCustomer, placeOfSupply: '29' };
/**
 * Turns both concessions off, so that problems with units and an empty place of supply are
 * reported. Tests pass `{}` to see the result without these options.
 */
const strict = { units_as_others: false, empty_state_intra: false };
/**
 * Five crore is 50,000,000 rupees, or 5,000,000,000 in paise. This exact amount still belongs to
 * the lower band; one paisa more moves the firm to the upper one.
 */
const fiveCrore = 5_000_000_000;

/** A shop with one sale, in which the check finds nothing wrong. */
async function soundShop() {
  const books = await openShopOnFile();
  books.write('firms', shop.firmId, { aggregate_turnover_minor: fiveCrore });
  books.write('items', shop.soap, { hsn_sac: '3401', tax_group_id: 'gst-18' });
  books.write('units', 'heap', { code: 'HEAP', uqc: 'OTH' });
  books.write('tax_groups', 'exempt', { name: 'Exempt', exempt: 1 });
  const { invoiceId } = await books.finalizer.finalizeNew(documentInput('sale', sound));
  // Returns the findings in the order business, item, party, invoice. Each call also compares the
  // report's own counts with the findings, so every test that uses it covers the counts too.
  async function check(options: object = strict) {
    const params = { from: '2025-06-01', to: '2025-06-30', firm_id: shop.firmId };
    const review: Page = await (await books.ask('gstr1/gst-errors', { params, ...options })).json();
    // Firms and parties come without `warnings`, hence the default.
    const of = (tab: string, records: Page[]) =>
      records.flatMap(({ errors, warnings = [] }) => [
        ...errors.map((code: string) => `${tab} ${code}`),
        ...warnings.map((code: string) => `${tab} warning ${code}`),
      ]);
    // The turnover errors belong to the report and not to a firm. Wrapped as a record, they are
    // read like the errors of a firm and count towards the business tab.
    const found = [
      ...of('business', [{ errors: review.turnover_errors }, ...review.firms]),
      ...of('item', review.items),
      ...of('party', review.parties),
      ...of('invoice', review.invoices),
    ];
    // Warnings are listed but not counted, so they must be removed before the comparison with
    // `counts`.
    const errors = found.filter((each) => !each.includes('warning'));
    const counted = (tab: string) => [tab, errors.filter((each) => each.startsWith(tab)).length];
    expect(review.counts).toEqual({
      ...Object.fromEntries(['business', 'item', 'party', 'invoice'].map(counted)),
      total: errors.length,
    });
    // The firm must be listed even when it has no errors, unlike items, parties and invoices.
    expect(review.firms).toHaveLength(1);
    return found;
  }
  return { ...books, invoiceId, check };
}

test('errors in a firm, an item or a party are listed until they are corrected', async () => {
  const { check, write, row } = await soundShop();
  expect(await check()).toEqual([]);
  // Each fault must cause exactly one finding. The invalid GSTIN of the firm differs from a valid
  // one only in its last character, the check character. With turnover above five crore, it is the
  // item that fails: its code `3401` has four digits, which is enough only in the lower band.
  const faults: readonly (readonly [TableName, string, RowData, string])[] = [
    ['firms', shop.firmId, { aggregate_turnover_minor: null }, 'business turnover_empty'],
    ['firms', shop.firmId, { gstin: '27ABCDE1234F1Z1' }, 'business gstin_invalid'],
    ['firms', shop.firmId, { state_code: '29' }, 'business gstin_state_mismatch'],
    ['firms', shop.firmId, { state_code: null }, 'business state_missing'],
    ['firms', shop.firmId, { aggregate_turnover_minor: fiveCrore + 1 }, 'item hsn_digits_above_5cr'],
    ['items', shop.soap, { hsn_sac: ' ' }, 'item hsn_empty'],
    ['items', shop.soap, { hsn_sac: '34011' }, 'item hsn_digits_upto_5cr'],
    ['items', shop.soap, { unit_id: null }, 'item unit_missing'],
    ['items', shop.soap, { unit_id: 'heap' }, 'item unit_manual'],
    ['items', shop.soap, { tax_group_id: null }, 'item warning non_gst'],
    ['items', shop.soap, { tax_group_id: 'exempt' }, 'item warning non_gst'],
    ['parties', shop.farCustomer, { gstin: null }, 'party gstin_missing'],
    ['parties', shop.farCustomer, { gstin: '29ABC' }, 'party gstin_invalid'],
    ['parties', shop.farCustomer, { state_code: '27' }, 'party gstin_state_mismatch'],
    ['parties', shop.farCustomer, { state_code: '' }, 'party state_missing'],
  ];
  for (const [table, id, fault, code] of faults) {
    // Keeps the row as it was before the fault, so that writing it back removes the fault and the
    // next one starts from sound books.
    const before = row(table, id) ?? {};
    write(table, id, fault);
    expect(await check()).toEqual([code]);
    // Unit errors appear only under the strict options; by default the same item passes.
    if (code.includes('unit')) expect(await check({})).toEqual([]);
    write(table, id, before);
    expect(await check(), code).toEqual([]);
  }
});

test('a firm without a GSTIN is no error if another firm has one', async () => {
  const { ask, write } = await soundShop();
  // Gives the ids of the firms reported for a missing GSTIN, in the order of the report. A later
  // `from` in `asked` replaces the default one.
  const missing = async (asked: { firm_id?: string; from?: string }) => {
    const params = { from: '2025-06-01', to: '2025-07-31', ...asked };
    const { firms }: Page = await (await ask('gstr1/gst-errors', { params, ...strict })).json();
    return firms.filter(({ errors }: Page) => errors.includes('gstin_missing')).map(({ id }: Page) => id);
  };
  write('firms', shop.otherFirmId, { gstin: '' });
  expect(await missing({})).toEqual([]);
  expect(await missing({ firm_id: shop.firmId })).toEqual([]);
  // When this firm is checked alone, there is no other GSTIN to excuse the missing one.
  expect(await missing({ firm_id: shop.otherFirmId })).toEqual([shop.otherFirmId]);
  write('firms', shop.firmId, { gstin: '' });
  expect(await missing({}), 'what it billed while it had one is filed under that').toEqual([]);
  // The sale was made in June. A period from July contains no bill with the former GSTIN, so both
  // firms are reported.
  expect(await missing({ from: '2025-07-01' })).toEqual([shop.firmId, shop.otherFirmId]);
});

test('a bill with another GSTIN than its customer, and a return with another than its bill, are listed until they are saved again', async () => {
  const { check, db, finalizer, invoiceId } = await soundShop();
  // Saving the unchanged bill again copies the customer's current GSTIN to it.
  const saveBill = () => finalizer.amendInvoice(invoiceId, documentInput('sale', sound));
  const register = (gstType: string, gstin: string) =>
    db.execute('UPDATE parties SET gst_type = ?, gstin = ? WHERE id = ?', [gstType, gstin, shop.farCustomer]);
  await register('regular', '29ABCDE1234F2ZV');
  await saveBill();
  // A return takes its GSTIN from the bill it refers to, so bill and note agree at first.
  const note = documentInput('credit_note', { ...sound, refInvoiceId: invoiceId });
  const { invoiceId: noteId } = await finalizer.finalizeNew(note);
  expect(await check()).toEqual([]);

  // Only the bill is reported now: the note still agrees with its bill, and a note is compared
  // with that.
  await register('regular', '29ABCDE1234F1ZW');
  expect(await check()).toEqual(['invoice warning gstin_outdated']);
  // With the bill renewed, the warning moves to the note, which still has the former GSTIN until
  // it is saved too.
  await saveBill();
  expect(await check()).toEqual(['invoice warning gstin_not_of_bill']);
  await finalizer.amendInvoice(noteId, note);
  expect(await check()).toEqual([]);
  await register('unregistered', '');
  expect(await check(), 'a customer who has none any more takes none off a bill').toEqual([]);
});

test('a bill with returns, whose customer’s GSTIN is now of another state, is listed until the returns are deleted', async () => {
  const { check, db, finalizer, invoiceId } = await soundShop();
  const note = documentInput('credit_note', { ...sound, refInvoiceId: invoiceId });
  const { invoiceId: noteId } = await finalizer.finalizeNew(note);
  // The new GSTIN begins with 27, while the bill was made out for place 29. Because the bill has a
  // return, the finding is `gstin_state_returned`; without one it would be `gstin_outdated`, as in
  // the next test.
  await db.execute("UPDATE parties SET gstin = '27ABCDE1234F1Z0', state_code = '27' WHERE id = ?", [shop.farCustomer]);
  expect(await check()).toEqual(['invoice warning gstin_state_returned']);
  await finalizer.amendInvoice(invoiceId, documentInput('sale', sound));
  await finalizer.amendInvoice(noteId, note);
  expect(await check(), 'with the new GSTIN, but the old state').toEqual(['invoice warning gstin_state_returned']);
  // The return has to go first. Then the bill can move to place 27 without a finding, and a new
  // return is made out for the same place.
  await finalizer.deleteInvoice(noteId);
  await finalizer.amendInvoice(invoiceId, documentInput('sale', { ...sound, placeOfSupply: '27' }));
  await finalizer.finalizeNew(documentInput('credit_note', { ...sound, placeOfSupply: '27', refInvoiceId: invoiceId }));
  expect(await check()).toEqual([]);
});

test('a bill with the new GSTIN and the state of the former one is listed, unless the user has confirmed that state', async () => {
  const { check, db, finalizer, invoiceId } = await soundShop();
  await db.execute("UPDATE parties SET gstin = '27ABCDE1234F1Z0', state_code = '27' WHERE id = ?", [shop.farCustomer]);
  expect(await check()).toEqual(['invoice warning gstin_outdated']);
  // Saving renews the GSTIN but keeps place 29, so the warning changes from an outdated GSTIN to
  // an outdated state.
  await finalizer.amendInvoice(invoiceId, documentInput('sale', sound));
  expect(await check()).toEqual(['invoice warning gstin_state_outdated']);
  await finalizer.amendInvoice(invoiceId, documentInput('sale', { ...sound, placeConfirmed: true }));
  expect(await check()).toEqual([]);
  await finalizer.finalizeNew(documentInput('credit_note', { ...sound, refInvoiceId: invoiceId }));
  expect(await check(), 'also after goods were returned').toEqual([]);
});

test('a customer who registers after a sale causes no warning, and the return is filed in the same section as the sale', async () => {
  const { check, db, finalizer, run } = await soundShop();
  // Without a `partyId`, the bill goes to the default customer, who has no GSTIN at the time of
  // the sale.
  const toAsha = documentInput('sale', { lines: [line('plain', '2')] });
  const { invoiceId } = await finalizer.finalizeNew(toAsha);
  await db.execute("UPDATE parties SET gst_type = 'regular', gstin = '27ABCDE1234F1Z0' WHERE id = ?", [shop.customer]);
  // The customer is registered by now, but the note follows its bill and stays without a GSTIN.
  // That keeps it in `b2cs`, the section of the sale.
  const note = documentInput('credit_note', { refInvoiceId: invoiceId });
  const { invoiceId: noteId } = await finalizer.finalizeNew(note);
  expect(await check()).toEqual([]);
  const notes = { from: '2025-06-01', to: '2025-06-30', view: 'sale_return', section: 'b2cs' };
  expect((await run('gstr1', notes)).rows).toHaveLength(1);

  // Older versions of the app copied the customer's current GSTIN to a return, not that of its bill.
  await db.execute("UPDATE invoices SET buyer_gst_type = 'regular', buyer_gstin = '27ABCDE1234F1Z0' WHERE id = ?", [
    noteId,
  ]);
  expect(await check()).toEqual(['invoice warning gstin_not_of_bill']);
  await finalizer.amendInvoice(noteId, note);
  expect(await check()).toEqual([]);
});

test('errors in a bill are listed until they are corrected', async () => {
  const { check, write, finalizer, invoiceId } = await soundShop();
  const half = (kind: 'cgst' | 'sgst', rate: string) => ({ kind, rate: toDecimal(rate) });
  // Each entry replaces only some fields of the sound sale. The place stays 29 unless given, so
  // `gst` lines there are wrong for an inter-state sale, and `igst` is wrong once the place is 27.
  // In the unequal case, 12 and 6 still add up to 18; only the split is at fault. Two faulty lines
  // in one bill give the code once.
  const faults: readonly (readonly [Partial<DocumentInput>, string])[] = [
    [{ placeOfSupply: '' }, 'pos_empty'],
    [{ placeOfSupply: '27', lines: [line('plain', '1', { taxCode: 'igst' })] }, 'igst_intra'],
    [{ lines: [line('plain', '1', { taxCode: 'gst' }), line('plain', '2', { taxCode: 'gst' })] }, 'cgst_inter'],
    [
      { placeOfSupply: '27', lines: [line('plain', '1', { components: [half('cgst', '12'), half('sgst', '6')] })] },
      'cgst_sgst_unequal',
    ],
    [{ lines: [line('plain', '1', { gstRate: toDecimal('10') })] }, 'gst_rate_10'],
    [{ lines: [line('plain', '1', { itemId: null, description: 'Old crates' })] }, 'hsn_empty'],
    [{ lines: [line('plain', '1', { taxCode: 'none' })] }, 'warning non_gst'],
  ];
  // Called with `{}`, it saves the sound sale again and so removes the previous fault.
  const amend = (more: Partial<DocumentInput>) =>
    finalizer.amendInvoice(invoiceId, documentInput('sale', { ...sound, ...more }));
  for (const [fault, code] of faults) {
    await amend(fault);
    expect(await check()).toEqual([`invoice ${code}`]);
    await amend({});
    expect(await check(), code).toEqual([]);
  }
  // CGST and SGST fit a sale within the state, so a bill with an empty place passes when that
  // place is read as the firm's own state.
  await amend({ placeOfSupply: '', lines: [line('plain', '1', { taxCode: 'gst' })] });
  expect(await check({}), 'an empty place is the own state unless asked otherwise').toEqual([]);
  // Written straight to the row, because saving the bill would replace the GSTIN with the
  // customer's. The value fails the validity check and also differs from the customer's GSTIN,
  // hence two findings.
  write('invoices', invoiceId, { buyer_gstin: '29ABCDE1234F1Z1' });
  expect(await check({})).toEqual(['invoice gstin_invalid', 'invoice warning gstin_outdated']);
});
