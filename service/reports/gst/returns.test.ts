/*
 * Checks the GST returns end to end: bills are saved through the finalizer into a shop on file,
 * and the reports and exports are then asked for that shop's figures. `openReturns` gives the shop
 * and a `save` helper, and `tradeInJune` adds a fixed set of documents on which several tests base
 * their numbers. Those numbers depend on the order of the saves, since bills are numbered as they
 * are saved, so a new document in the middle would shift the expected values of more than one
 * test.
 */
import { expect, test } from 'vitest';
import type { DocumentInput, LineInput } from '@/data/finalizer/documents/documentInput';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { cellsIn, openShopOnFile, type Page, sheetsOf } from '../testing/reportShop';

const june = { from: '2025-06-01', to: '2025-06-30', firm_id: shop.firmId };
const kiran = '29ABCDE1234F1ZW';

async function openReturns() {
  const books = await openShopOnFile();
  books.write('items', shop.soap, { hsn_sac: '3401' });
  books.write('items', shop.oil, { hsn_sac: '1508' });
  // Rounding off is disabled, so totals such as 100000.01 keep their paise. `more` comes last and
  // may override it.
  const save = async (type: DocumentInput['docType'], more: Partial<DocumentInput> = {}) =>
    (await books.finalizer.finalizeNew(documentInput(type, { roundOff: false, ...more }))).invoiceId;
  return { ...books, save };
}

const exempt = line('oil', '1', { taxCode: 'exempt' });
/**
 * A charge without an item. Its 50 is taxed like the goods and shows up under the soap's HSN code
 * below.
 */
const charge: LineInput = {
  ...line('plain', '1', { unitPrice: '50' }),
  itemId: null,
  kind: 'charge',
  description: 'Packing',
};
const toKiran = { partyId: shop.farCustomer, placeOfSupply: '29' };
/** A bill to a consumer in another state, with exactly this total. */
const billOf = (unitPrice: string, docDate: string) => ({
  docDate,
  placeOfSupply: '29',
  lines: [line('plain', '1', { unitPrice, inclusive: true })],
});

test('each bill goes to its section of GSTR-1', async () => {
  const { save, run } = await openReturns();
  // The limit for a large interstate bill is 100000 from August 2024 and 250000 before, so one
  // paisa and one day each change the section.
  const large = await save('sale', billOf('100000.01', '2024-08-01'));
  const largeTooEarly = await save('sale', billOf('100000.01', '2024-07-31'));
  // Each entry is a description, the document's id and the sections in which it must appear. The
  // debit note names none, so it must be absent everywhere.
  const bills: readonly (readonly [string, string, ...string[]])[] = [
    ['exactly the limit', await save('sale', billOf('100000', '2024-08-01')), 'b2cs'],
    ['a paisa above it', large, 'b2cl'],
    ['the same a day earlier', largeTooEarly, 'b2cs'],
    ['above the old limit', await save('sale', billOf('250000.01', '2024-07-31')), 'b2cl'],
    ['large within the state', await save('sale', { ...billOf('300000', '2024-08-01'), placeOfSupply: '27' }), 'b2cs'],
    ['a small note on a large bill', await save('credit_note', { placeOfSupply: '29', refInvoiceId: large }), 'cdnur'],
    [
      'one on a bill that was not large then',
      await save('credit_note', { placeOfSupply: '29', refInvoiceId: largeTooEarly }),
      'b2cs',
    ],
    ['a note to the registered', await save('credit_note', toKiran), 'cdnr'],
    ['an export, whoever bought', await save('sale', { ...toKiran, supplyType: 'export_lut', lines: [exempt] }), 'exp'],
    ['a note on an export', await save('credit_note', { supplyType: 'export_igst' }), 'cdnur'],
    ['an SEZ sale', await save('sale', { ...toKiran, supplyType: 'sez_lut' }), 'b2b'],
    [
      'a taxed and an exempt line',
      await save('sale', { ...toKiran, lines: [line('plain', '1'), exempt] }),
      'b2b',
      'nil',
    ],
    ['goods sent back to a supplier', await save('debit_note')],
  ];
  const found = new Map(bills.map(([, id]) => [id, [] as string[]]));
  // Sections are visited in this order, so an entry with two of them must list them likewise, as
  // `b2b` before `nil`.
  for (const section of ['b2b', 'b2cl', 'b2cs', 'cdnr', 'cdnur', 'exp', 'nil']) {
    for (const view of ['sale', 'sale_return']) {
      const { rows } = await run('gstr1', { from: '2024-04-01', to: '2026-03-31', view, section });
      // One push for each row, so a bill that appears twice in a section fails the comparison too.
      for (const row of rows) found.get(row.ref.id)?.push(section);
    }
  }
  expect(bills.map(([what, id]) => [what, ...(found.get(id) ?? [])])).toEqual(
    bills.map(([what, , ...sections]) => [what, ...sections]),
  );
});

