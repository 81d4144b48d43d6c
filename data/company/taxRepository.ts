/*
 * Stores a company's tax rates and the groups that combine them, and adds up what each group
 * charges. Reads pair a query with the map function that knows its column names, so that the same
 * pair serves one-time reads and watches. Groups hold only the ids of their rates through member
 * rows, and totals are computed on reading, never stored. Changes that touch both a group and its
 * members run in one transaction with one set of stamps. The write methods call neither `usage`
 * nor `nameTaken`; those checks are left to the caller.
 */
import type { Decimal } from '@/domain/money/decimal';
import { mapMeta, type RowMeta } from '../store/clock';
import type { DbTransaction, Row } from '../store/database';
import { columnsOf, type FieldColumns, trimmed } from '../store/fieldColumns';
import { Repository } from '../store/repository';
import { bool, num, realDec, text } from '../store/rowReaders';
import { deleteRow, insertStamp, type RowOwner, updateRow, updateRows } from '../store/rowStamp';
import { insertRows, raw, type SqlQuery, sql } from '../store/sql';
import { watchQuery } from '../store/watchQuery';
import { mapTaxChoices, memberRatesSql, taxChoicesQuery } from './taxChoices';

/** A tax group: rates that are charged together. */
export interface TaxGroupSummary {
  readonly id: string;
  readonly name: string;
  readonly isDefault: boolean;
  /**
   * Sum of the CGST, SGST and IGST percentages, e.g. 9 + 9 = 18. A rate of the kind "other" is in
   * neither this nor cessRate.
   */
  readonly gstRate: Decimal;
  readonly cessRate: Decimal;
  /** Names of the group's rates, joined by " + ". */
  readonly components: string;
  /**
   * Read from the group's own row, not derived from its rates.
   */
  readonly exempt: boolean;
}

export interface TaxRate extends RowMeta {
  readonly name: string;
  /** "cgst", "sgst", "igst", "cess", "other" or "exempt". */
  readonly component: string;
  readonly percent: Decimal;
  readonly isSystem: boolean;
}

export interface TaxGroupMember {
  readonly groupId: string;
  readonly rateId: string;
}

/** The kind of record that uses a tax. A tax that is in use cannot be changed or deleted. */
export type TaxUsage = 'group' | 'transaction' | 'item';

interface RateInput {
  readonly name: string;
  readonly component: string;
  readonly percent: Decimal;
}

/**
 * `rateIds` is the complete list of rates that the group is to have, not a list of changes.
 * Duplicates are dropped and the order is not stored.
 */
interface GroupInput extends RowOwner {
  readonly name: string;
  readonly rateIds: readonly string[];
}

type Stamps = Parameters<typeof insertStamp>[1];
type OnError = (error: unknown) => void;

/**
 * SQL for the total percentage of the given components among the joined rates `r`. Percentages are
 * stored as text, hence the cast. Other components yield NULL, which SUM skips; if nothing is
 * left, COALESCE turns the NULL into 0. With 28 IGST and 12.5 cess, `sumOf('cess')` gives 12.5.
 * The names are pasted into the SQL, so pass only literals.
 */
const sumOf = (...components: string[]) =>
  `COALESCE(SUM(CASE WHEN r.component IN ('${components.join("', '")}') THEN CAST(r.percent AS REAL) END), 0)`;
const ratesSql = `${sumOf('cgst', 'sgst', 'igst')} AS gst_rate, ${sumOf('cess')} AS cess_rate`;

/**
 * Shared by creating and updating, so that both trim names and store percentages as text in the
 * same way.
 */
const rateColumns: FieldColumns<RateInput> = {
  name: ['name', trimmed],
  component: ['component', trimmed],
  percent: ['percent', (percent) => percent.toFixed()],
};

export class TaxRepository extends Repository {
  static choicesQuery = taxChoicesQuery;
  static mapChoices = mapTaxChoices;

  /**
   * The left join keeps groups that have no live rates; their totals are 0. Grouping by id folds
   * the joined rates into one row per group.
   */
  static groupsQuery(companyId: string): SqlQuery {
    return {
      sql: `SELECT g.id, g.name, g.is_default, g.exempt, ${ratesSql}, group_concat(r.name, ' + ') AS components
        FROM tax_groups g LEFT JOIN ${memberRatesSql}
        WHERE g.company_id = ? AND g.deleted_at IS NULL GROUP BY g.id ORDER BY g.exempt, gst_rate, g.name`,
      params: [companyId],
    };
  }

