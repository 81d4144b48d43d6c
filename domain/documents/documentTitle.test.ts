import { expect, test } from 'vitest';
import { DefaultDocTitles, docTitle } from './documentTitle';

const sale = { docType: 'sale', registration: 'regular', hasTax: true, autoBillOfSupply: true };
const unregistered = { ...sale, registration: 'unregistered', hasTax: false, autoBillOfSupply: false };
const titles = { sale: ' Retail Invoice ', purchase: '  ' };

test.each([
  [sale, 'Tax Invoice'],
  [{ ...sale, titles }, 'Retail Invoice'],
  [{ ...sale, titles, hasTax: false }, 'Bill of Supply'],
  [{ ...sale, hasTax: false, autoBillOfSupply: false }, 'Tax Invoice'],
  [{ ...sale, titles, registration: 'composition' }, 'Bill of Supply'],
  [{ ...unregistered, titles: DefaultDocTitles }, 'Bill of Supply'],
  [{ ...unregistered, titles }, 'Retail Invoice'],
  [{ ...sale, docType: 'challan', registration: 'composition', hasTax: false }, 'Delivery Challan'],
  [{ ...sale, docType: 'purchase', titles }, 'Purchase'],
  [{ ...sale, docType: 'x' }, 'x'],
])('%o is headed "%s"', (input, title) => {
  expect(docTitle(input)).toBe(title);
});
