import { type CustomValueInput, writeCustomValue } from '../company/customValue';
import type { WriteContext } from '../ledger/journalWriter';
import type { CompanyDatabase } from '../store/database';
import { assertLiveRow } from '../store/liveRow';
import { insertStamp, updateRow } from '../store/rowStamp';
import { type ColumnRecord, insertRows } from '../store/sql';
import { type CategoriesEdit, editCategories, writeCategoryLinks } from './itemCategories';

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
  /** A change of the categories instead: one that another device has added meanwhile stays. */
  readonly categories?: CategoriesEdit | null;
}

/** Writes an item with its custom fields and categories, and gives its id. */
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
