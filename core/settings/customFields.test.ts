import { expect, test } from 'vitest';
import { formErrors } from '../forms/schemaForm';
import { type CustomFieldDraft, customFieldKey, customFieldSchema, emptyCustomField } from './customFields';

test.each([
  ['Warranty (months)', [], 'warranty_months'],
  ['Café Name', [], 'cafe_name'],
  ['2nd Phone', [], 'f_2nd_phone'],
  ['गाड़ी नंबर', [], 'field_1'],
  ['रास्ता', ['field_1'], 'field_2'],
  ['Warranty?', ['warranty', 'warranty_2'], 'warranty_3'],
])('"%s" beside %j is stored as %s', (label, used, key) => {
  expect(customFieldKey(label, used)).toBe(key);
});

test.each<[Partial<CustomFieldDraft>, object]>([
  [
    { label: ' ', type: 'select', options: [' '] },
    { label: 'cf_err_labelRequired', options: 'cf_err_optionsRequired' },
  ],
  [{ label: 'x'.repeat(41) }, { label: 'cf_err_labelLong' }],
  [{ label: 'Colour', type: 'select', options: ['Red', ' red'] }, { options: 'cf_err_optionDuplicate' }],
  [{ label: 'Colour', options: ['Red', 'red'] }, {}],
])('what is wrong with the field %j', (draft, errors) => {
  expect(formErrors(customFieldSchema, { ...emptyCustomField, ...draft })).toEqual(errors);
});
