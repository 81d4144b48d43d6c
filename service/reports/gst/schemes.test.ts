import { expect, test } from 'vitest';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { documentInput, line } from '@/data/testing/books';
import { register, shop } from '@/data/testing/company';
import type { GstRegistration } from '@/domain/gst/gstTerms';
import { openReportShop, type Page } from '../testing/reportShop';

type Step = readonly [day: string, docType: DocumentInput['docType'], pieces: string, rupees: number, more?: object];

/** A row as text: its name and all amounts that are not 0. */
const amountsText = (name: string, row: object) =>
  Object.entries(row)
    .filter(
      ([id, amount]) => Number(amount) && (typeof amount === 'number' || `${amount}`.includes('.')) && id !== 'num',
    )
    .reduce((text, [id, amount]) => `${text} ${id}=${Number(amount)}`, name);

/** A shop that trades soap at ₹100 with 18% GST. All expected amounts were calculated by hand. */
async function openQuarter(scheme: GstRegistration) {
  const { db, finalizer, run, gstr1Json } = await openReportShop();
  await register(db, scheme);
  const inputs = new Map<string, DocumentInput>();
  const totalOf = async (id: string) =>
    Number((await db.get('SELECT grand_total_minor AS minor FROM invoices WHERE id = ?', [id])).minor) / 100;

  async function trade(...steps: readonly Step[]) {
    const totals = [];
    for (const [day, docType, pieces, , more] of steps) {
      const [id, lines] = [`${docType} of ${day}`, [line('plain', pieces)]];
      const input = documentInput(docType, { docDate: `2025-${day}`, lines, ...more });
      await finalizer.finalizeNew(input, { id });
      inputs.set(id, input);
      totals.push([day, docType, await totalOf(id)]);
    }
    expect(totals).toEqual(steps.map(([day, docType, , rupees]) => [day, docType, rupees]));
  }

  /** Changes the firm's GST scheme. Then amends each earlier document, and checks that its total stays the same. */
  async function changeScheme(next: GstRegistration) {
    await register(db, next);
    for (const [id, input] of inputs) {
      const before = await totalOf(id);
      await finalizer.amendInvoice(id, { ...input, notes: 'Paid by Ravi' });
      expect([id, await totalOf(id)]).toEqual([id, before]);
    }
  }

  /** A month's GSTR-1 and GSTR-3B. */
  async function filed(month: string) {
    const asked = { from: `2025-${month}-01`, to: `2025-${month}-30`, firm_id: shop.firmId };
    const { b2b = [], b2cs = [], cdnr = [], nil = { inv: [] } } = await gstr1Json(asked);
    const items = [...b2b, ...cdnr].flatMap(({ inv, nt }: Page) => inv ?? nt).flatMap(({ itms }: Page) => itms);
    const { sections } = await run('gstr3b', asked);
    return [
      ...items.map(({ itm_det }: Page) => amountsText('b2b', itm_det)),
      ...b2cs.map((row: Page) => amountsText('b2cs', row)),
      ...nil.inv.map((row: Page) => amountsText('nil', row)),
      ...sections.flatMap(({ rows }: Page) => rows).map((row: Page) => amountsText(row.line, row)),
    ].filter((text) => text.includes('='));
  }

  async function ledger() {
    const rows = await db.getAll(`SELECT account_code AS code, SUM(debit_minor - credit_minor) / 100.0 AS value
      FROM journal_lines GROUP BY account_code HAVING value <> 0`);
    return Object.fromEntries(rows.map(({ code, value }) => [code, value]));
  }
  return { trade, changeScheme, filed, ledger };
}

const returnOf = (refInvoiceId: string) => ({ refInvoiceId });