  /**
   * The totals are floating-point sums made by SQL, so they are read with `realDec`, unlike the
   * stored text percentages in `mapRates`.
   */
  static mapGroups(rows: readonly Row[]): TaxGroupSummary[] {
    return rows.map((row) => ({
      id: text(row, 'id'),
      name: text(row, 'name'),
      isDefault: bool(row, 'is_default'),
      gstRate: realDec(row, 'gst_rate'),
      cessRate: realDec(row, 'cess_rate'),
      components: text(row, 'components'),
      exempt: bool(row, 'exempt'),
    }));
  }

  static ratesQuery(companyId: string): SqlQuery {
    // The cast sorts by number; as text, 18 would come before 9.
    return sql`SELECT * FROM tax_rates
      WHERE company_id = ${companyId} AND deleted_at IS NULL ORDER BY component, CAST(percent AS REAL)`;
  }

  static mapRates(rows: readonly Row[]): TaxRate[] {
    return rows.map((row) => ({
      ...mapMeta(row),
      name: text(row, 'name'),
      component: text(row, 'component'),
      percent: num(row, 'percent'),
      isSystem: bool(row, 'is_system'),
    }));
  }

  /**
   * Looks only at the member rows, so a member whose rate was deleted is still listed.
   */
  static membersQuery(companyId: string): SqlQuery {
    return sql`SELECT group_id, rate_id FROM tax_group_members WHERE company_id = ${companyId} AND deleted_at IS NULL`;
  }

  static mapMembers(rows: readonly Row[]): TaxGroupMember[] {
    return rows.map((row) => ({ groupId: text(row, 'group_id'), rateId: text(row, 'rate_id') }));
  }

  watchGroups(companyId: string, onData: (groups: TaxGroupSummary[]) => void, onError?: OnError) {
    return watchQuery(this.db, TaxRepository.groupsQuery(companyId), TaxRepository.mapGroups, onData, onError);
  }

  watchRates(companyId: string, onData: (rates: TaxRate[]) => void, onError?: OnError) {
    return watchQuery(this.db, TaxRepository.ratesQuery(companyId), TaxRepository.mapRates, onData, onError);
  }

  /**
   * Adds up the live rates of one group. An aggregate without GROUP BY returns one row even if
   * nothing matches, so an unknown id gives 0 for both rates.
   */
  async ratesForGroup(groupId: string): Promise<{ gstRate: Decimal; cessRate: Decimal }> {
    // `memberRatesSql` refers to `g.id`, so the id is wrapped in a one-row table named `g`. The
    // group's own row is not read.
    const row = await this.db.get(`SELECT ${ratesSql} FROM (SELECT ? AS id) g JOIN ${memberRatesSql}`, [groupId]);
    return { gstRate: realDec(row, 'gst_rate'), cessRate: realDec(row, 'cess_rate') };
  }

  async createRate({ orgId, companyId, ...rate }: RowOwner & RateInput): Promise<string> {
    const id = this.uuid();
    const stamp = insertStamp({ orgId, companyId }, this.stamps());
    await insertRows(this.db, 'tax_rates', [{ id, ...columnsOf(rateColumns, rate), is_system: 0, ...stamp }]);
    return id;
  }

  /**
   * Groups refer to the rate by id, so they charge the new percentage from the next read on.
   */
  updateRate(id: string, rate: Partial<RateInput>): Promise<void> {
    return updateRow(this.db, 'tax_rates', id, columnsOf(rateColumns, rate), this.stamps());
  }

  /** Deletes a rate. Tax groups keep it as a member, but ignore deleted rates. */
  deleteRate(id: string): Promise<void> {
    return deleteRow(this.db, 'tax_rates', id, this.stamps());
  }

  async createGroup({ name, rateIds, ...owner }: GroupInput): Promise<string> {
    const id = this.uuid();
    const stamps = this.stamps();
    // Without the transaction, a failure in between could leave a group without its rates.
    await this.db.writeTransaction(async (tx) => {
      const group = { id, name: name.trim(), is_system: 0, is_default: 0, ...insertStamp(owner, stamps) };
      await insertRows(tx, 'tax_groups', [group]);
      await this.addMembers(tx, id, rateIds, owner, stamps);
    });
    return id;
  }

  /** Renames a group and replaces its rates. */
  async updateGroup(id: string, { name, rateIds, ...owner }: GroupInput): Promise<void> {
    const stamps = this.stamps();
    await this.db.writeTransaction(async (tx) => {
      await updateRow(tx, 'tax_groups', id, { name: name.trim() }, stamps);
      // Only the difference is written, so the rows of rates that stay keep their ids and stamps.
      // Going from A, B to B, C removes A, adds C and leaves B alone.
      const members = await liveMembers(tx, id);
      const removed = members.filter((member) => !rateIds.includes(text(member, 'rate_id')));
      await removeMembers(tx, removed, stamps);
      // Built from live rows only, so a rate that was removed earlier and is chosen again gets a
      // new row.
      const memberRateIds = new Set(members.map((member) => text(member, 'rate_id')));
      await this.addMembers(
        tx,
        id,
        rateIds.filter((rateId) => !memberRateIds.has(rateId)),
        owner,
        stamps,
      );
    });
  }

