import type { TableName } from '@/data/schema/schema';
import { day, dec, int, minor, num, text } from '@/data/store/rowReaders';
import { Accounts } from '@/domain/ledger/accounts';
import type { Decimal } from '@/domain/money/decimal';
import { rupeesToPaise } from '@/domain/money/paise';
import { Problem } from '../http/problem';
import { type RowData, readRow, readRows } from '../store/companyRows';
import type { Store } from '../store/store';

/** An account under its name in Tally. */
export interface TallyLedger {
  readonly name: string;
  readonly parent: string;
  /** The party's GSTIN, if it has one. */
  readonly gstin?: string;
}

export interface TallyEntry {
  readonly ledger: TallyLedger;
  /** Credits are positive and debits negative, as in Tally. */
  readonly creditMinor: bigint;
}

/** The goods of one line. Their quantity is in the item's base unit. */
export interface TallyGoods {
  readonly name: string;
  /** Empty if neither the item nor the line has a unit. */
  readonly unit: string;
  readonly unitDecimals: number;
  readonly qty: Decimal;
  readonly freeQty: Decimal;
  readonly taxableMinor: bigint;
}

export interface TallySale {
  readonly id: string;
  readonly number: string;
  readonly date: string;
  /** The party's ledger. For a sale without a party, the cash or bank ledger that received the money. */
  readonly party: TallyLedger;
  readonly sales: TallyLedger;
  readonly entries: readonly TallyEntry[];
  readonly goods: readonly TallyGoods[];
}

// Sums up the journal entries of a sale for each account. If the sale was amended, this includes the original entries
// and their reversals.
const JOURNAL_SQL = `SELECT l.data ->> 'account_code' AS account_code, l.data ->> 'party_id' AS party_id,
    l.data ->> 'bank_account_id' AS bank_account_id,
    SUM((l.data ->> 'credit_minor') - (l.data ->> 'debit_minor')) AS credit
  FROM company_rows e CROSS JOIN company_rows l INDEXED BY company_rows_line_entry
    ON l.name = 'journal_lines' AND l.company_id = e.company_id AND l.data ->> 'entry_id' = +e.row_id
  WHERE e.name = 'journal_entries' AND e.company_id = ? AND e.data ->> 'source_id' = ?
  GROUP BY 1, 2, 3 HAVING credit <> 0 ORDER BY credit > 0, ABS(credit) DESC, 1`;

const LINES_SQL = `SELECT data FROM company_rows
  WHERE name = 'invoice_lines' AND company_id = ? AND data ->> 'invoice_id' = ? AND data ->> 'deleted_at' IS NULL
  ORDER BY data ->> 'line_no'`;

type Lookup = (table: TableName, id: string) => RowData;

/** Only goods become inventory entries. Services, charges and free text stay in the voucher's ledger entries. */
function goodsOf(line: RowData, rowOf: Lookup): TallyGoods[] {
  const item = rowOf('items', text(line, 'item_id'));
  if (line.kind === 'charge' || !item.name || item.kind === 'service') return [];
  const unit = rowOf('units', text(item, 'unit_id'));
  return [
    {
      name: text(item, 'name'),
      unit: text(unit, 'code') || text(line, 'unit_code'),
      unitDecimals: int(unit, 'decimals') ?? 0,
      qty: dec(line, 'base_qty') ?? num(line, 'qty'),
      freeQty: dec(line, 'base_free_qty') ?? num(line, 'free_qty'),
      taxableMinor: rupeesToPaise(num(line, 'taxable')),
    },
  ];
}

/** Reads a finalized sale, with all accounts under their names in Tally. */
export function storedSale(store: Store, companyId: string, id: string, salesLedger: string): TallySale {
  const rowOf: Lookup = (table, rowId) => readRow(store, companyId, table, rowId) ?? {};
  const sale = rowOf('invoices', id);
  if (sale.doc_type !== 'sale' || sale.status !== 'finalized' || sale.deleted_at) {
    throw new Problem(404, 'NOT_FOUND', 'There is no such sale.');
  }
  const accounts = new Map(readRows(store, companyId, 'accounts').map(({ data }) => [data.code, data]));

  function ledgerOf(code: string, holders: RowData = {}): TallyLedger {
    const account = accounts.get(code) ?? {};
    const ledger = { name: text(account, 'name') || code, parent: text(account, 'tally_group') };
    if (code === Accounts.sales) return { ...ledger, name: salesLedger };
    const party = code === Accounts.ar ? rowOf('parties', text(holders, 'party_id')) : {};
    const bank = code === Accounts.bank ? rowOf('bank_accounts', text(holders, 'bank_account_id')) : {};
    return { ...ledger, name: text(party, 'name') || text(bank, 'name') || ledger.name, gstin: text(party, 'gstin') };
  }

  const journal = store.all<RowData>(JOURNAL_SQL, companyId, id);
  const money = journal.find(({ account_code: code }) => code === Accounts.cash || code === Accounts.bank);
  const party = sale.party_id
    ? ledgerOf(Accounts.ar, sale)
    : ledgerOf(text(money ?? {}, 'account_code') || Accounts.cash, money);
  return {
    id,
    number: text(sale, 'number'),
    date: day(sale, 'doc_date') ?? '',
    party,
    sales: ledgerOf(Accounts.sales),
    entries: journal.map((line) => ({
      ledger: ledgerOf(text(line, 'account_code'), line),
      creditMinor: minor(line, 'credit'),
    })),
    goods: store
      .all<{ data: string }>(LINES_SQL, companyId, id)
      .flatMap(({ data }) => goodsOf(JSON.parse(data), rowOf)),
  };
}
