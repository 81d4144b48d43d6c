import { changedColumns } from '@/core/forms/changedColumns';
import type { CustomValues } from '@/data/items/masterRepository';
import { addressJson, type StoredAddress } from '@/data/parties/partyAddress';
import type { PartyOpeningInput, PartySaveInput } from '@/data/parties/partyRepository';
import type { ColumnRecord } from '@/data/store/sql';
import { hasGstin } from '@/domain/gst/buyer';
import { stateFromGstin } from '@/domain/gst/gstin';
import { isGstStateCode } from '@/domain/gst/stateCodes';
import { type CustomFieldRule, customValuesToStore } from '../../shared/customFields/customValues';
import { changedOpening } from '../../shared/editing/changedOpening';
import { countedPaise, toInt, toPaise } from '../../shared/values/paiseText';
import type { PartyForm } from './partyForm';

/** The parts of the form that the settings show. Stored values of hidden parts are not changed. */
interface Shown {
  readonly group?: boolean;
  readonly status?: boolean;
  readonly creditLimit?: boolean;
  readonly shipping?: boolean;
}

const shippingOf = (form: PartyForm): StoredAddress[] =>
  form.shipping.map(addressJson).filter((address) => Object.keys(address).length > 0);

/** The columns of the party's row. The form must be valid. */
export function partyFormToFields(form: PartyForm, isNew: boolean, shown: Shown = {}): ColumnRecord {
  const { group = true, status = true, creditLimit = true, shipping = true } = shown;
  const gstin = hasGstin(form.gstType) ? form.gstin.trim().toUpperCase() : '';
  const state = form.gstType === 'overseas' ? '' : (stateFromGstin(gstin) ?? form.stateCode);
  const days = toInt(form.creditDays);
  const limit = form.creditLimitOn ? toPaise(form.creditLimit) : null;
  return {
    kind: form.kind,
    gst_type: form.gstType,
    name: form.name.trim(),
    phone: form.phone.trim(),
    email: form.email.trim(),
    gstin: gstin || null,
    state_code: isGstStateCode(state) ? state : null,
    billing_address: JSON.stringify(addressJson(form.billing)),
    credit_days: typeof days === 'number' ? days : 0,
    notes: form.notes.trim(),
    ...(shipping && { shipping_addresses: JSON.stringify(shippingOf(form)) }),
    ...(group && { group_id: form.groupId }),
    ...((status || isNew) && { is_active: form.isActive || !status ? 1 : 0 }),
    ...(creditLimit && { credit_limit_minor: typeof limit === 'bigint' ? Number(limit) : null }),
  };
}

export function partyOpeningInput(form: PartyForm): PartyOpeningInput {
  const paise = Math.max(0, Number(countedPaise(form.openingAmount)));
  return { side: form.openingSide, amountMinor: paise, asOf: form.openingAsOf };
}

export const partyCustomValues = (form: PartyForm, defs: readonly CustomFieldRule[]): CustomValues =>
  customValuesToStore(form.custom, defs);

const columnGroups = [['gst_type', 'gstin', 'state_code']];

/**
 * The changes that a save writes. `filled` is the form as it was loaded or last saved. If it is null, the party is new
 * and all values are written.
 */
export function partyChanges(
  filled: PartyForm | null,
  typed: PartyForm,
  defs: readonly CustomFieldRule[],
  shown?: Shown,
): Pick<PartySaveInput, 'fields' | 'shipping' | 'customFields' | 'opening'> {
  const [fields, customFields] = [partyFormToFields(typed, !filled, shown), partyCustomValues(typed, defs)];
  const opening = changedOpening(filled && partyOpeningInput(filled), partyOpeningInput(typed));
  if (!filled) return { fields, customFields, opening };
  // Includes the GSTIN of an unregistered party, which `partyFormToFields` leaves out: clearing an imported GSTIN must
  // count as a change.
  const stored = { ...partyFormToFields(filled, false, shown), gstin: filled.gstin.trim().toUpperCase() || null };
  const { shipping_addresses: shipping, ...changes } = changedColumns(stored, fields, columnGroups);
  return {
    fields: changes,
    shipping: shipping === undefined ? null : { filled: shippingOf(filled), typed: shippingOf(typed) },
    customFields: changedColumns(partyCustomValues(filled, defs), customFields),
    opening,
  };
}
