import { expect, test } from 'vitest';
import { normalisePhone, type PartyFields, sideConflictsWithKind, validateParty } from './partyValidation';

const gstin = '27ABCDE1234F1Z0';
// Each of these letters is one character, but has a `length` of 2.
const letters = (count: number) => '\u{1d49c}'.repeat(count);

test.each<[string, PartyFields, string[]]>([
  ['nothing given', {}, []],
  ['blank name', { name: ' ' }, ['name_required name']],
  ['100 letters', { name: letters(100), notes: letters(1000) }, []],
  ['101 letters', { name: letters(101), notes: letters(1001) }, ['name_too_long name', 'notes_too_long notes']],
  ['unknown kind and type', { kind: 'vendor', gstType: 'Regular' }, ['kind_invalid kind', 'gst_type_invalid gst_type']],
  ['registered without number', { gstType: 'regular', gstin: ' ' }, ['gstin_required gstin']],
  ['number without registration', { gstType: 'unregistered', gstin }, ['gstin_not_allowed gstin']],
  [
    'both GSTIN rules are checked',
    { gstType: 'overseas', gstin: '27ABCDE1234F1Z9' },
    ['gstin_not_allowed gstin', 'gstin_invalid gstin'],
  ],
  ['GSTIN in small letters', { gstType: 'composition', gstin: ` ${gstin.toLowerCase()} `, stateCode: '27' }, []],
  ['GSTIN of another state', { gstin, stateCode: '29' }, ['gstin_state_mismatch state_code']],
  ['state of an overseas party', { gstType: 'overseas', stateCode: '27' }, ['state_not_allowed state_code']],
  ['no such state', { stateCode: '28' }, ['state_invalid state_code']],
  ['phone as people write it', { phone: '+91 (22) 2345-678901' }, []],
  ['phone too short', { phone: '12345' }, ['phone_invalid phone']],
  ['phone too long', { phone: '1234567890123456' }, ['phone_invalid phone']],
  ['a letter in the phone', { phone: '98765x43210' }, ['phone_invalid phone']],
  ['e-mail', { email: ' a.b@example.co.in ' }, []],
  ['e-mail without dot', { email: 'a@example' }, ['email_invalid email']],
  ['e-mail with two at signs', { email: 'a@b@example.com' }, ['email_invalid email']],
  ['e-mail with a blank', { email: 'a b@example.com' }, ['email_invalid email']],
  ['PIN codes', { pincodes: ['', ' ', '110001'] }, []],
  ['two bad PIN codes', { pincodes: ['010001', '11000'] }, ['pincode_invalid pincode']],
  [
    'credit',
    { creditLimitMinor: -1n, creditDays: 366 },
    ['credit_limit_negative credit_limit', 'credit_days_invalid credit_days'],
  ],
  ['opening below zero', { openingAmountMinor: -1n }, ['opening_negative opening_amount']],
  ['opening of zero needs no side', { openingAmountMinor: 0n, openingSide: '' }, []],
  ['opening without side', { openingAmountMinor: 1n }, ['opening_side_invalid opening_side']],
  [
    'a customer who is owed',
    { kind: 'customer', openingAmountMinor: 50000n, openingSide: 'payable' },
    ['opening_side_kind_mismatch opening_side'],
  ],
  ['a party of both kinds can be owed', { kind: 'both', openingAmountMinor: 50000n, openingSide: 'payable' }, []],
  ['six shipping addresses', { shippingCount: 6 }, ['shipping_too_many shipping_addresses']],
])('%s', (_, fields, expected) => {
  expect(validateParty(fields).map(({ code, field }) => `${code} ${field}`)).toEqual(expected);
});

test('a phone number keeps its digits and its plus', () => {
  expect(normalisePhone(' +91 (022) 2345-6789 ')).toBe('+9102223456789');
});

test("a supplier's opening balance cannot be receivable", () => {
  expect(sideConflictsWithKind('supplier', 'receivable')).toBe(true);
  expect(sideConflictsWithKind('customer', 'receivable')).toBe(false);
});
