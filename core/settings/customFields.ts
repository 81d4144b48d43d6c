import * as v from 'valibot';
import type { CustomFieldDef } from '@/data/items/masterRepository';
import type { PlainMessageId } from '../messages/useT';
import type { IconName } from '../theme/icons';

export type CustomFieldEntity = 'item' | 'party' | 'invoice';

export const customFieldTypes = ['text', 'number', 'date', 'select', 'checkbox'] as const;

type CustomFieldKind = (typeof customFieldTypes)[number];

export const customFieldTypeInfo: Readonly<Record<CustomFieldKind, { label: PlainMessageId; icon: IconName }>> = {
  text: { label: 'cfType_text', icon: 'edit' },
  number: { label: 'cfType_number', icon: 'circle-dot' },
  date: { label: 'cfType_date', icon: 'layers' },
  select: { label: 'cfType_select', icon: 'chevron-down' },
  checkbox: { label: 'cfType_checkbox', icon: 'check' },
};

/** Returns the type of a custom field. A type that only newer versions of the app know counts as text. */
export const asCustomFieldKind = (stored: string): CustomFieldKind =>
  customFieldTypes.find((kind) => kind === stored) ?? 'text';

export const CUSTOM_FIELD_LABEL_MAX = 40;
const KEY_MAX = 40;

export const cleanOptions = (options: readonly string[]): string[] =>
  options.map((option) => option.trim()).filter(Boolean);

export function addOption(options: readonly string[], typed: string): string[] {
  const option = typed.trim();
  const isNew = option !== '' && !options.some((other) => other.toLowerCase() === option.toLowerCase());
  return isNew ? [...options, option] : [...options];
}

function allDiffer(options: readonly string[]): boolean {
  const choices = cleanOptions(options).map((option) => option.toLowerCase());
  return new Set(choices).size === choices.length;
}

export const customFieldSchema = v.pipe(
  v.object({
    label: v.pipe(
      v.string(),
      v.trim(),
      v.nonEmpty('cf_err_labelRequired'),
      v.maxLength(CUSTOM_FIELD_LABEL_MAX, 'cf_err_labelLong'),
    ),
    type: v.picklist(customFieldTypes),
    options: v.array(v.string()),
    required: v.boolean(),
    showOnPrint: v.boolean(),
    section: v.picklist(['general', 'transport']),
  }),
  v.forward(
    v.check(({ type, options }) => type !== 'select' || cleanOptions(options).length > 0, 'cf_err_optionsRequired'),
    ['options'],
  ),
  v.forward(
    v.check(({ type, options }) => type !== 'select' || allDiffer(options), 'cf_err_optionDuplicate'),
    ['options'],
  ),
);

export type CustomFieldDraft = v.InferInput<typeof customFieldSchema>;

export const emptyCustomField: CustomFieldDraft = {
  label: '',
  type: 'text',
  options: [],
  required: false,
  showOnPrint: false,
  section: 'general',
};

export const customFieldDraftOf = ({
  label,
  type,
  options,
  required,
  showOnPrint,
  section,
}: CustomFieldDef): CustomFieldDraft => ({
  label,
  type: asCustomFieldKind(type),
  options: [...options],
  required,
  showOnPrint,
  section: section === 'transport' ? 'transport' : 'general',
});

/**
 * Returns a key for a new custom field, if possible made from the field's label. The key stays when the label changes.
 */
export function customFieldKey(label: string, used: readonly string[]): string {
  const letters = label
    .normalize('NFKD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '_')
    .replace(/^_|_$/g, '')
    .slice(0, KEY_MAX);
  const stem = (letters || 'field').replace(/^\d/, 'f_$&');
  if (stem !== 'field' && !used.includes(stem)) return stem;
  let count = stem === 'field' ? 1 : 2;
  while (used.includes(`${stem}_${count}`)) count += 1;
  return `${stem}_${count}`;
}
