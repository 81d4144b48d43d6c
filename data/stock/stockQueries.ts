import { Conversion } from '@/domain/documents/conversion';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { type DocType, parseDocType } from '@/domain/documents/documentTypes';
import { Decimal, sum, zero } from '@/domain/money/decimal';
import { countedStock } from '@/domain/stock/countedStock';
import type { StockPlace } from '../ledger/ledgerQueries';
import type { Row } from '../store/database';
import { bool, int, num, str, text } from '../store/rowReaders';
import { type SqlQuery, sql, sqlCodes, sqlList } from '../store/sql';

interface MovesOf extends Omit<StockPlace, 'itemId'> {
  /** Leaves out the movements of this document or transfer, e.g. while it is edited. */
  readonly exceptSourceId?: string | null;
}

/** Narration of an adjustment's journal entry if the user gave no reason. */
export const UNEXPLAINED = 'Stock adjustment';

/** Movements of items in a godown, each with its date. */
export function itemsMovesQuery(itemIds: readonly string[], of: MovesOf): SqlQuery {
  return sql`SELECT sm.item_id, COALESCE(i.doc_date, st.transfer_date, date(sm.moved_at, '+330 minutes')) AS day, sm.qty_delta
    FROM stock_movements sm
    LEFT JOIN invoices i ON i.id = sm.source_id AND sm.source_type IN ('invoice', 'reversal')
    LEFT JOIN stock_transfers st ON st.id = sm.source_id AND sm.source_type = 'transfer'
    WHERE sm.company_id = ${of.companyId} AND sm.branch_id = ${of.branchId} AND sm.item_id IN (${sqlList(itemIds)})
      AND sm.source_id IS NOT ${of.exceptSourceId ?? null}`;
}

export const godownMovesQuery = ({ itemId, ...of }: StockPlace & MovesOf): SqlQuery => itemsMovesQuery([itemId], of);

/**
 * Returns the lowest stock in a godown on `date` or any later day. If more than this is taken out on `date`, the stock
 * falls below 0 on that day or later.
 */
export function mapLowest(rows: readonly Row[], date: string, pieces: Decimal | null = null): Decimal {
  const days = Map.groupBy(rows, (row) => (text(row, 'day') <= date ? '' : text(row, 'day')));
  let [balance, moves] = [zero, 0];
  const stockByDay = ['', ...[...days.keys()].filter(Boolean).sort()].map((day) => {
    for (const row of days.get(day) ?? []) {
      balance = balance.plus(num(row, 'qty_delta'));
      // A row may add up several movements.
      moves += int(row, 'moves') ?? 1;
    }
    return countedStock(balance, moves, pieces);
  });
  return Decimal.min(...stockByDay);
}

/** `mapLowest` for each item. Items without movements are left out. */
export function mapLowestByItem(
  rows: readonly Row[],
  date: string,
  piecesOf: (itemId: string) => Decimal | null,
): Map<string, Decimal> {
  const moves = new Map<string, Row[]>();
  for (const row of rows) {
    const ofItem = moves.get(text(row, 'item_id')) ?? [];
    ofItem.push(row);
    moves.set(text(row, 'item_id'), ofItem);
  }
  return new Map(Array.from(moves, ([itemId, ofItem]) => [itemId, mapLowest(ofItem, date, piecesOf(itemId))]));
}

/** Quantity that an open challan or sale order reserves, in the base unit. */
export interface ReservedLine {
  readonly sourceId: string;
  readonly docType: DocType;
  readonly number: string;
  readonly docDate: string;
  readonly branchId: string;
  readonly partyName: string | null;
  readonly qty: Decimal;
}

export interface ReservedStock {
  readonly total: Decimal;
  readonly lines: readonly ReservedLine[];
}

export function reservedQuery({ companyId, itemId }: { companyId: string; itemId: string }): SqlQuery {
  return {
    sql: `SELECT s.id AS source_id, s.doc_type, s.number, s.doc_date, s.branch_id, p.name AS party_name,
        COALESCE(sl.base_qty, sl.qty) AS qty,
        (SELECT COUNT(*) FROM document_links l WHERE l.source_id = s.id) AS link_count,
        (SELECT COALESCE(MAX(l.closes), 0) FROM document_links l WHERE l.source_id = s.id) AS link_closed,
        (SELECT GROUP_CONCAT(COALESCE(bl.base_qty, bl.qty), '|')
          FROM invoice_lines bl JOIN invoices b ON b.id = bl.invoice_id
          WHERE bl.source_line_id = sl.id AND b.status = 'finalized' AND b.deleted_at IS NULL) AS billed
      FROM invoice_lines sl
      JOIN invoices s ON s.id = sl.invoice_id
      LEFT JOIN parties p ON p.id = s.party_id
      WHERE sl.item_id = ? AND s.company_id = ? AND s.doc_type IN (${sqlCodes(DocTypeSets.promisesGoods)})
        AND s.status = 'finalized' AND s.deleted_at IS NULL
      ORDER BY s.doc_date DESC, s.number DESC`,
    params: [itemId, companyId],
  };
}

