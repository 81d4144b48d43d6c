/*
 * Reads and writes the small master tables of a company. Each list has a static query and a static
 * mapper, which the watch methods pair up for live data and other callers can use for a single
 * read. New rows go through `insert`, which adds the id and the stamp; later changes go through
 * `updateRow` or `deleteRow` with fresh stamps. Custom fields need more care: their choices are
 * merged with the stored ones in a transaction, and each value is read from the column that fits
 * its field's type.
 */
import { Uqc } from '@/domain/gst/uqc';
import { mergedList } from '@/domain/shared/mergedList';
import { mapRecordNames, recordNamesQuery } from '../assistant/recordNames';
import { type TableName, tableColumns } from '../schema/schema';
import { mapMeta, type RowMeta } from '../store/clock';
import type { Row } from '../store/database';
import { jsonList } from '../store/jsonText';
import { Repository } from '../store/repository';
import { bool, int, str, text } from '../store/rowReaders';
import { deleteRow, insertStamp, type RowOwner, updateRow } from '../store/rowStamp';
import { assertColumns, type ColumnRecord, insertRows, raw, type SqlQuery, sql } from '../store/sql';
import { watchQuery } from '../store/watchQuery';

export interface Unit extends RowMeta {
  readonly code: string;
  readonly name: string;
  /** Decimal places of a quantity in this unit. */
  readonly decimals: number;
  /**
   * True for built-in units, which are listed first. Units made by `createUnit` always have false.
   */
  readonly isSystem: boolean;
  readonly uqc: string;
}

export interface Category extends RowMeta {
  readonly name: string;
  readonly parentId: string | null;
}

export interface CustomFieldDef extends RowMeta {
  /** The kind of record that has the field: "item", "party" or "invoice". */
  readonly entity: string;
  /**
   * Lower-case letters a to z, digits and underscores if the field was made by
   * `createCustomField`.
   */
  readonly key: string;
  readonly label: string;
  /** "text", "number", "date", "select" or "checkbox". */
  readonly type: string;
  /** The choices of a "select" field. */
  readonly options: readonly string[];
  readonly required: boolean;
  readonly showOnPrint: boolean;
  /**
   * Lower numbers come first. Fields with the same number are sorted by label.
   */
  readonly sortOrder: number;
  readonly section: string;
}

/** Values by the custom field's id. */
export type CustomValues = Readonly<Record<string, string | boolean | null>>;

export interface UnitInput extends RowOwner {
  readonly code: string;
  readonly name: string;
  readonly decimals?: number;
}

export interface CategoryInput extends RowOwner {
  readonly name: string;
  readonly parentId?: string | null;
}

export interface CustomFieldInput extends RowOwner {
  readonly entity: string;
  readonly section?: string;
  readonly key: string;
  readonly label: string;
  readonly type: string;
  readonly options?: readonly string[];
  readonly required?: boolean;
  readonly showOnPrint?: boolean;
  readonly sortOrder?: number;
}

/**
 * The tables in which `namesQuery` looks up names.
 */
const namedTables = ['categories', 'units', 'party_groups', 'tax_groups', 'branches', 'bank_accounts'] as const;

/**
 * One term of an ORDER BY list, with the column name as its first group: "is_system DESC" gives
 * "is_system". The anchors make a term with anything else in it fail as a whole.
 */
const orderTerm = /^(\w+)( COLLATE NOCASE)?( ASC| DESC)?$/i;

type OnError = (error: unknown) => void;

/**
 * Units, categories, custom fields and other small master tables. Does not check what may be saved or deleted: the
 * screens do.
 */
export class MasterRepository extends Repository {
  static mapNames = mapRecordNames;

  /** `order` is an ORDER BY list of plain columns, each with or without COLLATE NOCASE and DESC. */
  static listQuery(table: TableName, companyId: string, order: string): SqlQuery {
    // A term that does not match is passed on whole, so that `assertColumns` refuses it as an
    // unknown column. This check has to come before the query is built, because `order` goes into
    // the SQL as raw text.
    const columns = order.split(',').map((term) => orderTerm.exec(term.trim())?.[1] ?? term);
    assertColumns(table, columns, tableColumns[table]);
    return sql`SELECT * FROM ${raw(table)} WHERE company_id = ${companyId} AND deleted_at IS NULL ORDER BY ${raw(order)}`;
  }

  static unitsQuery(companyId: string): SqlQuery {
    // `is_system` is 1 for built-in units, so descending order puts them before the company's own.
    return MasterRepository.listQuery('units', companyId, 'is_system DESC, code');
  }

