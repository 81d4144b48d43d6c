/*
 * Keeps the groups into which a company sorts its parties. Counts and balances are not stored with
 * a group but computed from its parties whenever the list is read. Membership lives in the
 * `group_id` of each party, so deleting a group must also change its parties. Changes are stamped
 * through the caller's write context, and those that touch several rows run in one transaction.
 */
import type { WriteContext } from '../ledger/journalWriter';
import { mapMeta, type RowMeta } from '../store/clock';
import type { CompanyDatabase, Row } from '../store/database';
import { int, minor, text } from '../store/rowReaders';
import { deleteRow, insertStamp, updateRow, updateRows } from '../store/rowStamp';
import { insertRows, raw, type SqlQuery, sql } from '../store/sql';
import { PARTY_BALANCE_SQL } from './partyBalance';

export interface PartyGroup extends RowMeta {
  readonly name: string;
  readonly sortOrder: number;
  readonly partyCount: number;
  /**
   * Positive if the parties together owe the shop. Debts in opposite directions cancel out: 500
   * and -200 give 300.
   */
  readonly balanceMinor: bigint;
}

export interface PartyGroupInput {
  readonly orgId: string;
  readonly companyId: string;
  readonly name: string;
}

/** All groups, each with the number and total balance of its parties. Inactive parties count, too. */
export function partyGroupsQuery(companyId: string): SqlQuery {
  // The alias must stay `p`, because the balance SQL refers to the party by that name. The value
  // goes into the SQL as it is, so pass only fixed SQL text, never user input.
  const ofMembers = (value: string) =>
    raw(`(SELECT ${value} FROM parties p
      WHERE p.company_id = g.company_id AND p.group_id = g.id AND p.deleted_at IS NULL)`);
  return sql`SELECT g.*, ${ofMembers('COUNT(*)')} AS party_count, ${ofMembers(`SUM(${PARTY_BALANCE_SQL})`)} AS balance
    FROM party_groups g WHERE g.company_id = ${companyId} AND g.deleted_at IS NULL
    ORDER BY g.sort_order, g.name COLLATE NOCASE`;
}

/**
 * For places that need only names: it avoids adding up the journal for every party.
 */
export function partyGroupNamesQuery(companyId: string): SqlQuery {
  return sql`SELECT id, name FROM party_groups WHERE company_id = ${companyId} AND deleted_at IS NULL ORDER BY name`;
}

export function mapPartyGroups(rows: readonly Row[]): PartyGroup[] {
  return rows.map((row) => ({
    ...mapMeta(row),
    name: text(row, 'name'),
    sortOrder: int(row, 'sort_order') ?? 0,
    partyCount: int(row, 'party_count') ?? 0,
    balanceMinor: minor(row, 'balance'),
  }));
}

/** The id of the live group with this name, or null. Ignores the group `exceptId`. */
export async function partyGroupNamed(
  db: CompanyDatabase,
  companyId: string,
  name: string,
  exceptId?: string | null,
): Promise<string | null> {
  // Spaces around the name and case do not matter, so " Retail " finds "retail". A missing
  // `exceptId` becomes a text because comparing an id with NULL is never true, and no group would
  // be found.
  const query = sql`SELECT id FROM party_groups WHERE company_id = ${companyId} AND deleted_at IS NULL
    AND LOWER(TRIM(name)) = LOWER(${name.trim()}) AND id <> ${exceptId ?? ''} LIMIT 1`;
  const row = await db.getOptional(query.sql, query.params);
  return row && text(row, 'id');
}

/** Adds a group at the end of the list. */
export async function createPartyGroup(
  db: CompanyDatabase,
  input: PartyGroupInput,
  ctx: WriteContext,
): Promise<string> {
  const id = ctx.uuid();
  // MAX returns one row even for an empty table, with NULL in it, so the first group gets 1.
  // Deleted groups count as well, so a new group comes after their places, too.
  const last = await db.get('SELECT MAX(sort_order) AS last FROM party_groups WHERE company_id = ?', [input.companyId]);
  const sortOrder = (int(last, 'last') ?? 0) + 1;
  const row = { id, name: input.name.trim(), sort_order: sortOrder, ...insertStamp(input, ctx) };
  await insertRows(db, 'party_groups', [row]);
  return id;
}

/**
 * Numbers the groups from 1 in the order of `ids`. A group that is not in the list keeps its old
 * number, so pass all of them.
 */
export async function reorderPartyGroups(
  db: CompanyDatabase,
  ids: readonly string[],
  ctx: WriteContext,
): Promise<void> {
  await db.writeTransaction(async (tx) => {
    const stored = await tx.getAll('SELECT id, sort_order FROM party_groups');
    const places = new Map(stored.map((row) => [text(row, 'id'), int(row, 'sort_order')]));
    for (const [index, id] of ids.entries()) {
      // Writes only the groups that moved. If a, b, c have 1, 2, 3 and the new order is a, c, b,
      // then c gets 2, b gets 3 and a is left alone.
      if (places.get(id) !== index + 1) await updateRow(tx, 'party_groups', id, { sort_order: index + 1 }, ctx);
    }
  });
}

/** Deletes a group. Its parties are kept, without a group. */
export async function deletePartyGroup(db: CompanyDatabase, id: string, ctx: WriteContext): Promise<void> {
  await db.writeTransaction(async (tx) => {
    // Deleted parties are included, so they do not keep pointing to the group either. One
    // transaction covers both steps, so no party is released unless the group is deleted, too.
    const members = await tx.getAll('SELECT id FROM parties WHERE group_id = ?', [id]);
    const ids = members.map((row) => text(row, 'id'));
    await updateRows(tx, 'parties', ids, { group_id: null }, ctx);
    await deleteRow(tx, 'party_groups', id, ctx);
  });
}
