import { openOnDaySql } from '@/data/documents/settlement';
import { unusedOnDaySql } from '@/data/payments/unused';
import type { Row } from '@/data/store/database';
import { day, minor, text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { PartyOpeningSource } from '@/domain/ledger/openingBalance';
import type { OpenItem } from '@/domain/payments/agedItems';
import { accountPlaces, owedAt, type Way } from '@/domain/payments/partyAccount';
import { type Asked, rowsOf } from '../engine/report';
import { chosenPayments, liveDocuments, sinceEver } from './chosen';
import { partyBalances } from './journal';

export interface DatedItem extends OpenItem {
  /** Of a bill that has one. */
  readonly dueDate: string | null;
  /** What it comes from when that is a dealing of the asked side, and not what the party does on the other. */
  readonly own: 'goods' | 'money' | null;
}

/** The day from which each party's old balance is owed. */
async function openingDays(asked: Asked): Promise<Map<unknown, string>> {
  const rows = await rowsOf(
    asked,
    sql`SELECT source_id, entry_date FROM journal_entries
      WHERE company_id = ${asked.companyId} AND source_type = ${PartyOpeningSource.opening} ORDER BY hlc`,
  );
  return new Map(rows.map((row) => [row.source_id, text(row, 'entry_date')]));
}

/**
 * All that was open with each party at the end of a day, as one side sees it. It adds up to the party's balance on that
 * day; only what one firm or godown was owed leaves out the old balance, which belongs to none.
 */
export async function openItemsOn(asked: Asked, way: Way): Promise<Map<unknown, DatedItem[]>> {
  const until = sinceEver(asked);
  // The limits take nothing away: they keep SQLite from merging the two steps and settling every record twice.
  const records = await rowsOf(
    asked,
    sql`SELECT * FROM (SELECT i.party_id, i.doc_type AS what, i.doc_date AS day, i.due_date, ${openOnDaySql(asked.to)} AS open
        FROM invoices i WHERE ${liveDocuments(until, [...DocTypeSets.owing])} LIMIT -1) WHERE open <> 0
      UNION ALL
      SELECT * FROM (SELECT p.party_id, p.kind, p.pay_date, NULL, ${unusedOnDaySql(asked.to)} AS open
        FROM payments p WHERE ${chosenPayments(until)} AND p.status <> 'cancelled' LIMIT -1) WHERE open <> 0`,
  );
  const itemOf = (row: Row): DatedItem[] => {
    const place = accountPlaces.get(text(row, 'what'));
    if (!place) return [];
    const own = place[0] === way ? (place[1] === 'moneyMinor' ? 'money' : 'goods') : null;
    const onBill = own !== null && place[1] === 'billsMinor';
    const dueDate = onBill ? day(row, 'due_date') : null;
    const amount = owedAt(place, minor(row, 'open'), way);
    return [{ day: dueDate ?? text(row, 'day'), dueDate, minor: amount, onBill, own }];
  };
  const items = new Map(
    Array.from(
      Map.groupBy(records, (row) => row.party_id || null),
      ([id, rows]) => [id, rows.flatMap(itemOf)],
    ),
  );
  const { firm_id: firmId, branch_id: branchId, party_id: partyId } = asked.params;
  if (firmId || branchId) return items;

  const days = await openingDays(asked);
  for (const [id, balance] of await partyBalances(asked)) {
    if (!id || (partyId && id !== partyId)) continue;
    const recorded = items.get(id) ?? [];
    const old = recorded.reduce((rest, item) => rest - item.minor, way === 'in' ? balance : -balance);
    if (old === 0n) continue;
    items.set(id, [
      ...recorded,
      { day: days.get(id) ?? asked.to, dueDate: null, minor: old, onBill: false, own: null },
    ]);
  }
  return items;
}
