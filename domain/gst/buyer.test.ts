import { expect, test } from 'vitest';
import { Buyer } from './buyer';

const gstin = '27ABCDE1234F1Z0';

test.each([
  ['sale', { gstin: ` ${gstin.toLowerCase()} `, gstType: 'regular' }, { gstin, gstType: 'regular' }],
  ['sale', { gstin, gstType: 'unregistered' }, { gstin: '', gstType: 'unregistered' }],
  ['sale', { gstin, gstType: null }, { gstin: '', gstType: 'unregistered' }],
  ['sale', null, { gstin: '', gstType: 'unregistered' }],
  ['purchase', { gstin, gstType: 'regular' }, { gstin: '', gstType: '' }],
])('a %s to the party %o stores the buyer as %o', (docType, party, snapshot) => {
  expect(Buyer.snapshot(docType, party)).toEqual(snapshot);
  expect(Buyer.valid(docType, snapshot.gstin, snapshot.gstType)).toBe(true);
});

test.each([
  ['purchase', gstin, 'regular'],
  ['sale', '', ''],
  ['sale', gstin, 'overseas'],
  ['sale', gstin.toLowerCase(), 'regular'],
  ['sale', ` ${gstin}`, 'regular'],
  ['sale', '27ABCDE1234F0Z0', 'regular'],
  ['sale', '27ABCDE1234F1Y0', 'composition'],
])('a %s cannot have the GSTIN "%s" with the GST type "%s"', (docType, text, gstType) => {
  expect(Buyer.valid(docType, text, gstType)).toBe(false);
});
