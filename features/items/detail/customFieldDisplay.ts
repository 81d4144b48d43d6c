import type { T } from '@/core/messages/useT';
import type { CustomFieldDef, CustomValues } from '@/data/items/masterRepository';
import { filledCustomFields } from '../../shared/customFields/customValues';

export interface ShownCustomField {
  readonly id: string;
  readonly label: string;
  readonly value: string;
}

/** An item shows only what is true of it: a box that is not ticked says nothing. */
export function customFieldDisplay(defs: readonly CustomFieldDef[], values: CustomValues, t: T): ShownCustomField[] {
  return filledCustomFields(values, defs).flatMap(({ def: { id, label }, value }) => {
    if (typeof value === 'boolean') return value ? [{ id, label, value: t('items_cfYes') }] : [];
    const text = value.trim();
    return text ? [{ id, label, value: text }] : [];
  });
}
