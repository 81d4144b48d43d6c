import { toDecimal } from '@/domain/money/decimal';
import type { DocumentInput, LineInput } from '../finalizer/documents/documentInput';
import { FinalizeException } from '../finalizer/failures';
import { Finalizer } from '../finalizer/finalizer';
import type { PaymentInput } from '../finalizer/payments/paymentInput';
import type { CashTransferInput } from '../finalizer/transfers/transferInput';
import { Hlc } from '../store/clock';
import type { CompanyDatabase, DbReader, Row } from '../store/database';
import { openTestCompany, shop } from './company';

/** A fixed time for tests to pass to the `Finalizer`. */
export const now = new Date('2025-06-15T10:20:30.000Z');

/** Opens the test company, with a `Finalizer` to write into it. */
export async function openBooks() {
  const db = await openTestCompany();
  return { db, finalizer: finalizerOf(db) };
}

export function finalizerOf(db: CompanyDatabase, deviceId: string = shop.deviceId): Finalizer {
  return new Finalizer({ db, hlc: new Hlc(deviceId), deviceId, userId: shop.userId });
}

const item = (itemId: string, unitPrice: string, gstRate: string) => ({ itemId, unitPrice, gstRate });
const priceList = {
  soap: item(shop.soap, '99.99', '18'),
  oil: item(shop.oil, '250', '12'),
  cup: item(shop.cup, '120', '18'),
  syrup: item(shop.syrup, '80', '12'),
  phone: item(shop.phone, '9000', '18'),
  /** Costs 118 with tax, for round totals. */
  plain: item(shop.soap, '100', '18'),
};

/** A document line at the shop's price. Numbers are text, so that they stay exact. */
export function line(
  name: keyof typeof priceList,
  qty: string,
  { unitPrice, ...more }: Omit<Partial<LineInput>, 'unitPrice'> & { unitPrice?: string } = {},
): LineInput {
  const listed = priceList[name];
  return {
    itemId: listed.itemId,
    qty: toDecimal(qty),
    unitPrice: toDecimal(unitPrice ?? listed.unitPrice),
    gstRate: toDecimal(listed.gstRate),
    ...more,
  };
}

const owner = { orgId: shop.orgId, companyId: shop.companyId, branchId: shop.godownId, firmId: shop.firmId };

/**
 * A document on credit with one piece of `plain`, 118.00 in total. The party is the supplier for purchases, their
 * returns and purchase orders, else the customer.
 */
export function documentInput(docType: DocumentInput['docType'], more: Partial<DocumentInput> = {}): DocumentInput {
  const bought = docType === 'purchase' || docType === 'debit_note' || docType === 'purchase_order';
  return {
    ...owner,
    docType,
    docDate: '2025-06-15',
    partyId: bought ? shop.supplier : shop.customer,
    placeOfSupply: '27',
    paymentMode: 'credit',
    lines: [line('plain', '1')],
    ...(docType === 'expense' && { expenseAccountCode: shop.rentAccount }),
    ...more,
  };
}

/** A cash payment from the customer that is not linked to any bill. */
export function paymentInput(amountMinor: bigint, more: Partial<PaymentInput> = {}): PaymentInput {
  return { ...owner, partyId: shop.customer, payDate: '2025-06-15', mode: 'cash', amountMinor, links: [], ...more };
}

/** A cash deposit to the bank. */
export function depositInput(amountMinor: bigint, more: Partial<CashTransferInput> = {}): CashTransferInput {
  const { orgId, companyId, bankId: toBankAccountId } = shop;
  return { orgId, companyId, kind: 'cash_to_bank', date: '2025-06-15', amountMinor, toBankAccountId, ...more };
}

/** The journal lines of a record's postings, in order and as text such as "Dr AR asha 11800". */
export async function journalOf(db: DbReader, sourceId: string, sourceType = 'invoice'): Promise<string[]> {
  const rows = await db.getAll(
    `SELECT l.* FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id
     WHERE e.source_id = ? AND e.source_type = ? ORDER BY e.hlc, l.line_no`,
    [sourceId, sourceType],
  );
  return rows.map((row) =>
    row.debit_minor ? `Dr ${nameOf(row)} ${row.debit_minor}` : `Cr ${nameOf(row)} ${row.credit_minor}`,
  );
}

const nameOf = (row: Row) => [row.account_code, row.party_id ?? row.bank_account_id].filter(Boolean).join(' ');

/**
 * The net effect of a record's postings, by account, party, bank, item, godown, batch and serial number. Empty if all
 * were reversed.
 */
export async function inEffect(db: DbReader, sourceId: string): Promise<Row[]> {
  return db.getAll(
    `SELECT 'journal' AS book, l.account_code || ' ' || COALESCE(l.party_id, l.bank_account_id, '') AS what,
       SUM(l.debit_minor - l.credit_minor) AS net
     FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id WHERE e.source_id = ?
     GROUP BY l.account_code, l.party_id, l.bank_account_id HAVING net <> 0
     UNION ALL
     SELECT 'stock', item_id || ' ' || branch_id || ' ' || COALESCE(batch_id, ''),
       ROUND(SUM(CAST(qty_delta AS REAL)), 4) AS net
     FROM stock_movements WHERE source_id = ? GROUP BY item_id, branch_id, batch_id HAVING net <> 0
     UNION ALL
     SELECT 'serials', serial_id || ' ' || branch_id, SUM(qty_delta) AS net
     FROM serial_movements WHERE source_id = ? GROUP BY serial_id, branch_id HAVING net <> 0
     UNION ALL
     SELECT 'points', party_id || ' ' || kind, SUM(points_c) AS net
     FROM loyalty_ledger WHERE invoice_id = ? GROUP BY party_id, kind HAVING net <> 0`,
    [sourceId, sourceId, sourceId, sourceId],
  );
}

/**
 * A refusal by the `Finalizer`, for tests in `screens/`, which may import nothing from `data/` but its test helpers.
 */
export const refused = (code: 'cheque_closed') => new FinalizeException(code);
