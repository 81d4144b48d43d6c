import type { PlainMessageId } from '@/core/messages/useT';

interface FieldMeta {
  readonly label: PlainMessageId;
  readonly help: PlainMessageId;
  /** Names the service's help text for this field, which replaces `help` if it exists. */
  readonly topic: string;
}

const field = (label: PlainMessageId, help: PlainMessageId, topic: string): FieldMeta => ({ label, help, topic });

export const partyFieldMeta = {
  name: field('parties_name', 'helpParty_name', 'name'),
  phone: field('parties_phone', 'helpParty_phone', 'phone'),
  kind: field('parties_kind', 'helpParty_kind', 'kind'),
  groupId: field('parties_group', 'helpParty_group', 'grouping'),
  isActive: field('parties_active', 'helpParty_active', 'status'),
  gstType: field('parties_gstType', 'helpParty_gstType', 'gst_type'),
  gstin: field('parties_gstin', 'helpParty_gstin', 'gstin'),
  stateCode: field('parties_state', 'helpParty_state', 'state'),
  email: field('parties_email', 'helpParty_email', 'email'),
  billingPincode: field('parties_pincode', 'helpParty_billingAddress', 'billing_address'),
  openingAmount: field('parties_openingBalance', 'helpParty_openingBalance', 'opening_balance'),
  openingSide: field('parties_openingSide', 'helpParty_openingBalance', 'opening_balance'),
  openingAsOf: field('parties_asOf', 'helpParty_openingBalance', 'opening_balance'),
  creditLimitOn: field('parties_creditLimit', 'helpParty_creditLimit', 'credit_limit'),
  creditLimit: field('parties_creditLimitAmount', 'helpParty_creditLimit', 'credit_limit'),
  creditDays: field('parties_creditDays', 'helpParty_creditDays', 'credit_days'),
  notes: field('parties_notes', 'helpParty_notes', 'notes'),
} as const;

export type PartyField = keyof typeof partyFieldMeta;

/** The section of the editor that shows each field. */
export const partyFieldSection: Readonly<Record<PartyField, 'main' | 'gst' | 'credit' | 'more'>> = {
  name: 'main',
  phone: 'main',
  kind: 'main',
  groupId: 'main',
  isActive: 'main',
  gstType: 'gst',
  gstin: 'gst',
  stateCode: 'gst',
  email: 'gst',
  billingPincode: 'gst',
  openingAmount: 'credit',
  openingSide: 'credit',
  openingAsOf: 'credit',
  creditLimitOn: 'credit',
  creditLimit: 'credit',
  creditDays: 'credit',
  notes: 'more',
};
