import type { WriteContext } from '../ledger/journalWriter';
import type { DbTransaction, SqlValue } from '../store/database';
import { text } from '../store/rowReaders';
import { insertStamp, updateRow } from '../store/rowStamp';
import { insertRows } from '../store/sql';

export interface CustomValueInput {
  readonly orgId: string;
  readonly companyId: string;
  readonly fieldId: string;
  readonly entity: 'item' | 'party' | 'invoice';
  readonly entityId: string;
  /** The value from the form. Null clears the field. */
  readonly value: string | number | boolean | null;
}

/**
 * Puts the value into the column of the field's type, and clears the other columns. Otherwise, after a change of the
 * type, the old value would stay in its column.
 */
function valueColumns(type: string, value: CustomValueInput['value']): Record<string, SqlValue> {
  const textValue = value === null ? null : String(value);
  const columns = { text_value: null, number_value: null, date_value: null, bool_value: null };
  if (type === 'number') return { ...columns, number_value: textValue };
  if (type === 'date') return { ...columns, date_value: textValue };
  if (type === 'checkbox') return { ...columns, bool_value: value === true ? 1 : 0 };
  return { ...columns, text_value: textValue };
}

/**
 * Sets the value of a custom field. Does nothing if this device does not have the field, so that the record itself can
 * still be saved.
 */
export async function writeCustomValue(
  tx: DbTransaction,
  input: CustomValueInput,
  ctx: Omit<WriteContext, 'deviceId'>,
): Promise<void> {
  const field = await tx.getOptional('SELECT type FROM custom_field_defs WHERE id = ?', [input.fieldId]);
  if (!field) return;
  const columns = valueColumns(text(field, 'type'), input.value);
  const stored = await tx.getOptional('SELECT id FROM custom_field_values WHERE field_id = ? AND entity_id = ?', [
    input.fieldId,
    input.entityId,
  ]);
  if (stored) {
    await updateRow(tx, 'custom_field_values', text(stored, 'id'), columns, ctx);
    return;
  }
  await insertRows(tx, 'custom_field_values', [
    {
      id: ctx.uuid(),
      field_id: input.fieldId,
      entity: input.entity,
      entity_id: input.entityId,
      ...columns,
      ...insertStamp(input, ctx),
    },
  ]);
}
