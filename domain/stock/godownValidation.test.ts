import { expect, test } from 'vitest';
import { type GodownFields, validateGodown } from './godownValidation';

test.each<[string, Partial<GodownFields>, string[]]>([
  ['sound', {}, []],
  ['blank name', { name: ' ' }, ['name_required name']],
  ['long name', { name: 'x'.repeat(81) }, ['name_too_long name']],
  ['the main godown is of its own type', { isMain: true }, ['type_invalid type']],
  ['no other is', { type: 'main' }, ['type_invalid type']],
  ['nobody to reach', { phone: ' ' }, ['contact_required phone']],
  ['an e-mail will do', { phone: '', email: 'a@example.com' }, []],
  [
    'the rules of a party',
    { phone: '1', email: 'a', gstin: '27', pincode: '1' },
    ['gstin_invalid gstin', 'phone_invalid phone', 'email_invalid email', 'pincode_invalid pincode'],
  ],
])('%s', (_, fields, expected) => {
  const problems = validateGodown({ name: 'Back room', type: 'godown', isMain: false, phone: '9876543210', ...fields });
  expect(problems.map(({ code, field }) => `${code} ${field}`)).toEqual(expected);
});
