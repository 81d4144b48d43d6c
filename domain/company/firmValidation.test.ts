/*
 * Runs `validateFirm` on one set of fields per case and compares the problems, written as "code
 * field", including their order. Each case overrides a valid default name.
 */
import { expect, test } from 'vitest';
import { type FirmFields, validateFirm } from './firmValidation';

const gstin = '27ABCDE1234F1Z0';

// The wrong GSTIN differs from the valid one only in its last character, the check digit. Its
// state differs too, but an invalid number is reported without a state mismatch.
test.each<[string, Partial<FirmFields>, string[]]>([
  ['valid', { gstin, stateCode: '27', phone: '022-23456789 / 98765 43210', businessType: 'retail' }, []],
  ['blank name', { name: ' ' }, ['name_required name']],
  ['GSTIN of another state', { gstin, stateCode: '29' }, ['gstin_state_mismatch gstin']],
  ['wrong GSTIN', { gstin: '27ABCDE1234F1Z9', stateCode: '29' }, ['gstin_invalid gstin']],
  ['no such state', { stateCode: '28' }, ['state_invalid state']],
  ['a business type is exact', { businessType: 'Retail' }, ['business_type_invalid business_type']],
  [
    'texts that are too long, and the rules that parties share',
    { name: 'x'.repeat(121), phone: 'x'.repeat(31), email: 'a', pincode: '1', description: 'x'.repeat(161) },
    [
      'name_too_long name',
      'phone_too_long phone',
      'email_invalid email',
      'pincode_invalid pincode',
      'description_too_long description',
    ],
  ],
])('%s', (_, fields, expected) => {
  expect(validateFirm({ name: 'Asha Stores', ...fields }).map(({ code, field }) => `${code} ${field}`)).toEqual(
    expected,
  );
});