  static mapUnits(rows: readonly Row[]): Unit[] {
    return rows.map((row) => ({
      ...mapMeta(row),
      code: text(row, 'code'),
      name: text(row, 'name'),
      decimals: int(row, 'decimals') ?? 0,
      isSystem: bool(row, 'is_system'),
      uqc: text(row, 'uqc'),
    }));
  }

  static categoriesQuery(companyId: string): SqlQuery {
    return MasterRepository.listQuery('categories', companyId, 'name');
  }

  static mapCategories(rows: readonly Row[]): Category[] {
    return rows.map((row) => ({ ...mapMeta(row), name: text(row, 'name'), parentId: str(row, 'parent_id') }));
  }

  static customFieldsQuery({ companyId, entity = 'item' }: { companyId: string; entity?: string }): SqlQuery {
    return sql`SELECT * FROM custom_field_defs
      WHERE company_id = ${companyId} AND entity = ${entity} AND deleted_at IS NULL ORDER BY sort_order, label`;
  }

  static mapCustomFields(rows: readonly Row[]): CustomFieldDef[] {
    // Options that are not a JSON list become an empty list, so one spoilt row does not stop the
    // others from loading. Choices that are not text are turned into text.
    return rows.map((row) => ({
      ...mapMeta(row),
      entity: text(row, 'entity'),
      key: text(row, 'key'),
      label: text(row, 'label'),
      type: text(row, 'type'),
      options: jsonList(str(row, 'options')).map(String),
      required: bool(row, 'required'),
      showOnPrint: bool(row, 'show_on_print'),
      sortOrder: int(row, 'sort_order') ?? 0,
      section: str(row, 'section') ?? 'general',
    }));
  }

  /**
   * The values of a record's custom fields, including those of deleted fields. Sorted by time, so that
   * `mapCustomValues` uses the latest value of each field.
   */
  static customValuesQuery(recordId: string): SqlQuery {
    // The field's type is read along with the value, since `customValue` needs it to pick the
    // column. The join leaves out values whose field has no row at all.
    return sql`SELECT v.field_id, v.text_value, v.number_value, v.date_value, v.bool_value, f.type
      FROM custom_field_values v JOIN custom_field_defs f ON f.id = v.field_id
      WHERE v.entity_id = ${recordId} AND v.deleted_at IS NULL ORDER BY v.hlc, v.updated_at`;
  }

  static mapCustomValues(rows: readonly Row[]): CustomValues {
    // When a field occurs twice, the later row replaces the earlier one. Rows in another order
    // than that of `customValuesQuery` could therefore show an old value.
    return Object.fromEntries(rows.map((row) => [text(row, 'field_id'), customValue(row)]));
  }

  /** The number of records in which a custom field is filled in. An unticked checkbox does not count. */
  static filledCountQuery({ id, entity }: Pick<CustomFieldDef, 'id' | 'entity'>): SqlQuery {
    // Counts distinct records, because two devices may each have added a row for the same value. A
    // number of 0 counts as filled in, since it differs from empty text.
    return sql`SELECT COUNT(DISTINCT entity_id) AS n FROM custom_field_values
      WHERE field_id = ${id} AND entity = ${entity} AND deleted_at IS NULL
        AND (COALESCE(text_value, number_value, date_value, '') <> '' OR bool_value = 1)`;
  }

  /**
   * The default row keeps the destructuring from failing on an empty list.
   */
  static mapFilledCount([row = {}]: readonly Row[]): number {
    return int(row, 'n') ?? 0;
  }

  /** The names that the activity log shows in place of ids, e.g. the name of a category. */
  static namesQuery(companyId: string): SqlQuery {
    return recordNamesQuery(companyId, namedTables);
  }

  /**
   * Returns the result of `watchQuery`, as the other watch methods do, and passes mapped units to
   * `onData`.
   */
  watchUnits(companyId: string, onData: (units: Unit[]) => void, onError?: OnError) {
    return watchQuery(this.db, MasterRepository.unitsQuery(companyId), MasterRepository.mapUnits, onData, onError);
  }

  watchCategories(companyId: string, onData: (categories: Category[]) => void, onError?: OnError) {
    const query = MasterRepository.categoriesQuery(companyId);
    return watchQuery(this.db, query, MasterRepository.mapCategories, onData, onError);
  }

