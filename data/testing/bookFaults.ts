import { UnitConversion } from '@/domain/items/unitConversion';
import { ChequeRepository } from '../cashbank/chequeRepository';
import type { DbReader, Row } from '../store/database';
import { minor, text } from '../store/rowReaders';
import { shop } from './company';
import type { ServerCopy } from './serverCopy';

/**
 * How a live document changes its party's balance and the stock, by document type. Types that are missing here change
 * neither.
 */
const effects = new Map([
  ['sale', { party: 1n, stock: -1 }],
  ['debit_note', { party: 1n, stock: -1 }],
  ['purchase', { party: -1n, stock: 1 }],
  ['credit_note', { party: -1n, stock: 1 }],
  ['expense', { party: -1n, stock: 0 }],
]);

/** Converts a quantity to an integer count of the smallest stored fraction, so that sums are exact. */
const exactQty = (qty: unknown) => BigInt(Math.round(Number(qty ?? 0) * 10 ** UnitConversion.basePlaces));

class Sums {
  private readonly sums = new Map<string, bigint>();

  add(key: string, amount: bigint): this {
    this.sums.set(key, (this.sums.get(key) ?? 0n) + amount);
    return this;
  }

  get(key: string): bigint {
    return this.sums.get(key) ?? 0n;
  }

  notZero(): string[] {
    return [...this.sums].filter(([, sum]) => sum !== 0n).map(([key, sum]) => `${key}: ${sum}`);
  }
}

export const isLive = (row: Row) => !row.deleted_at && (row.status ?? 'finalized') === 'finalized';
const isOrder = (row: Row) => text(row, 'doc_type').endsWith('_order');

/** Totals of all live links: the amount settled on each bill, and the amount used of each payment. */
export function settled(copy: ServerCopy): { bills: Sums; payments: Sums } {
  const [bills, payments] = [new Sums(), new Sums()];
  for (const row of copy.rows('payment_allocations').filter(isLive)) {
    bills.add(text(row, 'invoice_id'), minor(row, 'amount_minor'));
    payments.add(text(row, 'payment_id'), minor(row, 'amount_minor'));
  }
  for (const row of copy.rows('bill_links').filter(isLive)) {
    bills.add(text(row, 'receivable_invoice_id'), minor(row, 'amount_minor'));
    bills.add(text(row, 'payable_invoice_id'), minor(row, 'amount_minor'));
  }
  return { bills, payments };
}

/** The open amount of a document before its linked payments and set-offs are subtracted. */
export const owed = (bill: Row) =>
  minor(bill, 'grand_total_minor') - minor(bill, 'loyalty_value_minor') - minor(bill, 'received_minor');

export const capacity = (payment: Row) => minor(payment, 'amount_minor') + minor(payment, 'discount_minor');

/**
 * Lists the faults of a company's books in words. The books must contain only documents, payments and transfers: an
 * opening stock, for instance, would be reported as a fault.
 */
export function bookFaults(copy: ServerCopy): string[] {
  return [
    ...journalFaults(copy),
    ...unreversedPostings(copy),
    ...partyFaults(copy),
    ...advanceFaults(copy),
    ...stockFaults(copy),
    ...settlementFaults(copy),
    ...numberFaults(copy),
  ];
}

function journalFaults(copy: ServerCopy): string[] {
  const entries = new Sums();
  for (const line of copy.rows('journal_lines')) {
    entries.add(`entry ${line.entry_id} does not balance`, minor(line, 'debit_minor') - minor(line, 'credit_minor'));
  }
  return entries.notZero();
}

/** Lists postings that were not reversed, although their record was cancelled, deleted or moved to another date. */
function unreversedPostings(copy: ServerCopy): string[] {
  const remaining = new Sums();
  const records = [
    ...copy.rows('invoices').map((row) => [row, isOrder(row) ? null : row.doc_date] as const),
    ...copy.rows('payments').map((row) => [row, row.pay_date] as const),
    ...copy.rows('cash_transfers').map((row) => [row, row.transfer_date] as const),
    ...copy.rows('stock_transfers').map((row) => [row, row.transfer_date] as const),
  ];
  // In `records`, orders have null as their date: an order's advance may be reversed on a later day, so the postings of
  // a cancelled or deleted order are added up over all days, not for each day.
  const dates = new Map(records.map(([row, date]) => [row.id, date]));
  const ended = new Set(records.flatMap(([row]) => (isLive(row) ? [] : [row.id])));
  for (const line of copy.rows('journal_lines')) {
    const { source_id: source, entry_date: day } = copy.row('journal_entries', text(line, 'entry_id'));
    const date = dates.get(source);
    if (!ended.has(source) && (date === null || date === day)) continue;
    const key = [source, date === null ? '' : day, line.account_code, line.party_id, line.bank_account_id].join(' ');
    remaining.add(`journal ${key}`, minor(line, 'debit_minor') - minor(line, 'credit_minor'));
  }
  for (const move of copy.rows('stock_movements')) {
    if (!ended.has(move.source_id)) continue;
    remaining.add(
      `stock ${[move.source_id, move.item_id, move.branch_id, move.batch_id].join(' ')}`,
      exactQty(move.qty_delta),
    );
  }
  for (const move of copy.rows('serial_movements')) {
    if (!ended.has(move.source_id)) continue;
    remaining.add(`serial ${[move.source_id, move.serial_id, move.branch_id].join(' ')}`, minor(move, 'qty_delta'));
  }
  for (const entry of copy.rows('loyalty_ledger')) {
    if (!ended.has(entry.invoice_id)) continue;
    remaining.add(`points ${[entry.invoice_id, entry.party_id, entry.kind].join(' ')}`, minor(entry, 'points_c'));
  }
  return remaining.notZero();
}

