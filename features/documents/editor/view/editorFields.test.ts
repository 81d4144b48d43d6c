import { expect, test } from 'vitest';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { saleSettingsOf } from '../../../shared/documents/saleSettings';
import { blankEditor, type EditorState } from '../state/editorState';
import { type EditorFields, editorFields, type FieldFacts } from './editorFields';

const switchedOn = ['sale.eway_bill', 'godown.enabled', 'tax.reverse_charge'].map((key) => [key, true]);
const values = {
  ...SettingsRegistry.defaults(),
  ...Object.fromEntries(switchedOn),
  'sale.due_dates': false,
  'sale.columns': 'size , Mrp',
};
const settings = saleSettingsOf({ settings: values, loaded: true, company: null, costView: true });

test.each<[Partial<EditorState>, Partial<FieldFacts>, Partial<EditorFields>]>([
  [{}, {}, { gst: true, ewayBill: true, dueDate: false, mrp: true, godown: false, itc: false, reverseCharge: false }],
  [{}, { registration: 'unregistered', branches: [1, 2] }, { gst: false, itemWiseTax: false, godown: true }],
  [{}, { can: (right) => right !== 'settings.manage' }, { newCharge: false }],
  [{ docType: 'credit_note' }, {}, { newCharge: false }],
  [{ paymentMode: 'cash' }, {}, { partyRequired: false, billingName: true }],
  [{ paymentMode: 'cash', partyId: 'asha' }, { settings: { ...settings, billingName: true } }, { billingName: false }],
  [{ docType: 'sale_order' }, {}, { dueDate: true, paymentTerms: false, ewayBill: false, cashToggle: false }],
  [{ docType: 'purchase' }, {}, { itc: true, reverseCharge: true, supplierBill: true, po: false, newCharge: true }],
  [
    { docType: 'purchase', supplierGstType: 'composition' },
    { converted: true },
    { gst: false, taxFree: true, ownScheme: false, po: true },
  ],
  [{ docType: 'purchase' }, { registration: 'composition' }, { gst: false, taxFree: false, ownScheme: true }],
  [
    { docType: 'expense' },
    {},
    { time: true, partyRequired: false, itemWiseTax: true, itc: false, mrp: false, newCharge: false },
  ],
  [
    { docType: 'expense', expenseGst: true },
    {},
    { partyRequired: true, placeOfSupply: true, itc: true, discount: true },
  ],
])('the form of %j with %j', (fields, facts, shown) => {
  const state = { ...blankEditor({ docType: 'sale', branchId: '', today: '', stateCode: '27' }), ...fields };
  const usual = { settings, can: () => true, registration: 'regular', branches: [1], customDefs: [], converted: false };
  expect(editorFields(state, { ...usual, ...facts })).toMatchObject(shown);
});
