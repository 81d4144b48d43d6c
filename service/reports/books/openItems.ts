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

export interface DatedItem extends OpenItem {
  /** A bill's due date, if it has one. Null for other records, and for bills of the other side (see `own`). */
  readonly dueDate: string | null;
  /**
   * For records of the side that was asked for (sales or purchases): "money" for a payment, "goods" for a bill or
   * return. Null for records of the other side, and for an opening balance.
   */
  readonly own: 'goods' | 'money' | null;
}

/** Each party's opening balance, as known at the end of the period, and the day since which it is owed. */
async function oldBalances(asked: Asked): Promise<Map<unknown, { readonly day: string; readonly minor: bigint }>> {
  const { opening, reversal } = PartyOpeningSource;
  const rows = await rowsOf(
    asked,
    sql`SELECT e.source_id, e.source_type, e.entry_date, l.debit_minor - l.credit_minor AS net
      FROM journal_entries e CROSS JOIN journal_lines l ON l.entry_id = e.id
      WHERE e.company_id = ${asked.companyId} AND e.source_type IN (${opening}, ${reversal}) AND e.entry_date <= ${asked.to}
        AND l.party_id = e.source_id ORDER BY e.hlc`,
  );
  return new Map(
    Array.from(
      Map.groupBy(rows, (row) => row.source_id),
      ([id, entries]) => {
        const stated = entries.findLast((row) => row.source_type === opening);
        const balance = entries.reduce((sum, row) => sum + minor(row, 'net'), 0n);
        return [id, { day: stated ? text(stated, 'entry_date') : asked.to, minor: balance }];
      },
    ),
  );
}

/**
 * All open amounts of each party at the end of the period. Positive amounts are owed by the party (`way` "in") or by
 * the shop ("out").
 */
export async function openItemsOn(asked: Asked, way: Way): Promise<Map<unknown, DatedItem[]>> {
  const until = sinceEver(asked);
  // LIMIT -1 sets no limit. It keeps SQLite from merging the subquery into the outer query, which would compute `open`
  // twice for each record.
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
  const items = new Map<unknown, DatedItem[]>(
    Array.from(
      Map.groupBy(records, (row) => row.party_id || null),
      ([id, rows]) => [id, rows.flatMap(itemOf)],
    ),
  );
  const { firm_id: firmId, branch_id: branchId, party_id: partyId } = asked.params;
  // Opening balances belong to no firm or godown.
  if (firmId || branchId) return items;

  for (const [id, old] of await oldBalances(asked)) {
    if (old.minor === 0n || (partyId && id !== partyId)) continue;
    const owed = way === 'in' ? old.minor : -old.minor;
    items.set(id, [...(items.get(id) ?? []), { ...old, minor: owed, dueDate: null, onBill: false, own: null }]);
  }
  return items;
}
