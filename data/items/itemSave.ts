import { type CustomValueInput, writeCustomValue } from '../company/customValue';
import type { WriteContext } from '../ledger/journalWriter';
import type { CompanyDatabase, DbTransaction, Row } from '../store/database';
import { str, text } from '../store/rowReaders';
import { insertStamp, updateRow, updateRows } from '../store/rowStamp';
import { type ColumnRecord, insertRows } from '../store/sql';

type Writing = Omit<WriteContext, 'deviceId'>;

export interface ItemSaveInput {
  /** Absent for a new item. */
  readonly id?: string | null;
  readonly orgId: string;
  readonly companyId: string;
  /** By column name; a column that is not named keeps its value. */
  readonly fields: ColumnRecord;
  /** By the id of the custom field. */
  readonly customFields?: Readonly<Record<string, CustomValueInput['value'] | undefined>>;
  /** Every category of the item. Absent leaves them as they are. */
  readonly categoryIds?: readonly string[];
}

/** Writes an item with its custom fields and categories, and gives its id. */
export async function saveItem(db: CompanyDatabase, input: ItemSaveInput, ctx: Writing): Promise<string> {
  const { fields, customFields = {}, categoryIds } = input;
  const id = input.id || ctx.uuid();
  await db.writeTransaction(async (tx) => {
    if (input.id) await updateRow(tx, 'items', id, fields, ctx);
    else await insertRows(tx, 'items', [{ ...fields, id, ...insertStamp(input, ctx) }]);
    const { orgId, companyId } = input;
    for (const [fieldId, value = null] of Object.entries(customFields)) {
      await writeCustomValue(tx, { orgId, companyId, entity: 'item', entityId: id, fieldId, value }, ctx);
    }
    if (categoryIds) await writeCategoryLinks(tx, { ...input, id }, categoryIds, ctx);
  });
  return id;
}

/**
 * Links the item to exactly these categories. A link that was removed is taken up again, so that two devices that do so
 * end with one row.
 */
async function writeCategoryLinks(
  tx: DbTransaction,
  item: { id: string; orgId: string; companyId: string },
  categoryIds: readonly string[],
  ctx: Writing,
) {
  const wanted = new Set(categoryIds.filter((id) => id !== ''));
  const links = await tx.getAll('SELECT id, category_id, deleted_at FROM item_categories WHERE item_id = ?', [item.id]);
  const live = links.filter((link) => str(link, 'deleted_at') === null);
  const dropped = live.filter((link) => !wanted.has(text(link, 'category_id')));
  const linked = new Set(live.map((link) => text(link, 'category_id')));
  const missing = new Set([...wanted].filter((id) => !linked.has(id)));
  const revived = links.filter((link) => missing.delete(text(link, 'category_id')));
  const ids = (rows: readonly Row[]) => rows.map((row) => text(row, 'id'));
  await updateRows(tx, 'item_categories', ids(dropped), { deleted_at: ctx.now }, ctx);
  await updateRows(tx, 'item_categories', ids(revived), { deleted_at: null }, ctx);
  const rows = [...missing].map((categoryId) => ({
    id: ctx.uuid(),
    item_id: item.id,
    category_id: categoryId,
    ...insertStamp(item, ctx),
  }));
  await insertRows(tx, 'item_categories', rows);
}
