import { expect, test } from 'vitest';
import { type GodownFields, validateGodown } from './godownValidation';

test.each<[string, Partial<GodownFields>, string[]]>([
  ['valid', {}, []],
  ['blank name', { name: ' ' }, ['name_required name']],
  ['long name', { name: 'x'.repeat(81) }, ['name_too_long name']],
  ['the main godown must have the type "main"', { isMain: true }, ['type_invalid type']],
  ['other godowns cannot have the type "main"', { type: 'main' }, ['type_invalid type']],
  ['no phone and no e-mail', { phone: ' ' }, ['contact_required phone']],
  ['an e-mail instead of a phone', { phone: '', email: 'a@example.com' }, []],
  [
    'the rules that parties share',
    { phone: '1', email: 'a', gstin: '27', pincode: '1' },
    ['gstin_invalid gstin', 'phone_invalid phone', 'email_invalid email', 'pincode_invalid pincode'],
  ],
])('%s', (_, fields, expected) => {
  const problems = validateGodown({ name: 'Back room', type: 'godown', isMain: false, phone: '9876543210', ...fields });
  expect(problems.map(({ code, field }) => `${code} ${field}`)).toEqual(expected);
});
