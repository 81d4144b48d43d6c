import type { DbReader } from '@/data/store/database';
import { shop } from '@/data/testing/company';
import type { Asked } from '../engine/report';
import { gstr1Json } from '../files/gstr1Files';
import { gstr3b } from '../gst/returns';
import type { Page } from './reportShop';

/**
 * Figures from a month's GST returns, computed from the rows of a device, and the movements of some accounts in the
 * same month. Amounts are in rupees. Credits to the accounts are positive.
 */
export async function gstOfMonth(db: DbReader, month: string) {
  const [from, to] = [`${month}-01`, `${month}-31`];
  const { companyId, firmId: firm_id } = shop;
  // These reports do not use the stock.
  const asked: Asked = { db, companyId, params: { firm_id }, from, to, today: to, stock: null as never };
  const { outward = [], itc = [] } = (await gstr3b(asked)).sections ?? {};
  const taxed = [...outward, ...itc].filter(({ line }) => line === 'outward_taxable' || line === 'itc_other');
  const { b2b = [], b2cs = [], cdnr = [] }: Page = await gstr1Json(asked);
  const accounts = await db.getAll(
    `SELECT l.account_code AS code, SUM(l.credit_minor - l.debit_minor) / 100.0 AS moved
     FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id
     WHERE e.entry_date LIKE ? AND l.account_code IN ('SALES', 'PURCHASES', 'GST_OUT_CGST', 'GST_OUT_IGST', 'GST_IN_CGST')
     GROUP BY l.account_code ORDER BY l.account_code`,
    [`${month}-%`],
  );
  return {
    gstr3b: taxed.map(({ taxable, cgst, sgst, igst }) =>
      [taxable, cgst, sgst, igst].map((paise) => Number(paise) / 100),
    ),
    consumers: b2cs.map(({ rt, txval, camt }: Page) => [rt, txval, camt]),
    registered: [...b2b.flatMap(({ inv }: Page) => inv), ...cdnr.flatMap(({ nt }: Page) => nt)].map(({ val }) => val),
    accounts: Object.fromEntries(accounts.map(({ code, moved }) => [code, moved])),
  };
}