test('a shop that registers in the middle of a quarter', async () => {
  const { trade, changeScheme, filed, ledger } = await openQuarter('unregistered');
  await trade(
    ['04-10', 'sale', '10', 1000],
    ['04-11', 'purchase', '20', 2360],
    ['04-20', 'credit_note', '2', 200, returnOf('sale of 04-10')],
    ['05-10', 'sale', '5', 500],
  );
  await changeScheme('regular');
  await trade(
    ['05-16', 'sale', '10', 1180],
    ['05-17', 'sale', '10', 1180, { partyId: shop.farCustomer, placeOfSupply: '29' }],
    ['05-18', 'purchase', '10', 1180],
    ['05-20', 'credit_note', '1', 100, returnOf('sale of 05-10')],
    ['06-05', 'sale', '3', 354],
    ['06-10', 'credit_note', '1', 118, returnOf('sale of 05-16')],
    ['06-12', 'debit_note', '1', 118, returnOf('purchase of 04-11')],
    ['06-13', 'debit_note', '1', 118, returnOf('purchase of 05-18')],
  );
  expect(await filed('04')).toEqual([
    'nil expt_amt=800',
    'outward_nil taxable=800',
    'itc_ineligible_other cgst=180 sgst=180',
  ]);
  expect(await filed('05')).toEqual([
    'b2b rt=18 txval=1000 iamt=180',
    'b2cs rt=18 txval=1000 camt=90 samt=90',
    'nil expt_amt=400',
    'outward_taxable taxable=2000 igst=180 cgst=90 sgst=90',
    'outward_nil taxable=400',
    'itc_other cgst=90 sgst=90',
  ]);
  expect(await filed('06')).toEqual([
    'b2cs rt=18 txval=200 camt=18 samt=18',
    'outward_taxable taxable=200 cgst=18 sgst=18',
    'itc_other cgst=-9 sgst=-9',
    'itc_ineligible_other cgst=-9 sgst=-9',
  ]);
  expect(await ledger()).toEqual({
    ...{ AR: 3796, SALES: -3400, GST_OUT_CGST: -108, GST_OUT_SGST: -108, GST_OUT_IGST: -180 },
    ...{ AP: -3304, PURCHASES: 3142, GST_IN_CGST: 81, GST_IN_SGST: 81 },
  });
});

test('a shop that is under the composition scheme for the second month of a quarter', async () => {
  const { trade, changeScheme, filed, ledger } = await openQuarter('regular');
  await trade(['04-10', 'sale', '10', 1180], ['04-11', 'purchase', '10', 1180]);
  await changeScheme('composition');
  await trade(
    ['05-05', 'sale', '10', 1000],
    ['05-06', 'purchase', '10', 1180, { lines: [line('plain', '10', { unitPrice: '118' })] }],
    ['05-07', 'credit_note', '2', 236, returnOf('sale of 04-10')],
    ['05-08', 'debit_note', '1', 118, returnOf('purchase of 04-11')],
  );
  await changeScheme('regular');
  await trade(
    ['06-05', 'sale', '5', 590],
    ['06-06', 'credit_note', '1', 100, returnOf('sale of 05-05')],
    [
      '06-07',
      'debit_note',
      '1',
      118,
      {
        ...returnOf('purchase of 05-06'),
        lines: [line('plain', '1', { unitPrice: '118' })],
      },
    ],
    ['06-08', 'purchase', '5', 590],
  );
  expect(await filed('04')).toEqual([
    'b2cs rt=18 txval=1000 camt=90 samt=90',
    'outward_taxable taxable=1000 cgst=90 sgst=90',
    'itc_other cgst=90 sgst=90',
  ]);
  expect(await filed('05')).toEqual([
    'b2cs rt=18 txval=-200 camt=-18 samt=-18',
    'nil expt_amt=1000',
    'outward_taxable taxable=-200 cgst=-18 sgst=-18',
    'outward_nil taxable=1000',
    'itc_other cgst=-9 sgst=-9',
    'inward_exempt intra=1180',
  ]);
  expect(await filed('06')).toEqual([
    'b2cs rt=18 txval=500 camt=45 samt=45',
    'nil expt_amt=-100',
    'outward_taxable taxable=500 cgst=45 sgst=45',
    'outward_nil taxable=-100',
    'itc_other cgst=45 sgst=45',
    'inward_exempt intra=-118',
  ]);
  expect(await ledger()).toEqual({
    ...{ AR: 2434, SALES: -2200, GST_OUT_CGST: -117, GST_OUT_SGST: -117 },
    ...{ AP: -2714, PURCHASES: 2462, GST_IN_CGST: 126, GST_IN_SGST: 126 },
  });
});
