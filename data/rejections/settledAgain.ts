import { DocTypeSets, moneyWay } from '@/domain/documents/docTypeSets';
import { larger } from '@/domain/money/larger';
import { smaller } from '@/domain/money/smaller';
import { unrefundedMinor } from '@/domain/payments/partyAccount';
import type { Invoice } from '../documents/invoice';
import { invoiceSettleSql } from '../documents/settlement';
import type { BillLinkInput, PaymentLinkInput } from '../finalizer/documents/documentInput';
import { mapPartyAccount, partyAccountQuery } from '../payments/partyAccount';
import { paymentUnusedSql } from '../payments/unused';
import type { DbReader, Row } from '../store/database';
import { readQuery } from '../store/readQuery';
import { minor, text } from '../store/rowReaders';
import { raw, sql } from '../store/sql';
import { keptRows, noticeOfDraft } from './notices';

/** The payments and other bills that settle a refused document again, once it is entered again. */
export interface SettledAgain {
  readonly partyId: string;
  readonly firmId: string;
  readonly payments: readonly PaymentLinkInput[];
  readonly bills: readonly BillLinkInput[];
  /** The ids in `bills` that are returns. */
  readonly returnIds: ReadonlySet<string>;
}

/**
 * Finds what had settled a refused document: its payments and set-offs were unlinked when the document was refused.
 * Each amount is lowered to what is still unused, e.g. because the payment has settled another bill since. Returns null
 * for a document that had no payments or set-offs.
 */
export async function settledAgain(
  db: DbReader,
  { id: draftId, partyId, firmId, docType }: Pick<Invoice, 'id' | 'partyId' | 'firmId' | 'docType'>,
): Promise<SettledAgain | null> {
  const notice = await noticeOfDraft(db, draftId);
  const links = keptRows(notice, 'links');
  const setOffs = keptRows(notice, 'setOffs');
  if (!partyId || links.length + setOffs.length === 0) return null;

  // The notice of a refused document has the id of that document.
  const otherBill = (row: Row) =>
    text(row, row.payable_invoice_id === notice?.id ? 'receivable_invoice_id' : 'payable_invoice_id');
  const wanted = new Map<string, bigint>();
  const want = (id: string, row: Row) => wanted.set(id, (wanted.get(id) ?? 0n) + minor(row, 'amount_minor'));
  for (const row of links) want(text(row, 'payment_id'), row);
  for (const row of setOffs) want(otherBill(row), row);

  const live = sql`party_id = ${partyId} AND +firm_id = ${firmId} AND status = 'finalized' AND deleted_at IS NULL
    AND id IN (SELECT value FROM json_each(${JSON.stringify([...wanted.keys()])}))`;
  const query = sql`SELECT id, 'payment' AS what, ${raw(paymentUnusedSql)} AS unused FROM payments p WHERE ${live}
    UNION ALL SELECT id, doc_type, ${raw(invoiceSettleSql.balance)} FROM invoices i WHERE ${live}`;
  const [rows, account] = await Promise.all([
    db.getAll(query.sql, query.params),
    readQuery(db, partyAccountQuery(partyId), mapPartyAccount),
  ]);
  // Money that was paid back is not linked to the payment or return that it pays back.
  let unrefunded = unrefundedMinor(account, moneyWay(docType), firmId);
  const found = rows.flatMap((row) => {
    const [id, what] = [text(row, 'id'), text(row, 'what')];
    const isCredit = what === 'payment' || DocTypeSets.returns.has(what);
    const unused = smaller(wanted.get(id) ?? 0n, larger(minor(row, 'unused'), 0n));
    const amountMinor = isCredit ? smaller(unused, unrefunded) : unused;
    if (isCredit) unrefunded -= amountMinor;
    return amountMinor > 0n ? [{ id, what, amountMinor }] : [];
  });
  const bills = found.filter(({ what }) => what !== 'payment');
  return {
    partyId,
    firmId,
    payments: found.flatMap(({ id, what, amountMinor }) =>
      what === 'payment' ? [{ paymentId: id, amountMinor }] : [],
    ),
    bills: bills.map(({ id, amountMinor }) => ({ invoiceId: id, amountMinor })),
    returnIds: new Set(bills.flatMap(({ id, what }) => (DocTypeSets.returns.has(what) ? id : []))),
  };
}
