import { expect, test } from 'vitest';
import { docTitle } from './documentTitle';

const sale = { docType: 'sale', registration: 'regular', hasTax: true, autoBillOfSupply: true };
const titles = { sale: ' Retail Invoice ', purchase: '  ' };

test.each([
  [sale, 'Tax Invoice'],
  [{ ...sale, titles }, 'Retail Invoice'],
  [{ ...sale, titles, hasTax: false }, 'Bill of Supply'],
  [{ ...sale, hasTax: false, autoBillOfSupply: false }, 'Tax Invoice'],
  [{ ...sale, titles, registration: 'composition' }, 'Bill of Supply'],
  [{ ...sale, registration: 'unregistered', hasTax: false, autoBillOfSupply: false }, 'Bill of Supply'],
  [{ ...sale, titles, registration: 'unregistered', hasTax: false, autoBillOfSupply: false }, 'Retail Invoice'],
  [{ ...sale, docType: 'challan', registration: 'composition', hasTax: false }, 'Delivery Challan'],
  [{ ...sale, docType: 'purchase', titles }, 'Purchase'],
  [{ ...sale, docType: 'x' }, 'x'],
])('%o is headed "%s"', (input, title) => {
  expect(docTitle(input)).toBe(title);
});
