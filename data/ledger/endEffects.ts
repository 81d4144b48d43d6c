import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { Accounts } from '@/domain/ledger/accounts';
import { larger } from '@/domain/money/larger';
import { Loyalty } from '@/domain/parties/loyalty';
import { sourceDate, sourceRecords } from '../cashbank/moneySources';
import { advanceOnQuery, billLinksQuery } from '../documents/linkedDocuments';
import { billReceiptsQuery } from '../payments/allocations';
import type { Row } from '../store/database';
import { day, minor, text } from '../store/rowReaders';
import { raw, type SqlQuery, sql, sqlCodes } from '../store/sql';

/** Money that goes back into an account, or is taken out of it, when a record is cancelled or deleted. */
export interface MovedMoney {
  /** "CASH", "BANK", or an account for cheques that were not deposited or withdrawn yet. */
  readonly accountCode: string;
  /** Empty for cash and cheques. */
  readonly bankName: string;
  /** Below 0 if the money is taken out of the account. */
  readonly amountMinor: bigint;
  readonly date: string;
}

/** A payment that is linked to a bill. It stays in the party's account when the bill is cancelled or deleted. */
export interface StayingPayment {
  readonly number: string;
  readonly date: string;
  /** The part that is linked to the bill. */
  readonly amountMinor: bigint;
  /** The whole discount of the payment. */
  readonly discountMinor: bigint;
}

interface OtherDocument {
  readonly docType: string;
  readonly number: string;
  readonly amountMinor: bigint;
}

/** All that changes besides the record itself when a document, payment, transfer or bank account is ended. */
export interface EndEffects {
  /** A document type, "payment_in", "payment_out", the kind of a transfer, or "bank_account". */
  readonly kind: string;
  readonly hasParty: boolean;
  readonly money: readonly MovedMoney[];
  /** Only for a payment: its own discount. */
  readonly discountMinor: bigint;
  /** The advance of an order, which counts as paid back when the order or its bill ends. */
  readonly advanceMinor: bigint;
  readonly payments: readonly StayingPayment[];
  /** Documents that this payment or a set-off against this document has settled. They become unpaid again. */
  readonly settled: readonly OtherDocument[];
  /** Documents that this one was made from, e.g. a challan. They stay closed. */
  readonly closedSources: readonly OtherDocument[];
  /** Loyalty points in hundredths. `owedC` are points that the party has used already, so that its balance falls below 0. */
  readonly points: { readonly takenC: bigint; readonly givenBackC: bigint; readonly owedC: bigint };
}

const moneyAccounts = raw(sqlCodes([Accounts.cash, Accounts.bank, Accounts.chqUndeposited, Accounts.chqUnwithdrawn]));

/**
 * Reads what changes when a record is cancelled or deleted. The money comes from the record's journal lines, which are
 * the ones that the `Finalizer` reverses.
 */