export function mapReserved(rows: readonly Row[]): ReservedStock {
  const lines = rows.map((row) => {
    const docType = parseDocType(text(row, 'doc_type'));
    const closed = bool(row, 'link_closed');
    const links = Array.from({ length: int(row, 'link_count') ?? 0 }, (_, index) => ({
      closes: closed && index === 0,
    }));
    const billed = text(row, 'billed').split('|').filter(Boolean);
    return {
      sourceId: text(row, 'source_id'),
      docType,
      number: text(row, 'number'),
      docDate: text(row, 'doc_date'),
      branchId: text(row, 'branch_id'),
      partyName: str(row, 'party_name'),
      qty: Conversion.reserved(
        docType,
        Conversion.state(docType, links),
        num(row, 'qty'),
        billed.map((qty) => new Decimal(qty)),
      ),
    };
  });
  const openLines = lines.filter((line) => !line.qty.isZero());
  return { total: sum(openLines.map((line) => line.qty)), lines: openLines };
}

export interface ItemMovement {
  readonly id: string;
  readonly orgId: string;
  readonly companyId: string;
  readonly branchId: string;
  readonly branchName: string | null;
  /** Null if no document made the movement. */
  readonly docType: string | null;
  /** Only for transfers between godowns. So is `toGodown`. */
  readonly fromGodown: string | null;
  readonly toGodown: string | null;
  readonly itemId: string;
  readonly qtyDelta: Decimal;
  readonly sourceType: string;
  readonly sourceId: string;
  readonly movedAt: string;
  readonly deviceId: string | null;
  readonly hlc: string;
  readonly syncStatus: string;
  readonly createdAt: string;
}

export interface MovementsRange {
  readonly companyId: string;
  readonly itemId: string;
  readonly limit?: number;
}

/**
 * The latest movements of an item. A transfer has two movements, one for each godown, but only the incoming one is
 * listed.
 */
export function movementsQuery({ companyId, itemId, limit = 50 }: MovementsRange): SqlQuery {
  return {
    sql: `SELECT sm.*, b.name AS branch_name, i.doc_type, gf.name AS from_godown, gt.name AS to_godown
      FROM stock_movements sm
      LEFT JOIN branches b ON b.id = sm.branch_id
      LEFT JOIN invoices i ON i.id = sm.source_id AND sm.source_type IN ('invoice', 'reversal')
      LEFT JOIN stock_transfers st ON st.id = sm.source_id AND sm.source_type = 'transfer'
      LEFT JOIN branches gf ON gf.id = st.from_branch_id
      LEFT JOIN branches gt ON gt.id = st.to_branch_id
      WHERE sm.company_id = ? AND sm.item_id = ?
        AND (sm.source_type IS NOT 'transfer' OR (st.deleted_at IS NULL AND CAST(sm.qty_delta AS REAL) >= 0))
      ORDER BY sm.moved_at DESC LIMIT ?`,
    params: [companyId, itemId, limit],
  };
}

export function mapMovements(rows: readonly Row[]): ItemMovement[] {
  return rows.map((row) => ({
    id: text(row, 'id'),
    orgId: text(row, 'org_id'),
    companyId: text(row, 'company_id'),
    branchId: text(row, 'branch_id'),
    branchName: str(row, 'branch_name'),
    docType: str(row, 'doc_type'),
    fromGodown: str(row, 'from_godown'),
    toGodown: str(row, 'to_godown'),
    itemId: text(row, 'item_id'),
    qtyDelta: num(row, 'qty_delta'),
    sourceType: text(row, 'source_type'),
    sourceId: text(row, 'source_id'),
    movedAt: text(row, 'moved_at'),
    deviceId: str(row, 'device_id'),
    hlc: text(row, 'hlc'),
    syncStatus: text(row, 'sync_status'),
    createdAt: text(row, 'created_at'),
  }));
}