  watchCustomFields(
    of: { companyId: string; entity?: string },
    onData: (fields: CustomFieldDef[]) => void,
    onError?: OnError,
  ) {
    const query = MasterRepository.customFieldsQuery(of);
    return watchQuery(this.db, query, MasterRepository.mapCustomFields, onData, onError);
  }

  async customValues(recordId: string): Promise<CustomValues> {
    const { sql, params } = MasterRepository.customValuesQuery(recordId);
    return MasterRepository.mapCustomValues(await this.db.getAll(sql, params));
  }

  /**
   * The code is stored trimmed and in upper case, so " bag2 " becomes "BAG2". Without `decimals`,
   * quantities in the unit are whole numbers.
   */
  createUnit({ orgId, companyId, code, name, decimals = 0 }: UnitInput): Promise<string> {
    return this.insert('units', orgId, companyId, {
      code: code.trim().toUpperCase(),
      name: name.trim(),
      decimals,
      is_system: 0,
      uqc: Uqc.forCustomUnit(),
    });
  }

  createCategory({ orgId, companyId, name, parentId = null }: CategoryInput): Promise<string> {
    return this.insert('categories', orgId, companyId, { name: name.trim(), parent_id: parentId });
  }

  /**
   * The key is reduced to a fixed set of characters, e.g. "GST No." becomes "gst_no_". Different
   * keys can end up the same: "a-b" and "a b" both give "a_b".
   */
  createCustomField({ orgId, companyId, ...field }: CustomFieldInput): Promise<string> {
    return this.insert('custom_field_defs', orgId, companyId, {
      entity: field.entity,
      section: field.section ?? 'general',
      key: field.key
        .trim()
        .toLowerCase()
        .replace(/[^a-z0-9_]/g, '_'),
      label: field.label.trim(),
      type: field.type,
      options: JSON.stringify(field.options ?? []),
      required: field.required ? 1 : 0,
      show_on_print: field.showOnPrint ? 1 : 0,
      sort_order: field.sortOrder ?? 0,
    });
  }

  async insert(table: TableName, orgId: string, companyId: string, values: ColumnRecord): Promise<string> {
    const id = this.uuid();
    // The id and the stamp are spread after the values, so they win over columns of the same name
    // in `values`.
    await insertRows(this.db, table, [{ ...values, id, ...insertStamp({ orgId, companyId }, this.stamps()) }]);
    return id;
  }

  /** Pass `deleted_at: null` to restore a deleted row. */
  update(table: TableName, id: string, values: ColumnRecord): Promise<void> {
    return updateRow(this.db, table, id, values, this.stamps());
  }

  /** Changes a custom field. Keeps the choices that other devices have added since the form was opened. */
  updateCustomField(
    id: string,
    values: ColumnRecord,
    { filled, typed }: { readonly filled: readonly string[]; readonly typed: readonly string[] },
  ): Promise<void> {
    // Reading and writing share one transaction, so that no other write can change the choices
    // between the merge and the update.
    return this.db.writeTransaction(async (tx) => {
      const field = await tx.get('SELECT options FROM custom_field_defs WHERE id = ?', [id]);
      const stored = jsonList(str(field, 'options')).map(String);
      // `filled` is what the form started with and `typed` what it holds now; their difference is
      // applied to the stored list. With red and blue filled, blue and green typed, and black
      // added to the stored list, the result is blue, green, black. Choices are compared without
      // regard to case.
      const options = JSON.stringify(mergedList(filled, typed, stored, (option) => option.toLowerCase()));
      // The stored list is encoded again before comparing, so that mere differences in JSON
      // spacing do not count as a change.
      const isChanged = options !== JSON.stringify(stored);
      // Options are written only if the merge changed them, and then replace any `options` in
      // `values`.
      await updateRow(tx, 'custom_field_defs', id, { ...values, ...(isChanged && { options }) }, this.stamps());
    });
  }

  rename(table: TableName, id: string, name: string): Promise<void> {
    return this.update(table, id, { name: name.trim() });
  }

  /**
   * The row stays in the table, so `namesQuery` can still name it and `update` can restore it.
   */
  softDelete(table: TableName, id: string): Promise<void> {
    return deleteRow(this.db, table, id, this.stamps());
  }
}

/**
 * Picks the one column that belongs to the field's type. Numbers are returned as text, and "text",
 * "select" and unknown types share the text column.
 */
function customValue(row: Row): string | boolean | null {
  switch (row.type) {
    case 'number':
      return str(row, 'number_value');
    case 'date':
      return str(row, 'date_value');
    case 'checkbox':
      return bool(row, 'bool_value');
    default:
      return str(row, 'text_value');
  }
}