async function tradeInJune() {
  const books = await openReturns();
  const { save, finalizer } = books;
  // These come to 1000, 500, 250 and 50 before tax. GST adds 180, 60, 0 and 9, and the cess of 1 %
  // on the soap 10, in all 2059. The document discount of 9 makes 2050.
  const lines = [
    line('plain', '10', { freeQty: toDecimal('1'), cessRate: toDecimal('1') }),
    line('oil', '2'),
    exempt,
    charge,
  ];
  const first = await save('sale', { ...toKiran, lines, docDiscount: toDecimal('9') });
  await save('sale', { ...toKiran, supplyType: 'sez_igst' });
  await save('sale', billOf('118000', '2025-06-15'));
  await save('sale', { supplyType: 'export_lut', currency: 'USD', exchangeRate: toDecimal('80') });
  await save('sale', { lines: [line('plain', '3'), line('plain', '1', { itemId: shop.repair, hsnSac: '998719' })] });
  await save('sale', { lines: [line('oil', '1', { taxCode: 'none' }), line('oil', '2', { gstRate: toDecimal('0') })] });
  // The lists hold the bill numbers: 7 to 10 are used up but cancelled or deleted, so 4 of 10
  // numbers count as cancelled.
  for (const _ of [7, 8]) await finalizer.cancelInvoice(await save('sale'), 'a mistake');
  for (const _ of [9, 10]) await finalizer.deleteInvoice(await save('sale'));
  await save('credit_note', { ...toKiran, refInvoiceId: first });
  await save('credit_note');
  await save('credit_note', { supplyType: 'export_lut' });
  // These two must stay out of the June figures: one is of another firm, the other of April, which
  // the quarter and the year include.
  await save('sale', { firmId: shop.otherFirmId, placeOfSupply: '29' });
  await save('sale', { docDate: '2025-04-30' });
  return books;
}

