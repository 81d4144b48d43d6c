import { describe, expect, test } from 'vitest';
import { mapParty } from '@/data/parties/partyList';
import { blankAddress, blankPartyForm, type PartyForm, partyToForm, withPartyField } from './partyForm';
import { partySaveErrors, validatePartyForm } from './partyFormCheck';
import { partyFormToFields, partyOpeningInput } from './partyFormSave';

const gstin = '27ABCDE1234F1Z0';
const form = (changes: Partial<PartyForm> = {}) => ({
  ...blankPartyForm({ name: 'Asha', today: '2025-04-01' }),
  ...changes,
});
const address = (pincode: string) => ({ ...blankAddress(), pincode });

describe('the check', () => {
  test('lists unreadable numbers first, then the fields from the top', () => {
    const invalid = form({ openingAmount: 'abc', name: ' ', gstType: 'regular', creditDays: '500' });
    const { errors, first, blocking } = validatePartyForm(invalid);
    expect(Object.entries(errors)).toEqual([
      ['openingAmount', 'err_numberInvalid'],
      ['name', 'partyError_name_required'],
      ['gstin', 'partyError_gstin_required'],
      ['creditDays', 'partyError_credit_days_invalid'],
    ]);
    expect([first, blocking]).toEqual(['err_numberInvalid', true]);
  });

  test.each<[Partial<PartyForm>, object]>([
    [{ openingAmount: '5', openingAsOf: '' }, { openingAsOf: 'err_fieldRequired' }],
    [{ openingAmount: '5', openingAsOf: '2025-02-30' }, { openingAsOf: 'sales_err_dateInvalid' }],
    [{ openingAmount: '0', openingAsOf: 'never' }, {}],
    [{ openingAmount: '-5' }, { openingAmount: 'partyError_opening_negative' }],
    [{ openingAmount: '5', openingSide: 'payable' }, { openingSide: 'partyError_opening_side_kind_mismatch' }],
    [{ creditLimitOn: true, creditLimit: '90071992547409.92' }, { creditLimit: 'err_numberInvalid' }],
    [{ creditLimitOn: true, creditLimit: '-1' }, { creditLimit: 'partyError_credit_limit_negative' }],
    [{ creditLimitOn: false, creditLimit: 'x' }, {}],
    [{ gstType: 'regular', gstin, stateCode: '29' }, { stateCode: 'partyError_gstin_state_mismatch' }],
    [{ gstType: 'overseas', stateCode: '29' }, {}],
    [{ billing: address('012345') }, { billingPincode: 'partyError_pincode_invalid' }],
    [{ shipping: [address('411001'), address('41100')] }, { 'shipping:1': 'partyError_pincode_invalid' }],
  ])('finds in %j: %j', (changes, errors) => {
    expect(partySaveErrors(form(changes))).toEqual(errors);
  });

  test('skips the credit limit while limits are off, and reports missing required custom fields', () => {
    const defs = [{ id: 'kyc', type: 'checkbox', required: true }];
    const typed = form({ creditLimitOn: true, creditLimit: 'x', custom: { kyc: false } });
    expect(validatePartyForm(typed, defs, { creditLimit: false }).errors).toEqual({
      'custom:kyc': 'err_fieldRequired',
    });
  });
});

test.each<[string, Partial<PartyForm>, keyof PartyForm, string, Partial<PartyForm>]>([
  ['a whole GSTIN registers the party', {}, 'gstin', gstin.toLowerCase(), { gstType: 'regular', stateCode: '27' }],
  [
    'a GSTIN keeps the type of a composition dealer',
    { gstType: 'composition' },
    'gstin',
    gstin,
    { gstType: 'composition' },
  ],
  ['half a GSTIN leaves the state', { stateCode: '29' }, 'gstin', '27ABC', { stateCode: '29' }],
  [
    'an unregistered party keeps its state',
    { gstin, stateCode: '27' },
    'gstType',
    'unregistered',
    { gstin: '', stateCode: '27' },
  ],
  [
    'an overseas party loses its state',
    { gstin, stateCode: '27' },
    'gstType',
    'overseas',
    { gstin: '', stateCode: '' },
  ],
  [
    'without an amount, the opening balance of a customer becomes one to receive',
    { kind: 'both', openingSide: 'payable' },
    'kind',
    'customer',
    { openingSide: 'receivable' },
  ],
  [
    'an opening balance that the shop owes stays one to pay',
    { kind: 'both', openingSide: 'payable', openingAmount: '500' },
    'kind',
    'customer',
    { openingSide: 'payable' },
  ],
  [
    'a party that is both keeps the side of its opening balance',
    { kind: 'supplier', openingSide: 'payable' },
    'kind',
    'both',
    { openingSide: 'payable' },
  ],
])('%s', (_, before, field, value, after) => {
  expect(withPartyField(form(before), field, value)).toMatchObject(after);
});

describe('what is stored', () => {
  test('is read back as the same form', () => {
    const typed = form({
      kind: 'both',
      gstType: 'regular',
      gstin,
      stateCode: '27',
      groupId: 'wholesale',
      isActive: false,
      billing: { ...blankAddress(), line1: '4 MG Road', city: 'Pune' },
      billingDetailed: true,
      shipping: [{ ...blankAddress(), label: 'Godown' }],
      openingAmount: '1250.5',
      openingSide: 'payable',
      creditLimitOn: true,
      creditLimit: '0',
      creditDays: '30',
    });
    const { side, amountMinor, asOf } = partyOpeningInput(typed);
    const opening = { value: { side, amountMinor: BigInt(amountMinor) }, asOf };
    expect(partyToForm(mapParty(partyFormToFields(typed, true)), opening)).toEqual(typed);
  });

  test('has no blank address, no blank limit and nothing Indian for an overseas party', () => {
    const typed = form({
      gstType: 'overseas',
      gstin,
      stateCode: '27',
      shipping: [blankAddress()],
      creditLimitOn: true,
    });
    expect(partyFormToFields(typed, true)).toMatchObject({
      gstin: null,
      state_code: null,
      shipping_addresses: '[]',
      credit_limit_minor: null,
    });
  });

  test('does not change fields that are switched off, and makes a new party active', () => {
    const off = { group: false, status: false, creditLimit: false, shipping: false };
    const hidden = (isNew: boolean) => {
      const fields = partyFormToFields(form({ isActive: false }), isNew, off);
      return ['group_id', 'credit_limit_minor', 'shipping_addresses', 'is_active'].map((column) => fields[column]);
    };
    expect(hidden(false)).toEqual([undefined, undefined, undefined, undefined]);
    expect(hidden(true)).toEqual([undefined, undefined, undefined, 1]);
  });

  test('is never an opening balance too large for the books', () => {
    const { errors } = validatePartyForm(form({ openingAmount: '90071992547409.92' }));
    expect(errors.openingAmount).toBe('err_numberInvalid');
  });
});
