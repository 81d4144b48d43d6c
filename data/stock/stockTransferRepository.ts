import { totalQuantity } from '@/domain/documents/totalQuantity';
import { type Decimal, toDecimal, zero } from '@/domain/money/decimal';
import { twoUnitsOf, type UnitChoice } from '../items/itemLookups';
import type { Row } from '../store/database';
import { dec, int, realDec, str, text } from '../store/rowReaders';
import { joinSql, raw, type SqlQuery, sql } from '../store/sql';
import { mapRowCount, mapRowWindow, type RowWindow } from '../store/window';
import { onHandSql } from './onHand';

/** Absent and empty fields do not filter. */
export interface StockTransferFilter {
  /** YYYY-MM-DD. `from` and `to` are both included. */
  readonly from?: string | null;
  readonly to?: string | null;
  /** Id of the godown that the goods leave or enter. */
  readonly godownId?: string | null;
}

export interface StockTransferListRow {
  readonly id: string;
  readonly date: string;
  readonly fromGodownId: string;
  readonly toGodownId: string;
  readonly fromGodown: string;
  readonly toGodown: string;
  /** E.g. "Soap(5), Rice(2.5)". */
  readonly items: string;
  readonly itemCount: number;
  /** A single total if all lines have the same unit, or else one total for each unit, e.g. "2.5 KGS, 3 BOX". */
  readonly totalQty: string;
  readonly createdAt: string;
}

export interface StockTransferViewLine {
  readonly lineNo: number;
  readonly itemId: string;
  readonly itemCode: string;
  readonly itemName: string;
  /** Unit of `qty`. */
  readonly unit: string;
  readonly qty: Decimal;
}

export interface StockTransferView {
  readonly id: string;
  readonly date: string;
  readonly fromGodownId: string;
  readonly fromGodown: string;
  readonly toGodownId: string;
  readonly toGodown: string;
  readonly deleted: boolean;
  readonly lines: readonly StockTransferViewLine[];
  /** A single total if all lines have the same unit, or else one total for each unit, e.g. "2.5 KGS, 3 BOX". */
  readonly totalQty: string;
}

/** Goods that can be moved, with their stock in the source godown. */
export interface TransferItemOption {
  readonly id: string;
  readonly name: string;
  readonly code: string;
  readonly unit: string;
  /** Null if the item has no secondary unit. */
  readonly units: UnitChoice | null;
  /** In the base unit. */
  readonly stock: Decimal;
}

/** Quantity of the transfer line `l`, in the unit in which it was entered. */
const movedQty = raw('COALESCE(l.unit_qty, l.qty)');

/** Conditions for the transfer `st`. */
function where(companyId: string, { from, to, godownId }: StockTransferFilter = {}): SqlQuery {
  const conditions = [sql`WHERE st.company_id = ${companyId} AND st.deleted_at IS NULL`];
  if (from) conditions.push(sql`st.transfer_date >= ${from}`);
  if (to) conditions.push(sql`st.transfer_date <= ${to}`);
  if (godownId) conditions.push(sql`(st.from_branch_id = ${godownId} OR st.to_branch_id = ${godownId})`);
  return joinSql(conditions, ' AND ');
}

const withGodowns = raw(`FROM stock_transfers st
  LEFT JOIN branches f ON f.id = st.from_branch_id AND f.deleted_at IS NULL
  LEFT JOIN branches t ON t.id = st.to_branch_id AND t.deleted_at IS NULL`);

function countQuery(companyId: string, filter: StockTransferFilter = {}): SqlQuery {
  return sql`SELECT COUNT(*) AS n FROM stock_transfers st ${where(companyId, filter)}`;
}

function listQuery(companyId: string, limit: number, offset: number, filter: StockTransferFilter = {}): SqlQuery {
  // The subquery sorts the lines first, since GROUP_CONCAT alone keeps no order.
  return sql`SELECT st.id, st.transfer_date, st.from_branch_id, st.to_branch_id, f.name AS from_name, t.name AS to_name,
      (SELECT GROUP_CONCAT(piece, ', ') FROM (SELECT i.name || '(' || CAST(${movedQty} AS NUMERIC) || COALESCE(' ' || l.unit_code, '') || ')' AS piece
        FROM stock_transfer_lines l JOIN items i ON i.id = l.item_id
        WHERE l.transfer_id = st.id ORDER BY l.line_no)) AS items,
      (SELECT COUNT(*) FROM stock_transfer_lines l WHERE l.transfer_id = st.id) AS item_count,
      (SELECT GROUP_CONCAT(${movedQty} || ' ' || COALESCE(l.unit_code, u.code, ''), '|') FROM stock_transfer_lines l
        LEFT JOIN items i ON i.id = l.item_id LEFT JOIN units u ON u.id = i.unit_id
        WHERE l.transfer_id = st.id) AS qtys, st.created_at,
      ${offset} AS window_offset
    ${withGodowns}
    ${where(companyId, filter)} ORDER BY st.transfer_date DESC, st.created_at DESC, st.id DESC
    LIMIT ${limit} OFFSET ${offset}`;
}