test('a whole GSTR-1 file', async () => {
  const { gstr1Json, write } = await tradeInJune();
  // The GSTR-1 file must still contain the customer's old GSTIN, which was copied to the bills, but the soap's new HSN
  // code.
  write('parties', shop.farCustomer, { gstin: '', gst_type: 'unregistered' });
  write('items', shop.soap, { hsn_sac: '340111' });
  const idt = '15-06-2025';
  const igst = (num: number, rt: number, txval: number, iamt: number, csamt = 0) => ({
    num,
    itm_det: { rt, txval, iamt, csamt },
  });
  // `taxes` is spread last, so it can replace the unit code as well as the zeros, as the repair
  // does.
  const hsn = (
    num: number,
    hsn_sc: string,
    user_desc: string,
    qty: number,
    rt: number,
    txval: number,
    taxes: object = {},
  ) => ({
    ...{ num, hsn_sc, desc: '', user_desc, uqc: 'PCS', qty, rt, txval, iamt: 0, camt: 0, samt: 0, csamt: 0 },
    ...taxes,
  });
  const registered = { pos: '29', rchrg: 'N', inv_typ: 'R' };
  // Under soap for registered buyers, the quantity 11 is 10 sold, 1 free and 1 to the SEZ, less 1
  // returned. The taxable 1050 is 1000 + 100 - 100 + 50 for packing. For the others, 100000 + 8000
  // + 300 - 100 - 100 gives 108100, so exports count there.
  expect(await gstr1Json(june)).toEqual({
    gstin: '27ABCDE1234F1Z0',
    fp: '062025',
    version: 'GST3.2.4',
    hash: 'hash',
    b2b: [
      {
        ctin: kiran,
        inv: [
          { inum: '1', idt, val: 2050, ...registered, itms: [igst(1, 12, 500, 60), igst(2, 18, 1050, 189, 10)] },
          { inum: '2', idt, val: 118, ...registered, inv_typ: 'SEWP', itms: [igst(1, 18, 100, 18)] },
        ],
      },
    ],
    b2cl: [{ pos: '29', inv: [{ inum: '3', idt, val: 118000, itms: [igst(1, 18, 100000, 18000)] }] }],
    b2cs: [{ sply_ty: 'INTRA', typ: 'OE', pos: '27', rt: 18, txval: 300, camt: 27, samt: 27, csamt: 0 }],
    cdnr: [
      {
        ctin: kiran,
        nt: [{ ntty: 'C', nt_num: '1', nt_dt: idt, val: 118, ...registered, itms: [igst(1, 18, 100, 18)] }],
      },
    ],
    cdnur: [{ typ: 'EXPWOP', ntty: 'C', nt_num: '3', nt_dt: idt, val: 100, itms: [igst(1, 18, 100, 0)] }],
    exp: [
      { exp_typ: 'WOPAY', inv: [{ inum: '4', idt, val: 8000, itms: [{ rt: 18, txval: 8000, iamt: 0, csamt: 0 }] }] },
    ],
    nil: {
      inv: [
        { sply_ty: 'INTRB2B', nil_amt: 0, expt_amt: 250, ngsup_amt: 0 },
        { sply_ty: 'INTRAB2C', nil_amt: 500, expt_amt: 0, ngsup_amt: 250 },
      ],
    },
    hsn: {
      hsn_b2b: [
        hsn(1, '1508', 'Oil', 1, 0, 250),
        hsn(2, '1508', 'Oil', 2, 12, 500, { iamt: 60 }),
        hsn(3, '340111', 'Soap', 11, 18, 1050, { iamt: 189, csamt: 10 }),
      ],
      hsn_b2c: [
        hsn(1, '1508', 'Oil', 3, 0, 750),
        hsn(2, '340111', 'Soap', 3, 18, 108100, { iamt: 18000, camt: 18, samt: 18 }),
        hsn(3, '998719', 'Repair', 0, 18, 100, { uqc: 'NA', camt: 9, samt: 9 }),
      ],
    },
    doc_issue: {
      doc_det: [
        { doc_num: 1, docs: [{ num: 1, from: '1', to: '10', totnum: 10, cancel: 4, net_issue: 6 }] },
        { doc_num: 5, docs: [{ num: 1, from: '1', to: '3', totnum: 3, cancel: 0, net_issue: 3 }] },
      ],
    },
  });
  // The April file has just one bill. Its empty sections are missing, and the HSN list is not yet
  // split by kind of buyer.
  const april = await gstr1Json({ ...june, from: '2025-04-01', to: '2025-04-30' });
  expect([Object.keys(april).slice(4), Object.keys(april.hsn)]).toEqual([['b2cs', 'hsn', 'doc_issue'], ['data']]);
  expect(april.hsn.data[0].desc).toBe('Soap');
  // With this setting, the 250 of the line without GST moves from non-GST to exempt.
  expect((await gstr1Json({ ...june, non_tax_exempt: '1' })).nil.inv[1]).toMatchObject({ expt_amt: 250, ngsup_amt: 0 });
});

test("a deleted bill's number that was given again counts once among the documents issued", async () => {
  const { save, finalizer, send, row, gstr1Json } = await openReturns();
  const deleted = await save('sale');
  await save('sale');
  await finalizer.deleteInvoice(deleted);
  await send();
  await save('sale', {
    issue: { kind: 'issued', number: '1', n: 1, seriesId: `${row('invoices', deleted)?.series_id}` },
  });
  // Three bills are stored, but two numbers are in use: the live bill with number 1 outweighs the
  // deleted one, so nothing counts as cancelled.
  expect((await gstr1Json(june)).doc_issue.doc_det[0].docs).toEqual([
    { num: 1, from: '1', to: '2', totnum: 2, cancel: 0, net_issue: 2 },
  ]);
});

test('one litre out of a drum is filed with a quantity above 0, and a drum that was returned litre by litre with 0', async () => {
  const { save, gstr1Json } = await openReturns();
  // A drum holds 210 litres, so a litre is 0.0048 drums, which would round to 0.00; the file must
  // say 0.01.
  const litres = (qty: string) => [line('plain', qty, { unitCode: 'LTR', unitFactor: toDecimal('210') })];
  const filed = async () => (await gstr1Json(june)).hsn.hsn_b2c[0].qty;
  await save('sale', { lines: litres('1') });
  expect(await filed()).toBe(0.01);
  await save('sale', { lines: [line('plain', '1')] });
  // Returned are 10 x 21 + 1 = 211 litres, exactly the drum and the litre sold. A true 0 must not
  // be raised to 0.01.
  await save('credit_note', { lines: [...Array.from({ length: 10 }, () => litres('21')).flat(), ...litres('1')] });
  expect(await filed()).toBe(0);
});

