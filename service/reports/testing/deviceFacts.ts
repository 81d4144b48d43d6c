/*
 * Computes the figures of a company from the database of a device, without the service's reports.
 * Balances come from shared SQL expressions, while stock values and points come from the domain
 * classes, which are fed with rows item by item or party by party. The result holds maps by record
 * id and a flat list of journal lines, from which callers can sum any account and period.
 */
import { BANK_BALANCE_SQL } from '@/data/cashbank/bankBalance';
import { companyPointRowsQuery, mapRowsByParty } from '@/data/parties/loyaltyQueries';
import { PARTY_BALANCE_SQL } from '@/data/parties/partyBalance';
import { ItemCost } from '@/data/stock/itemCost';
import type { DbReader } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import { minor, realDec, text } from '@/data/store/rowReaders';
import { Loyalty, pointsText } from '@/domain/parties/loyalty';
import { Fifo } from '@/domain/stock/fifo';

/**
 * Balances, stock and loyalty points as a device computes them, to compare with the reports. `day` must be after the
 * dates of all records.
 */
export async function deviceFacts(db: DbReader, companyId: string, day: string) {
  // The query must select `id`. For `firms` just the keys of the map are used.
  const amounts = async (sql: string) =>
    new Map((await db.getAll(sql)).map((row) => [text(row, 'id'), minor(row, 'amount')]));
  const stock = new Map<string, { qty: string; value: string }>();
  const items =
    await db.getAll(`SELECT id, (SELECT SUM(CAST(qty_delta AS REAL)) FROM stock_movements WHERE item_id = items.id) AS qty
    FROM items WHERE kind = 'goods' AND track_stock = 1`);
  for (const item of items) {
    const id = text(item, 'id');
    // The events of one item are read at a time, with the cost to fall back on for that item.
    const { events, fallback } = await readQuery(db, ItemCost.query(companyId, id), ItemCost.map);
    // An item for which the run gives no value on `day` is worth 0.00.
    const value =
      Fifo.run(events, new Map([[id, fallback]]), [day])
        .at.get(day)
        ?.get(id)
        ?.value.toFixed(2) ?? '0.00';
    // Both are kept as text and compared as text, so their format must match that of the stock
    // summary.
    stock.set(id, { qty: realDec(item, 'qty').toFixed(), value });
  }
  const points = await readQuery(db, companyPointRowsQuery(companyId), mapRowsByParty);
  // `net` is debit less credit: a line that credits 200.00 has a net of -20000 paise.
  const journal = await db.getAll(`SELECT e.entry_date, e.source_type, l.account_code, l.party_id, l.bank_account_id,
    l.debit_minor - l.credit_minor AS net FROM journal_lines l JOIN journal_entries e ON e.id = l.entry_id`);
  return {
    day,
    stock,
    firms: [...(await amounts('SELECT id FROM firms')).keys()],
    parties: await amounts(`SELECT p.id, ${PARTY_BALANCE_SQL} AS amount FROM parties p`),
    banks: await amounts(`SELECT b.id, ${BANK_BALANCE_SQL} AS amount FROM bank_accounts b`),
    points: new Map([...points].map(([id, entries]) => [id, pointsText(Loyalty.available(entries, day).availableC)])),
    journal: journal.map((row) => ({
      date: text(row, 'entry_date'),
      source: text(row, 'source_type'),
      account: text(row, 'account_code'),
      partyId: text(row, 'party_id'),
      bankId: text(row, 'bank_account_id'),
      net: minor(row, 'net'),
    })),
  };
}
export type DeviceFacts = Awaited<ReturnType<typeof deviceFacts>>;
