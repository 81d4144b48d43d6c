import { joinSql, raw, type SqlQuery, sql, sqlList } from '@/data/store/sql';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import type { Asked } from '../engine/report';
import { heldOnSql } from './heldOn';

const columnOfParam = { firm_id: 'firm_id', branch_id: 'branch_id', party_id: 'party_id', user_id: 'created_by' };

/**
 * Condition for the chosen firm, godown, party, party group and user, on documents (`i`) or payments (`p`). It matches
 * records of any date, including deleted ones.
 */
export function everChosen({ companyId, params, to }: Asked, table: 'i' | 'p'): SqlQuery {
  const column = (name: string) => raw(`${table}.${name}`);
  return joinSql(
    [
      sql`${column('company_id')} = ${companyId}`,
      ...Object.entries(columnOfParam).flatMap(([param, name]) => {
        const value = params[param];
        return value ? [sql`${column(name)} = ${value}`] : [];
      }),
      ...(params.group_id
        ? [
            sql`${column('party_id')} IN (SELECT id FROM parties WHERE ${heldOnSql('parties', 'group_id', to)} = ${params.group_id})`,
          ]
        : []),
    ],
    ' AND ',
  );
}

/**
 * The condition of `everChosen`, but only for records of the period, without drafts and deleted records. Cancelled ones
 * are included.
 */
const chosenRecords = (asked: Asked, table: 'i' | 'p', date: string): SqlQuery =>
  sql`${everChosen(asked, table)} AND ${raw(`${table}.${date}`)} BETWEEN ${asked.from} AND ${asked.to}
    AND ${raw(table)}.deleted_at IS NULL AND ${raw(table)}.status <> 'draft'`;

/**
 * Condition for the period's documents of these types, with the chosen filters. Includes cancelled documents. The table
 * must be named `i`.
 */
export const chosenDocuments = (asked: Asked, docTypes: readonly string[]): SqlQuery =>
  sql`i.doc_type IN (${sqlList(docTypes)}) AND ${chosenRecords(asked, 'i', 'doc_date')}`;

export const liveDocuments = (asked: Asked, docTypes: readonly string[]): SqlQuery =>
  sql`${chosenDocuments(asked, docTypes)} AND i.status <> 'cancelled'`;

/**
 * Condition for the period's payments, with the chosen filters. Includes cancelled payments. The table must be named
 * `p`.
 */
export const chosenPayments = (asked: Asked, kinds: readonly string[] = ['in', 'out']): SqlQuery =>
  sql`p.kind IN (${sqlList(kinds)}) AND ${chosenRecords(asked, 'p', 'pay_date')}`;

/** Condition for the chosen item and category. An item's main category counts as it was at the end of the period. */
export function chosenItem({ companyId, params, to }: Asked, id: string): SqlQuery {
  const { item_id: itemId, category_id: categoryId } = params;
  const formerCategory = heldOnSql('held', 'category_id', to);
  const inCategory = (category: string) => sql`${raw(id)} IN (SELECT item_id FROM item_categories
      WHERE company_id = ${companyId} AND category_id = ${category} AND deleted_at IS NULL
    EXCEPT SELECT held.id FROM items held WHERE held.past IS NOT NULL AND held.category_id = ${category} AND ${formerCategory} <> ${category}
    UNION SELECT held.id FROM items held WHERE held.past IS NOT NULL AND ${formerCategory} = ${category})`;
  return sql`${itemId ? sql`${raw(id)} = ${itemId}` : raw('1')} AND ${categoryId ? inCategory(categoryId) : raw('1')}`;
}

export const salesSide = [...DocTypeSets.sold];
export const purchaseSide = [...DocTypeSets.bought];
export const tradeTypes = [...DocTypeSets.trade];

export const isSalesSide = (docType: unknown): boolean => DocTypeSets.sold.has(`${docType}`);

/** -1 for returns, so that `moneySum` and `qtySum` subtract them; 1 for other documents. */
export const weightOf = (docType: unknown): 1 | -1 => (DocTypeSets.returns.has(`${docType}`) ? -1 : 1);

/** The same report input, but from the first record to the end of the period. */
export const sinceEver = (asked: Asked): Asked => ({ ...asked, from: '' });