test('the workbook has a sheet for each section, and may span months where the JSON file may not', async () => {
  const { ask } = await tradeInJune();
  const file = (format: string, params: object) => ask('gstr1/gst-export', { format, params });
  const quarter = { ...june, from: '2025-04-01' };
  const sheets = await sheetsOf(await file('xlsx', quarter));
  // The title row is not counted. The three rows of `b2b` are two tax rates of bill 1 and one of
  // bill 2.
  expect(
    Object.entries(sheets)
      .map(([name, rows]) => `${name} ${rows.length - 1}`)
      .join(', '),
  ).toBe('b2b 3, b2cl 1, b2cs 1, cdnr 1, cdnur 1, exp 1, exemp 2, hsn(b2b) 3, hsn(b2c) 3, docs 2');
  // The second row of bill 1, with its 18 % part. Central and state tax are blank, not 0, because
  // the bill is interstate.
  expect(sheets.b2b?.[2]).toEqual([
    kiran,
    'Kiran',
    '1',
    '15-06-2025',
    2050,
    '29',
    'N',
    'R',
    18,
    1050,
    189,
    null,
    null,
    10,
  ]);
  const refusal = async (format: string, params: object) => ((await (await file(format, params)).json()) as Page).code;
  expect(await refusal('gst-json', quarter)).toBe('GST_ONE_MONTH');
  for (const firm_id of ['', 'of another company'])
    expect(await refusal('xlsx', { ...june, firm_id })).toBe('GST_FIRM_REQUIRED');
});

