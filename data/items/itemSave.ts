import { type CustomValueInput, writeCustomValue } from '../company/customValue';
import type { WriteContext } from '../ledger/journalWriter';
import type { CompanyDatabase } from '../store/database';
import { assertLiveRow } from '../store/liveRow';
import { insertStamp, updateRow } from '../store/rowStamp';
import { type ColumnRecord, insertRows } from '../store/sql';
import { type CategoriesEdit, editCategories, writeCategoryLinks } from './itemCategories';

export interface ItemSaveInput {
  /** The item's id. Absent for a new item. */
  readonly id?: string | null;
  readonly orgId: string;
  readonly companyId: string;
  /** Values by column name. Other columns keep their values. */
  readonly fields: ColumnRecord;
  /** Values by the custom field's id. */
  readonly customFields?: Readonly<Record<string, CustomValueInput['value'] | undefined>>;
  /** If given, replaces all categories of the item. */
  readonly categoryIds?: readonly string[];
  /**
   * A change that is merged into the stored categories, so that a category added by another device meanwhile is kept.
   */
  readonly categories?: CategoriesEdit | null;
}

/** Saves an item with its custom fields and categories, and returns its id. */
export async function saveItem(
  db: CompanyDatabase,
  input: ItemSaveInput,
  ctx: Omit<WriteContext, 'deviceId'>,
): Promise<string> {
  const { orgId, companyId, fields, customFields = {}, categoryIds, categories } = input;
  const id = input.id || ctx.uuid();
  await db.writeTransaction(async (tx) => {
    if (input.id) {
      await assertLiveRow(tx, 'items', id);
      await updateRow(tx, 'items', id, fields, ctx);
    } else await insertRows(tx, 'items', [{ ...fields, id, ...insertStamp(input, ctx) }]);
    for (const [fieldId, value = null] of Object.entries(customFields)) {
      await writeCustomValue(tx, { orgId, companyId, entity: 'item', entityId: id, fieldId, value }, ctx);
    }
    if (categoryIds) await writeCategoryLinks(tx, { orgId, companyId, id }, categoryIds, ctx);
    if (categories) await editCategories(tx, { orgId, companyId, id }, categories, ctx);
  });
  return id;
}
