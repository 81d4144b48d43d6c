import type { CustomValue } from '../../shared/customFields/customValues';
import { type AddressForm, blankAddress, type PartyForm, partyLimits, withPartyField } from './partyForm';

export const canAddShipping = ({ shipping }: PartyForm): boolean => shipping.length < partyLimits.shippingAddresses;

type Change = (form: PartyForm) => PartyForm;

interface PartyFormChanges {
  readonly update: (next: Change) => void;
  readonly changeControl: (control: keyof PartyForm, next: Change) => void;
  readonly settle: (control: keyof PartyForm) => void;
}

export function partyEdits({ update, changeControl, settle }: PartyFormChanges) {
  const withShipping = (next: (form: PartyForm) => readonly AddressForm[]) =>
    update((form) => ({ ...form, shipping: next(form) }));
  return {
    set<Field extends keyof PartyForm>(field: Field, value: PartyForm[Field]) {
      const change = (form: PartyForm) => withPartyField(form, field, value);
      if (field === 'kind' || field === 'gstType' || field === 'gstin') changeControl(field, change);
      else update(change);
      // A typed opening balance keeps the side that is shown (to receive or to pay), even if the user changes the
      // party's kind back later.
      if (field === 'openingAmount') settle('kind');
    },
    setBilling: (part: keyof AddressForm, value: string) =>
      update((form) => ({ ...form, billing: { ...form.billing, [part]: value } })),
    setCustom: (fieldId: string, value: CustomValue) =>
      update((form) => ({ ...form, custom: { ...form.custom, [fieldId]: value } })),
    shipping: {
      add: (copyBilling = false) =>
        withShipping((form) => {
          const address = copyBilling ? { ...form.billing, label: '' } : blankAddress();
          return canAddShipping(form) ? [...form.shipping, address] : form.shipping;
        }),
      remove: (index: number) => withShipping(({ shipping }) => shipping.filter((_, at) => at !== index)),
      set: (index: number, part: keyof AddressForm, value: string) =>
        withShipping(({ shipping }) =>
          shipping.map((address, at) => (at === index ? { ...address, [part]: value } : address)),
        ),
    },
  };
}
