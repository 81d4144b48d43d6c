import type { T } from '@/core/messages/useT';
import type { CustomFieldDef, CustomValues } from '@/data/items/masterRepository';
import { dmyDate } from '../values/dmyDate';

export type CustomValue = CustomValues[string];

/** What the rules need of a field that the company has added. */
export type CustomFieldRule = Pick<CustomFieldDef, 'id' | 'type' | 'required'>;

/** What it takes to draw one. */
export type CustomFieldShape = Pick<CustomFieldDef, 'label' | 'type' | 'options' | 'required'>;

/** Under which a form keeps the error of a custom field. */
export type CustomKey = `custom:${string}`;

export const customKey = (fieldId: string): CustomKey => `custom:${fieldId}`;

const isBlank = (value: CustomValue | undefined) => value == null || (typeof value === 'string' && value.trim() === '');

/** A field that was never set is left out, so that its stored value stays. Numbers and dates are stored as typed. */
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

/** The required fields that are not filled, each under its `customKey`. A required checkbox has to be ticked. */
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

/** What a record's page lists. A checkbox that is not ticked is an answer too. */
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
