import { expect, test } from 'vitest';
import type { TaxChoice } from '@/data/company/taxChoices';
import type { TaxComponentKind } from '@/domain/gst/gstTerms';
import { toDecimal, zero } from '@/domain/money/decimal';
import { lineTaxOf, noTax, taxChoiceIdOf } from './lineTax';

function choice(
  id: string,
  rates: Partial<Record<TaxComponentKind, string>>,
  more: Partial<TaxChoice> = {},
): TaxChoice {
  const parts = Object.entries(rates).map(([kind, rate]) => ({
    kind: kind as TaxComponentKind,
    rate: toDecimal(rate),
  }));
  return {
    kind: parts.length > 1 ? 'group' : 'rate',
    id,
    name: id,
    system: true,
    exempt: false,
    parts,
    cessRate: zero,
    ...more,
  };
}

const slab = choice('gst-18', { sgst: '9', cgst: '9' });
const flood = choice('flood', { cgst: '6', sgst: '6', other: '1' }, { system: false });
const exempt = choice('exempt', {}, { exempt: true });

test.each([
  [slab, true, ['gst', '18', undefined]],
  [slab, false, ['igst', '18', undefined]],
  [flood, false, ['gst', '12', 3]],
  [choice('uneven', { cgst: '6', sgst: '9' }), false, ['gst', '15', 2]],
  [choice('levy', { other: '2' }), true, ['none', '0', 1]],
  [exempt, true, ['exempt', '0', undefined]],
])('the tax of a line after choice %#', (chosen, intra, fields) => {
  const { taxCode, gstRate, components } = lineTaxOf(chosen, intra);
  expect([taxCode, gstRate, components?.length]).toEqual(fields);
});

test.each([
  [lineTaxOf(slab, false), 'igst-18'],
  [{ ...lineTaxOf(slab, true), gstRate: '18.00', taxGroupId: null }, 'gst-18'],
  [{ ...lineTaxOf(slab, true), gstRate: '5', taxGroupId: 'gone' }, 'gone'],
  [lineTaxOf(flood, true), 'flood'],
  [{ ...noTax, taxCode: 'exempt' as const }, 'exempt'],
  [{ ...noTax, taxGroupId: 'gst-18' }, ''],
])('the choice to show for line %#', (line, id) => {
  expect(taxChoiceIdOf(line, [slab, choice('igst-18', { igst: '18' }), exempt, flood])).toBe(id);
});
