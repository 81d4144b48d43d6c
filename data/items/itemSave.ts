import { type CustomValueInput, writeCustomValue } from '../customValue';
import type { CompanyDatabase, DbTransaction } from '../database';
import type { WriteContext } from '../journalWriter';
import { str, text } from '../rowReaders';
import { deleteRow, insertStamp, updateRow } from '../rowStamp';
import { type ColumnRecord, insertRows } from '../sql';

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
  const missing = new Set(categoryIds.filter((id) => id !== ''));
  const wanted = new Set(missing);
  const links = await tx.getAll('SELECT id, category_id, deleted_at FROM item_categories WHERE item_id = ?', [item.id]);
  for (const link of links.filter((row) => str(row, 'deleted_at') === null)) {
    if (wanted.has(text(link, 'category_id'))) missing.delete(text(link, 'category_id'));
    else await deleteRow(tx, 'item_categories', text(link, 'id'), ctx);
  }
  for (const link of links) {
    if (!missing.delete(text(link, 'category_id'))) continue;
    await updateRow(tx, 'item_categories', text(link, 'id'), { deleted_at: null }, ctx);
  }
  const rows = [...missing].map((categoryId) => ({
    id: ctx.uuid(),
    item_id: item.id,
    category_id: categoryId,
    ...insertStamp(item, ctx),
  }));
  await insertRows(tx, 'item_categories', rows);
}
