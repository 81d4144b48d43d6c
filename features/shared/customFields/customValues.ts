import type { T } from '@/core/messages/useT';
import type { CustomFieldDef, CustomValues } from '@/data/items/masterRepository';
import { dmyDate } from '../values/dmyDate';

export type CustomValue = CustomValues[string];

/** The parts of a custom field's definition that its validation needs. */
export type CustomFieldRule = Pick<CustomFieldDef, 'id' | 'type' | 'required'>;

/** The parts of a custom field's definition that its input box needs. */
export type CustomFieldShape = Pick<CustomFieldDef, 'label' | 'type' | 'options' | 'required'>;

/** The key under which a form stores the error of a custom field. */
export type CustomKey = `custom:${string}`;

export const customKey = (fieldId: string): CustomKey => `custom:${fieldId}`;

const isBlank = (value: CustomValue | undefined) => value == null || (typeof value === 'string' && value.trim() === '');

/** The values to store. A field that was never set is left out, so that its stored value stays. */
export function customValuesToStore(values: Partial<CustomValues>, defs: readonly CustomFieldRule[]): CustomValues {
  const stored: Record<string, CustomValue> = {};
  for (const { id, type } of defs) {
    const value = values[id];
    if (value === undefined) continue;
    if (type === 'checkbox') stored[id] = value === true;
    else stored[id] = isBlank(value) ? null : value;
  }
  return stored;
}

/** The required fields that are empty, each under its `customKey`. A required checkbox must be ticked. */
export function customFieldErrors(
  values: CustomValues,
  defs: readonly CustomFieldRule[],
): Record<CustomKey, 'err_fieldRequired'> {
  const missing = defs.filter(
    ({ id, type, required }) => required && (type === 'checkbox' ? values[id] !== true : isBlank(values[id])),
  );
  return Object.fromEntries(missing.map(({ id }) => [customKey(id), 'err_fieldRequired']));
}

interface FilledCustomField {
  readonly def: CustomFieldDef;
  readonly value: string | boolean;
}

/** The fields that have a value. An unticked checkbox counts as a value. */
export function filledCustomFields(values: CustomValues, defs: readonly CustomFieldDef[]): FilledCustomField[] {
  return defs.flatMap((def) => {
    const value = values[def.id];
    if (value == null || value === '') return [];
    return [{ def, value: def.type === 'date' && typeof value === 'string' ? dmyDate(value) : value }];
  });
}

export function customValueText(value: string | boolean, t: T): string {
  return typeof value === 'string' ? value : t(value ? 'activity_yes' : 'activity_no');
}