  renameGroup(id: string, name: string): Promise<void> {
    return updateRow(this.db, 'tax_groups', id, { name: name.trim() }, this.stamps());
  }

  async deleteGroup(id: string): Promise<void> {
    const stamps = this.stamps();
    await this.db.writeTransaction(async (tx) => {
      await deleteRow(tx, 'tax_groups', id, stamps);
      // The members must go too: `ratesForGroup` and `membersQuery` do not check whether the group
      // is deleted.
      await removeMembers(tx, await liveMembers(tx, id), stamps);
    });
  }

  /**
   * Returns the kind of record that uses a rate or group, or null if none does. Cancelled documents count, deleted ones
   * do not.
   */
  async usage(kind: 'rate' | 'group', id: string): Promise<TaxUsage | null> {
    // A column name cannot be a bound parameter. The text is one of two constants, so no input
    // reaches the SQL here.
    const column = raw(kind === 'rate' ? 'tax_rate_id' : 'tax_group_id');
    // The order is the ranking: the first query that finds a row decides the answer. They are only
    // built here and run in the loop below.
    const uses: [TaxUsage, SqlQuery][] = [
      [
        'transaction',
        sql`SELECT 1 FROM invoice_lines l JOIN invoices i ON i.id = l.invoice_id
          WHERE l.${column} = ${id} AND i.deleted_at IS NULL LIMIT 1`,
      ],
      ['item', sql`SELECT 1 FROM items WHERE ${column} = ${id} AND deleted_at IS NULL LIMIT 1`],
      ['item', sql`SELECT 1 FROM expense_items WHERE ${column} = ${id} AND deleted_at IS NULL LIMIT 1`],
    ];
    // Only rates can be members of a group. This use goes to the front, so it outranks documents
    // and items.
    if (kind === 'rate') {
      uses.unshift([
        'group',
        sql`SELECT 1 FROM tax_group_members m JOIN tax_groups g ON g.id = m.group_id
          WHERE m.rate_id = ${id} AND m.deleted_at IS NULL AND g.deleted_at IS NULL LIMIT 1`,
      ]);
    }
    for (const [usage, query] of uses) {
      if (await this.db.getOptional(query.sql, query.params)) return usage;
    }
    return null;
  }

  /**
   * Whether a tax rate or a tax group already has this name. Names are unique across both, since pickers list rates and
   * groups together.
   */
  async nameTaken(companyId: string, name: string, exceptId?: string | null): Promise<boolean> {
    // `IS NOT` matters when there is no exception: `id IS NOT NULL` holds for a row with an id,
    // whereas `id <> NULL` would match nothing. NOCASE ignores case for the letters A to Z only.
    const sameNameQuery = (table: 'tax_rates' | 'tax_groups') => sql`SELECT id FROM ${raw(table)}
      WHERE company_id = ${companyId} AND deleted_at IS NULL AND name = ${name.trim()} COLLATE NOCASE
        AND id IS NOT ${exceptId ?? null}`;
    const query = sql`${sameNameQuery('tax_rates')} UNION ALL ${sameNameQuery('tax_groups')} LIMIT 1`;
    return (await this.db.getOptional(query.sql, query.params)) !== null;
  }

  private async addMembers(
    tx: DbTransaction,
    groupId: string,
    rateIds: readonly string[],
    owner: RowOwner,
    stamps: Stamps,
  ) {
    // The set drops repeated ids, so cess given twice becomes one row. Rates that are already in
    // the group are not checked here; `updateGroup` filters them out first.
    const rows = [...new Set(rateIds)].map((rateId) => ({
      id: this.uuid(),
      group_id: groupId,
      rate_id: rateId,
      ...insertStamp(owner, stamps),
    }));
    // `rows` is empty when an update adds no rates.
    await insertRows(tx, 'tax_group_members', rows);
  }
}

/**
 * Includes members whose rate is deleted, so that updating or deleting the group can clear those
 * rows as well.
 */
function liveMembers(tx: DbTransaction, groupId: string): Promise<Row[]> {
  return tx.getAll('SELECT id, rate_id FROM tax_group_members WHERE group_id = ? AND deleted_at IS NULL', [groupId]);
}

/**
 * Marks the rows as deleted instead of erasing them, with the time from the caller's stamps. The
 * list may be empty.
 */
function removeMembers(tx: DbTransaction, members: readonly Row[], stamps: Stamps): Promise<void> {
  const ids = members.map((member) => text(member, 'id'));
  return updateRows(tx, 'tax_group_members', ids, { deleted_at: stamps.now }, stamps);
}
