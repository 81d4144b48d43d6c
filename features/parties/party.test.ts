import { expect, test } from 'vitest';
import { balanceView, rupees } from './balanceView';
import { addressLine, dialable } from './partyContact';
import { gstTypeLabel, initials, kindLabel } from './partyLabels';

test.each([
  [12345678n, 'receive', '₹1,23,456.78', '123456.78', 'parties_toReceive', 'success'],
  [-150n, 'pay', '₹1.50', '1.50', 'parties_toPay', 'danger'],
  [0n, 'settled', '₹0.00', '0.00', 'parties_settled', 'neutral'],
])('a balance of %s paise is to %s', (minor, side, amount, value, label, tone) => {
  expect(balanceView(minor)).toEqual({ side, amount, value, label, tone });
});

test('a part of a paisa is cut off, not rounded', () => {
  expect(rupees(-100_000.9)).toBe('₹1,000.00');
});

test.each([
  ['asha', 'A'],
  ['  asha  general stores ', 'AG'],
  ['राम किराना', 'रक'],
  ['🌸 Flowers', '🌸F'],
  ['   ', '?'],
])('the initials of "%s" are %s', (name, letters) => {
  expect(initials(name)).toBe(letters);
});

test.each([
  ['98765 43210', '+919876543210'],
  ['09876543210', '09876543210'],
  ['(022) 2345-6789', '02223456789'],
  ['+123456789', '+123456789'],
  ['  ', null],
])('"%s" is dialled as %s', (phone, number) => {
  expect(dialable(phone)).toBe(number);
});

test('an address line names the state and leaves out what is empty or unknown', () => {
  expect(addressLine({ label: 'Shop', line1: ' 4 MG Road ', city: 'Pune', stateCode: '27', pincode: '411001' })).toBe(
    '4 MG Road, Pune, Maharashtra, 411001',
  );
  expect(addressLine({ line1: '', city: 'Pune', stateCode: 'xx', pincode: '411001' })).toBe('Pune, 411001');
});

test('an unknown kind or GST type, e.g. from a newer version, is read as the simplest one', () => {
  expect([kindLabel('agent'), gstTypeLabel(null)]).toEqual(['parties_kindCustomer', 'parties_gstUnregistered']);
});