/** A party's balance in the journal must equal its open bills less its unused payments. */
function partyFaults(copy: ServerCopy): string[] {
  const balances = new Sums();
  const faultText = (row: Row) => `balance of ${row.party_id} is off`;
  for (const line of copy.rows('journal_lines')) {
    if (line.party_id) balances.add(faultText(line), minor(line, 'debit_minor') - minor(line, 'credit_minor'));
  }
  const { bills, payments } = settled(copy);
  for (const bill of copy.rows('invoices').filter(isLive)) {
    const sign = effects.get(text(bill, 'doc_type'))?.party;
    if (sign && bill.payment_mode === 'credit')
      balances.add(faultText(bill), -sign * (owed(bill) - bills.get(`${bill.id}`)));
  }
  for (const payment of copy.rows('payments').filter(isLive)) {
    const unused = capacity(payment) - payments.get(`${payment.id}`);
    balances.add(faultText(payment), payment.kind === 'out' ? -unused : unused);
  }
  return balances.notZero();
}

/** Advances on orders must stay on accounts of their own until the order is billed. */
function advanceFaults(copy: ServerCopy): string[] {
  const advances = new Sums();
  for (const line of copy.rows('journal_lines')) {
    const code = text(line, 'account_code');
    if (code.startsWith('ORDER_ADV_')) advances.add(code, minor(line, 'debit_minor') - minor(line, 'credit_minor'));
  }
  const billed = new Set(copy.rows('document_links').map((link) => link.source_id));
  for (const order of copy.rows('invoices').filter((row) => isLive(row) && isOrder(row) && !billed.has(row.id))) {
    const received = minor(order, 'received_minor');
    if (order.doc_type === 'sale_order') advances.add('ORDER_ADV_IN', received);
    else advances.add('ORDER_ADV_OUT', -received);
  }
  return advances.notZero();
}

function stockFaults(copy: ServerCopy): string[] {
  const stock = new Sums();
  const faultText = (item: unknown, godown: unknown) => `stock of ${item} in ${godown} is off`;
  for (const move of copy.rows('stock_movements'))
    stock.add(faultText(move.item_id, move.branch_id), exactQty(move.qty_delta));
  for (const line of copy.rows('invoice_lines')) {
    const document = copy.row('invoices', text(line, 'invoice_id'));
    const sign = effects.get(text(document, 'doc_type'))?.stock ?? 0;
    if (!line.item_id || sign === 0 || !isLive(document)) continue;
    const moved = exactQty(line.base_qty) + exactQty(line.base_free_qty);
    stock.add(faultText(line.item_id, document.branch_id), -BigInt(sign) * moved);
  }
  for (const line of copy.rows('stock_transfer_lines')) {
    const transfer = copy.row('stock_transfers', text(line, 'transfer_id'));
    if (!isLive(transfer)) continue;
    stock.add(faultText(line.item_id, transfer.from_branch_id), exactQty(line.qty));
    stock.add(faultText(line.item_id, transfer.to_branch_id), -exactQty(line.qty));
  }
  return stock.notZero();
}

function settlementFaults(copy: ServerCopy): string[] {
  const { bills, payments } = settled(copy);
  const bill = (id: unknown) => copy.row('invoices', `${id}`);
  const links = [
    ...copy
      .rows('payment_allocations')
      .map((row) => [row, copy.row('payments', `${row.payment_id}`), bill(row.invoice_id)]),
    ...copy.rows('bill_links').map((row) => [row, bill(row.receivable_invoice_id), bill(row.payable_invoice_id)]),
  ];
  return [
    ...links.flatMap(([link, source, target]) =>
      !link || !isLive(link) || (source?.party_id === target?.party_id && source?.firm_id === target?.firm_id)
        ? []
        : [`${source?.id} settles ${target?.id} of another party or firm`],
    ),
    ...copy.rows('invoices').flatMap((bill) => {
      const linked = bills.get(`${bill.id}`);
      return linked > (isLive(bill) ? owed(bill) : 0n) ? [`bill ${bill.id} is settled beyond its total`] : [];
    }),
    ...copy.rows('payments').flatMap((payment) => {
      const used = payments.get(`${payment.id}`);
      return used > (isLive(payment) ? capacity(payment) : 0n) ? [`payment ${payment.id} is spent twice`] : [];
    }),
  ];
}

function numberFaults(copy: ServerCopy): string[] {
  const seen = new Set<string>();
  return [...copy.rows('invoices'), ...copy.rows('payments')].flatMap((row) => {
    if (!row.series_id) return [];
    const number = `${row.series_id} ${row.number}`;
    if (seen.has(number)) return [`number ${number} was given out twice`];
    seen.add(number);
    return [];
  });
}

/**
 * The cheques in hand must add up to the balance of their accounts. Otherwise depositing one could drive the account
 * below zero.
 */
export async function chequeFaults(db: DbReader, copy: ServerCopy): Promise<string[]> {
  const { sql, params } = ChequeRepository.chequesQuery(shop.companyId);
  const difference = { CHQ_UNDEPOSITED: 0n, CHQ_UNWITHDRAWN: 0n };
  for (const cheque of ChequeRepository.mapCheques(await db.getAll(sql, params))) {
    if (cheque.transferId) continue;
    if (cheque.direction === 'in') difference.CHQ_UNDEPOSITED -= cheque.amountMinor;
    else difference.CHQ_UNWITHDRAWN += cheque.amountMinor;
  }
  for (const line of copy.rows('journal_lines')) {
    const code = text(line, 'account_code') as keyof typeof difference;
    if (code in difference) difference[code] += minor(line, 'debit_minor') - minor(line, 'credit_minor');
  }
  return Object.entries(difference).flatMap(([code, sum]) => (sum === 0n ? [] : [`${code} is off by ${sum}`]));
}
