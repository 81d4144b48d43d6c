import type { T } from '@/core/messages/useT';
import type { CustomFieldDef, CustomValues } from '@/data/items/masterRepository';
import { filledCustomFields } from '../../shared/customFields/customValues';

export interface ShownCustomField {
  readonly id: string;
  readonly label: string;
  readonly value: string;
}

/** The custom fields that an item's page shows: those with a value. An unticked checkbox is left out. */
export function customFieldDisplay(defs: readonly CustomFieldDef[], values: CustomValues, t: T): ShownCustomField[] {
  return filledCustomFields(values, defs).flatMap(({ def: { id, label }, value }) => {
    if (typeof value === 'boolean') return value ? [{ id, label, value: t('items_cfYes') }] : [];
    const text = value.trim();
    return text ? [{ id, label, value: text }] : [];
  });
}