export const endEffectsQuery = (id: string): SqlQuery => sql`
  SELECT 'record' AS what, doc_type AS kind, party_id AS name, NULL AS day, NULL AS amount, NULL AS more
    FROM invoices WHERE id = ${id}
  UNION ALL SELECT 'record', 'payment_' || kind, party_id, NULL, NULL, discount_minor FROM payments WHERE id = ${id}
  UNION ALL SELECT 'record', kind, NULL, NULL, NULL, NULL FROM cash_transfers WHERE id = ${id}
  UNION ALL SELECT 'record', 'bank_account', NULL, NULL, NULL, NULL FROM bank_accounts WHERE id = ${id}
  UNION ALL SELECT 'money', s.account_code, b.name, ${raw(sourceDate)}, s.amount, NULL
    FROM (SELECT e.source_id, NULL AS paid_on, MAX(e.entry_date) AS entry_date, l.account_code, l.bank_account_id,
        SUM(l.credit_minor - l.debit_minor) AS amount
      FROM journal_entries e JOIN journal_lines l ON l.entry_id = e.id
      WHERE e.source_id = ${id} AND l.account_code IN (${moneyAccounts})
      GROUP BY l.account_code, l.bank_account_id HAVING SUM(l.credit_minor - l.debit_minor) <> 0) s
    ${raw(sourceRecords)} LEFT JOIN bank_accounts b ON b.id = s.bank_account_id
  UNION ALL SELECT 'advance', NULL, NULL, NULL, advance, NULL FROM (${advanceOnQuery(id)})
  UNION ALL SELECT 'payment', NULL, number, pay_date, amount_minor, discount_minor FROM (${billReceiptsQuery(id)})
  UNION ALL SELECT 'settled', doc_type, COALESCE(NULLIF(supplier_bill_no, ''), number), NULL, amount_minor, NULL
    FROM (${billLinksQuery(id)})
  UNION ALL SELECT 'settled', doc_type, COALESCE(NULLIF(supplier_bill_no, ''), number), NULL, amount_minor, NULL
    FROM (SELECT i.doc_type, i.supplier_bill_no, i.number, SUM(l.amount_minor) AS amount_minor
      FROM payment_allocations l JOIN invoices i ON i.id = l.invoice_id
      WHERE l.payment_id = ${id} AND l.deleted_at IS NULL AND i.status = 'finalized' AND i.deleted_at IS NULL
      GROUP BY i.id ORDER BY i.doc_date, i.number)
  UNION ALL SELECT 'source', i.doc_type, i.number, NULL, NULL, NULL
    FROM document_links l JOIN invoices i ON i.id = l.source_id
    WHERE l.bill_id = ${id} AND i.status = 'finalized' AND i.deleted_at IS NULL
      AND EXISTS (SELECT 1 FROM document_links c WHERE c.source_id = i.id AND c.closes = 1)
  UNION ALL SELECT CASE l.invoice_id WHEN i.id THEN 'ownPoints' ELSE 'otherPoints' END, l.kind, NULL, l.entry_date,
      l.points_c, l.expires_at
    FROM invoices i JOIN loyalty_ledger l ON l.party_id = i.party_id
    WHERE i.id = ${id} AND l.deleted_at IS NULL
      AND EXISTS (SELECT 1 FROM loyalty_ledger o WHERE o.invoice_id = i.id AND o.deleted_at IS NULL)`;

/** Later than any expiry date. Points that a party owes never expire. */
const lastDay = '9999-12-31';

function pointsOf(own: readonly Row[], others: readonly Row[]): EndEffects['points'] {
  const byKind = new Map<string, bigint>();
  for (const row of own) byKind.set(text(row, 'kind'), (byKind.get(text(row, 'kind')) ?? 0n) + minor(row, 'amount'));
  const nets = [...byKind.values()];
  const entries = others.map((row) => ({
    date: text(row, 'day'),
    pointsC: minor(row, 'amount'),
    expiresOn: day(row, 'more'),
  }));
  return {
    takenC: nets.reduce((sum, net) => sum + larger(net, 0n), 0n),
    givenBackC: nets.reduce((sum, net) => sum + larger(-net, 0n), 0n),
    owedC: larger(-Loyalty.available(entries, lastDay).availableC, 0n),
  };
}

/** Null if the record is no longer on this device. */
export function mapEndEffects(rows: readonly Row[]): EndEffects | null {
  const rowsOf = (what: string) => rows.filter((row) => row.what === what);
  const [record] = rowsOf('record');
  if (!record) return null;
  const kind = text(record, 'kind');
  const others = (what: string) =>
    rowsOf(what).map((row) => ({
      docType: text(row, 'kind'),
      number: text(row, 'name'),
      amountMinor: minor(row, 'amount'),
    }));
  return {
    kind,
    hasParty: text(record, 'name') !== '',
    // The money of an order is its advance.
    money: DocTypeSets.orders.has(kind)
      ? []
      : rowsOf('money').map((row) => ({
          accountCode: text(row, 'kind'),
          bankName: text(row, 'name'),
          amountMinor: minor(row, 'amount'),
          date: text(row, 'day'),
        })),
    discountMinor: minor(record, 'more'),
    advanceMinor: rowsOf('advance').reduce((sum, row) => sum + minor(row, 'amount'), 0n),
    payments: rowsOf('payment').map((row) => ({
      number: text(row, 'name'),
      date: text(row, 'day'),
      amountMinor: minor(row, 'amount'),
      discountMinor: minor(row, 'more'),
    })),
    settled: others('settled'),
    closedSources: others('source'),
    points: pointsOf(rowsOf('ownPoints'), rowsOf('otherPoints')),
  };
}