test('GSTR-2, 3B and 9 group purchases by their input tax credit', async () => {
  const { save, run, write, db } = await tradeInJune();
  // The type is written straight to the one party that both later purchases use. It must be set
  // before each save, as each bill keeps the type it was saved with: the expected values show one
  // as an import and the other as exempt.
  const supplier = async (gst_type: string) => {
    await db.execute('UPDATE parties SET gst_type = ? WHERE id = ?', [gst_type, shop.otherCustomer]);
    return { partyId: shop.otherCustomer };
  };
  const itc = (kind: NonNullable<LineInput['itc']>, qty: string) => line('plain', qty, { itc: kind });
  await save('purchase', {
    supplierBillNo: 'M-7',
    supplierBillDate: '2025-05-30',
    lines: [
      itc('input', '10'),
      itc('capital_goods', '5'),
      itc('ineligible_17_5', '2'),
      itc('ineligible_other', '1'),
      exempt,
    ],
  });
  await save('debit_note');
  await save('purchase', {
    partyId: shop.trader,
    reverseCharge: true,
    lines: [line('plain', '3', { itemId: shop.repair })],
  });
  await save('purchase', { ...(await supplier('overseas')), placeOfSupply: '97', lines: [line('plain', '4')] });
  await save('purchase', { ...(await supplier('composition')), placeOfSupply: '29', lines: [line('plain', '6')] });
  await save('expense', { lines: [line('plain', '7')] });
  // No GST on it, so it is missing from these figures: the 250 under `inward_exempt` is the exempt
  // line of the purchase alone.
  await save('expense', { lines: [exempt] });
  await db.execute(`UPDATE parties SET gst_type = 'regular', gstin = ? WHERE id = ?`, [kiran, shop.trader]);
  write('firms', shop.firmId, { name: 'Shanti Stores' });
  // The expenses belong to this party. They must keep the tax with which they were saved, although the party is now in
  // the composition scheme.
  write('parties', shop.customer, { gst_type: 'composition' });

  const bought = await run('gstr2', june);
  // Bills have the supplier's own date, but are listed in the month of their `doc_date`.
  expect(cellsIn(bought.rows, 'number', 'date', 'rate', 'taxable', 'reverse_charge').slice(0, 4)).toEqual([
    ['M-7', '2025-05-30', 0, '250.00', 'N'],
    ['M-7', '2025-05-30', 18, '1800.00', 'N'],
    ['1', '2025-06-15', 18, '-100.00', 'N'],
    ['2', '2025-06-15', 18, '300.00', 'Y'],
  ]);
  // 2374 for M-7, -118 returned, 300 under reverse charge without tax, 472 from abroad, 600 from
  // the composition dealer and 826 for the expense.
  expect(bought.totals.value).toBe('4454.00');
  // The place of supply is the shop's own state, also if the supplier is abroad or in another state.
  expect(new Set(cellsIn(bought.rows, 'pos').flat())).toEqual(new Set(['27']));

  const filled = (page: Page, section: string) =>
    page.sections
      .find(({ id }: Page) => id === section)
      .rows.flatMap(({ no, line, itc_type, pos, ...cells }: Page) => {
        // Keeps just the amounts that are not 0, and a row without any is dropped, so the lists
        // below also prove that the unnamed lines of these sections are empty.
        const amounts = Object.entries(cells).filter(([, amount]) => typeof amount === 'string' && Number(amount));
        return amounts.length > 0
          ? [
              [line ?? pos, itc_type, ...amounts.map(([id, amount]) => `${id}=${Number(amount)}`)]
                .filter(Boolean)
                .join(' '),
            ]
          : [];
      });
  const threeB = await run('gstr3b', june);
  // Taxable is 1550 + 100000 + 400 less two notes of 100. Zero-rated is 8000 + 100 for the SEZ
  // less a note of 100, with 18 of IGST from the SEZ. The credit of 189 is 90 + 45 + 63 - 9.
  expect(['outward', 'inter_state', 'itc', 'inward'].flatMap((id) => filled(threeB, id))).toEqual([
    'outward_taxable taxable=101750 igst=18231 cgst=27 sgst=27 cess=10',
    'outward_zero taxable=8000 igst=18',
    'outward_nil taxable=750',
    'inward_rcm taxable=300 cgst=27 sgst=27',
    'outward_non_gst taxable=250',
    '29 unreg_taxable=100000 unreg_igst=18000',
    'itc_import_goods igst=72',
    'itc_rcm cgst=27 sgst=27',
    'itc_other cgst=189 sgst=189',
    'itc_17_5 cgst=18 sgst=18',
    'itc_ineligible_other cgst=9 sgst=9',
    'inward_exempt inter=600 intra=250',
  ]);

  const annual = await run('gstr9', { from: '2025-04-01', to: '2026-03-31' });
  expect(cellsIn(annual.sections[0].rows, 'no', 'value').flat().join()).toBe(
    '1,2025-2026,2,27ABCDE1234F1Z0,3A,Shanti Stores,3B,Shanti Stores',
  );
  expect(annual.sections[1].rows[5]).toEqual({
    no: 'F',
    line: 'g9_4F',
    taxable: null,
    cgst: null,
    sgst: null,
    igst: null,
    cess: null,
  });
  // The year also has the April bill of 100, hence 100400 in 4A: 100000 + 400 + 100 - 100. 5N is
  // 102250 + 8900 less the 300 under reverse charge.
  expect(['t4', 't5', 't6', 't16'].flatMap((id) => filled(annual, id))).toEqual([
    'g9_4A taxable=100400 cgst=36 sgst=36 igst=18000',
    'g9_4B taxable=1550 igst=249 cess=10',
    'g9_4D taxable=100 igst=18',
    'g9_4G taxable=300 cgst=27 sgst=27',
    'g9_4H taxable=102350 cgst=63 sgst=63 igst=18267 cess=10',
    'g9_4I taxable=100 igst=18',
    'g9_4M taxable=-100 igst=-18',
    'g9_4N taxable=102250 cgst=63 sgst=63 igst=18249 cess=10',
    'g9_5A taxable=8000',
    'g9_5D taxable=250',
    'g9_5E taxable=500',
    'g9_5F taxable=250',
    'g9_5G taxable=9000',
    'g9_5H taxable=100',
    'g9_5L taxable=-100',
    'g9_5M taxable=8900',
    'g9_5N taxable=110850 cgst=36 sgst=36 igst=18249 cess=10',
    'g9_6A cgst=216 sgst=216 igst=72',
    'g9_6A2 cgst=216 sgst=216 igst=72',
    'g9_6B g9_inputs cgst=81 sgst=81',
    'g9_6B g9_capital_goods cgst=45 sgst=45',
    'g9_6B g9_input_services cgst=63 sgst=63',
    'g9_6C g9_input_services cgst=27 sgst=27',
    'g9_6E g9_inputs igst=72',
    'g9_6I cgst=216 sgst=216 igst=72',
    'g9_6O cgst=216 sgst=216 igst=72',
    'g9_16A taxable=600',
  ]);
});