/** Adds up quantities such as "5 PCS|2.5 KGS" by unit, as decimals. SQLite would add them as floating-point numbers. */
function totalOf(joined: string): string {
  const pieces = joined.split('|').map((piece) => piece.trim().split(' '));
  return totalQuantity(pieces.map(([qty, ...unit]) => ({ qty: qty ? toDecimal(qty) : zero, unit: unit.join(' ') })));
}

function mapListRow(row: Row): StockTransferListRow {
  return {
    id: text(row, 'id'),
    date: text(row, 'transfer_date'),
    fromGodownId: text(row, 'from_branch_id'),
    toGodownId: text(row, 'to_branch_id'),
    fromGodown: text(row, 'from_name'),
    toGodown: text(row, 'to_name'),
    items: text(row, 'items'),
    itemCount: int(row, 'item_count') ?? 0,
    totalQty: totalOf(text(row, 'qtys')),
    createdAt: text(row, 'created_at'),
  };
}

const mapList = (rows: readonly Row[]): StockTransferListRow[] => rows.map(mapListRow);
const mapWindow = (rows: readonly Row[]): RowWindow<StockTransferListRow> => mapRowWindow(rows, mapListRow);

function viewQuery(id: string): SqlQuery {
  return sql`SELECT st.id, st.transfer_date, st.from_branch_id, st.to_branch_id, f.name AS from_name, t.name AS to_name,
      st.deleted_at, l.line_no, l.item_id, ${movedQty} AS qty, i.name AS item_name, i.sku,
      COALESCE(l.unit_code, u.code) AS unit
    ${withGodowns}
      LEFT JOIN stock_transfer_lines l ON l.transfer_id = st.id
      LEFT JOIN items i ON i.id = l.item_id LEFT JOIN units u ON u.id = i.unit_id
    WHERE st.id = ${id} ORDER BY l.line_no`;
}

/** Also returns deleted transfers, so that their page can say that they were deleted. */
function mapView(rows: readonly Row[]): StockTransferView | null {
  const [first] = rows;
  if (!first) return null;
  const lines = rows.filter((row) => text(row, 'item_id')).map(mapViewLine);
  return {
    id: text(first, 'id'),
    date: text(first, 'transfer_date'),
    fromGodownId: text(first, 'from_branch_id'),
    fromGodown: text(first, 'from_name'),
    toGodownId: text(first, 'to_branch_id'),
    toGodown: text(first, 'to_name'),
    deleted: str(first, 'deleted_at') !== null,
    lines,
    totalQty: totalQuantity(lines),
  };
}

function mapViewLine(row: Row): StockTransferViewLine {
  return {
    lineNo: int(row, 'line_no') ?? 0,
    itemId: text(row, 'item_id'),
    itemCode: text(row, 'sku'),
    itemName: text(row, 'item_name'),
    unit: text(row, 'unit'),
    qty: toDecimal(text(row, 'qty')),
  };
}

function itemOptionsQuery(companyId: string, godownId: string): SqlQuery {
  const movements = sql`m.company_id = i.company_id AND m.item_id = i.id AND m.branch_id = ${godownId}`;
  return sql`SELECT i.id, i.name, i.sku, u.code AS unit, s.code AS second_unit, i.conversion_factor, ${onHandSql(movements)} AS stock
    FROM items i LEFT JOIN units u ON u.id = i.unit_id LEFT JOIN units s ON s.id = i.secondary_unit_id
    WHERE i.company_id = ${companyId} AND i.deleted_at IS NULL AND i.kind = 'goods' AND COALESCE(i.is_active, 1) = 1
    ORDER BY i.name COLLATE NOCASE`;
}

function mapItemOptions(rows: readonly Row[]): TransferItemOption[] {
  return rows.map((row) => ({
    id: text(row, 'id'),
    name: text(row, 'name'),
    code: text(row, 'sku'),
    unit: text(row, 'unit'),
    units: twoUnitsOf({ base: text(row, 'unit'), secondary: text(row, 'second_unit') }, dec(row, 'conversion_factor')),
    stock: realDec(row, 'stock'),
  }));
}

/** Queries for stock transfers between godowns. Only `Finalizer` writes them. */
export const StockTransferRepository = {
  where,
  countQuery,
  listQuery,
  viewQuery,
  itemOptionsQuery,
  mapCount: mapRowCount,
  mapList,
  mapWindow,
  mapView,
  mapItemOptions,
} as const;
