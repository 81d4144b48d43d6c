import { expect, test } from 'vitest';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { parseCharges, validateCharge } from './charges';
import { parsePaymentTerms, termForDueDate } from './paymentTerms';

test('stored payment terms are corrected, and invalid ones left out', () => {
  const stored = [
    { name: ' Net 15 ', days: 14.5 },
    { name: 'NET 15', days: 20 },
    { name: 'Week', days: '7' },
    { name: 'Long', days: 5000 },
    { name: 'Early', days: -3 },
    { days: 3 },
    null,
    'Net 9',
  ];
  const kept = [
    { name: 'Net 15', days: 15 },
    { name: 'Long', days: 3650 },
    { name: 'Early', days: 0 },
  ];
  expect(parsePaymentTerms(JSON.stringify(stored))).toEqual(kept);
  expect(parsePaymentTerms(stored)).toEqual(kept);
  expect([parsePaymentTerms('[{'), parsePaymentTerms('{}'), parsePaymentTerms(null)]).toEqual([[], [], []]);
});

test('the payment term for a due date', () => {
  const terms = parsePaymentTerms(SettingsRegistry.stringValue({}, 'sale.payment_terms'));
  expect(termForDueDate(terms, '2025-01-31', '2025-03-02')?.name).toBe('Net 30');
  expect(termForDueDate(terms, '2025-01-31', '2025-03-03')).toBeNull();
  expect(termForDueDate(terms, '2025-01-31', null)).toBeNull();
});

test('stored charges are corrected, and invalid parts left out', () => {
  const long = 'Packing of glass and porcelain in straw';
  const rates = ['18', '12.5', '100', '5.', 5].map((rate, at) => ({ name: `Charge ${at}`, on: 0, rate }));
  expect(
    parseCharges([{ name: 'Freight', on: false, sac: 'SAC 9965 11 999' }, { name: long }, { name: `${long}!` }]),
  ).toEqual([
    { name: 'Freight', on: false, sac: '99651199', rate: null },
    { name: 'Packing of glass and porcelain', on: true, sac: '', rate: null },
  ]);
  expect(parseCharges(rates).map(({ on, rate }) => on && rate)).toEqual(['18', '12.5', null, null, null]);
});

test('a charge needs a unique name, and its SAC code must be valid', () => {
  const list = [{ name: 'Freight' }, { name: 'Packing' }];
  const check = (name: string, sac = '', position: number | null = null) =>
    validateCharge({ name, sac }, list, position);
  expect(check(' ')).toBe('charges_err_name');
  expect(check('x'.repeat(31))).toBe('charges_err_nameLong');
  expect(check('Loading', '99651')).toBeNull();
  expect(check('Loading', '996')).toBe('charges_err_sac');
  expect(check(' freight')).toBe('charges_err_nameTaken');
  expect(check('freight', '', 0)).toBeNull();
});
