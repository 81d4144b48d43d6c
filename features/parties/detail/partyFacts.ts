import { stateName } from '@/core/messages/gstNames';
import type { PlainMessageId, T } from '@/core/messages/useT';
import type { PartyListRow } from '@/data/parties/partyList';
import type { PartyOpeningState } from '@/data/parties/partyRepository';
import type { PaymentKind } from '@/data/payments/payment';
import { balanceView, rupees } from '../balanceView';
import { addressLine, dialable } from '../partyContact';
import { gstTypeLabel, kindLabel } from '../partyLabels';
import type { PartySettings } from '../partySettings';

function headerFields(party: PartyListRow, t: T) {
  const fields: { readonly label: PlainMessageId; readonly value: string }[] = [
    { label: 'ptx_phone', value: party.phone },
    { label: 'ptx_email', value: party.email },
    { label: 'ptx_gstin', value: party.gstin ?? '' },
    { label: 'ptx_billingAddress', value: addressLine(party.billingAddress, t) },
  ];
  return fields.filter(({ value }) => value.trim() !== '');
}

/**
 * The kinds of payment to offer, the more likely one first. A customer to whom the shop owes money can pay more or get
 * a refund, and one who owes nothing can pay in advance.
 */
function paymentsOffered({ kind, balanceMinor }: PartyListRow): readonly PaymentKind[] {
  if (balanceMinor === 0n) return kind === 'both' ? ['in', 'out'] : [kind === 'supplier' ? 'out' : 'in'];
  const owed = balanceMinor > 0n ? 'in' : 'out';
  const usual = kind === 'customer' ? 'in' : kind === 'supplier' ? 'out' : owed;
  return usual === owed ? [owed] : [usual, owed];
}

/** The texts on a party's page. Fields that the settings switch off are left out even if they have a value. */
export function partyFacts(
  party: PartyListRow | null,
  settings: Pick<PartySettings, 'grouping' | 'shipping' | 'creditLimit'>,
  t: T,
) {
  const limit = party && settings.creditLimit ? party.creditLimitMinor : null;
  const addresses = party && settings.shipping ? party.shippingAddresses : [];
  return {
    balance: party && balanceView(party.balanceMinor),
    payments: party ? paymentsOffered(party) : [],
    kindLabel: party && kindLabel(party.kind),
    gstTypeLabel: party && gstTypeLabel(party.gstType),
    stateName: party && stateName(party.stateCode ?? '', t),
    dial: party && dialable(party.phone),
    headerFields: party ? headerFields(party, t) : [],
    shippingLines: addresses.map((address) => ({ label: address.label ?? '', line: addressLine(address, t) })),
    creditLimit: limit === null ? null : rupees(limit),
    overLimit: party !== null && limit !== null && party.balanceMinor > limit,
    groupName: party && settings.grouping ? party.groupName : null,
  };
}

export function openingView({ value, asOf }: PartyOpeningState) {
  return value && { ...balanceView(value.side === 'payable' ? -value.amountMinor : value.amountMinor), asOf };
}
