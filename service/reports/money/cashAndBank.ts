import { txnWindowQuery } from '@/data/cashbank/bankTransactions';
import {
  allSources,
  bankScope,
  cashScope,
  type MoneyScope,
  sourceDate,
  sourceRecords,
} from '@/data/cashbank/moneySources';
import type { Row } from '@/data/store/database';
import { day, minor, text } from '@/data/store/rowReaders';
import { raw, sql } from '@/data/store/sql';
import { Transfer } from '@/domain/ledger/transfer';
import { type Asked, type Cells, type Report, rowsOf } from '../engine/report';
import { transferName } from './transferName';

/** The balance before the period and the transactions in it, oldest first, as the app lists them for this account. */
async function ledgerOf(asked: Asked, scope: MoneyScope) {
  const { from, to } = asked;
  const [before = {}] = await rowsOf(
    asked,
    sql`WITH ${allSources(scope)} SELECT SUM(s.amount) AS amount FROM sources s ${raw(sourceRecords)}
      WHERE ${raw(sourceDate)} < ${from}`,
  );
  const columns = { date: { kind: 'date', op: 'range', value: from, to } } as const;
  const all = -1;
  const rows = await rowsOf(asked, txnWindowQuery(scope, all, 0, { oldestFirst: true, columns }));
  return { opening: minor(before, 'amount'), rows };
}

const isOpening = (row: Row) => text(row, 'source_type').includes('opening');

function recordCells(row: Row): Cells {
  const kind = text(row, 'kind');
  const refKind = Transfer.isKind(kind) ? 'transfer' : kind.startsWith('payment_') ? 'payment' : 'invoice';
  return { date: day(row, 'date'), doc_type: kind, ref: { kind: refKind, id: row.source_id } };
}

const inAndOut = (amount: bigint) => [amount > 0n ? amount : null, amount < 0n ? -amount : null];

export const cashFlow: Report = async (asked) => {
  const cash = cashScope(asked.companyId);
  const firmId = asked.params.firm_id;
  const ofFirm = (id: string) => sql`${cash.lines} AND COALESCE((SELECT firm_id FROM invoices WHERE id = e.source_id),
    (SELECT firm_id FROM payments WHERE id = e.source_id)) = ${id}`;
  const ledger = await ledgerOf(asked, firmId ? { ...cash, lines: ofFirm(firmId) } : cash);
  const opening = ledger.rows.filter(isOpening).reduce((sum, row) => sum + minor(row, 'amount'), ledger.opening);
  let running = opening;
  const rows = ledger.rows
    .filter((row) => !isOpening(row))
    .map((row): Cells => {
      const [cashIn, cashOut] = inAndOut(minor(row, 'amount'));
      running += minor(row, 'amount');
      return {
        ...recordCells(row),
        ...(Transfer.isKind(text(row, 'kind'))
          ? transferName(row)
          : { party_name: row.party_name ?? row.billing_name }),
        number: row.number,
        category: row.category,
        cash_in: cashIn,
        cash_out: cashOut,
        running,
      };
    });
  return { rows, figures: () => ({ opening, closing: running }) };
};

function description(row: Row) {
  if (row.kind !== 'bank_to_bank') {
    return { kind: row.kind, name: row.party_name || row.billing_name || row.category || null };
  }
  const out = minor(row, 'amount') < 0n;
  return { kind: row.kind, dir: out ? 'to' : 'from', bank: out ? row.to_bank : row.from_bank };
}

export const bankStatement: Report = async (asked) => {
  const { opening, rows } = await ledgerOf(asked, bankScope(asked.params.bank_account_id ?? ''));
  let balance = opening;
  const moves = rows.map((row): Cells => {
    const [deposit, withdrawal] = inAndOut(minor(row, 'amount'));
    balance += minor(row, 'amount');
    if (isOpening(row)) return { date: day(row, 'date'), description: { kind: 'opening' }, balance };
    return { ...recordCells(row), description: description(row), withdrawal, deposit, balance, note: row.description };
  });
  return {
    rows: [{ date: asked.from, description: { kind: 'forward' }, balance: opening }, ...moves],
    figures: () => ({ balance }),
    totals: () => ({ balance: null }),
  };
};
