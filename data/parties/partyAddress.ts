import { mergedList } from '@/domain/shared/mergedList';
import type { DbReader } from '../store/database';
import { jsonList } from '../store/jsonText';
import { str } from '../store/rowReaders';

/** The parts of an address, as in the address form. */
export interface AddressInput {
  readonly label?: string;
  readonly line1?: string;
  readonly line2?: string;
  readonly city?: string;
  readonly pincode?: string;
  readonly stateCode?: string;
}

/** An address read from the database. */
export interface PartyAddress extends AddressInput {
  readonly line1: string;
}

/** Each field with its name in the stored JSON, in the order of the JSON. */
const parts = [
  ['label', 'label'],
  ['line1', 'line1'],
  ['line2', 'line2'],
  ['city', 'city'],
  ['pincode', 'pincode'],
  ['stateCode', 'state_code'],
] as const;

export type StoredAddress = Partial<Record<(typeof parts)[number][1], string>>;

/** Converts an address to its stored form, without empty parts. */
export function addressJson(address: AddressInput): StoredAddress {
  return Object.fromEntries(
    parts.flatMap(([part, stored]) => {
      const value = address[part]?.trim();
      return value ? [[stored, value]] : [];
    }),
  );
}

/** Reads a stored address. Returns null if it is empty, or if another version of the app has stored something else. */
export function toAddress(stored: unknown): PartyAddress | null {
  if (typeof stored !== 'object' || stored === null) return null;
  const values = stored as Readonly<Record<string, unknown>>;
  const filledParts = parts.flatMap(([part, name]) => (typeof values[name] === 'string' ? [[part, values[name]]] : []));
  return filledParts.some(([, value]) => value !== '') ? { line1: '', ...Object.fromEntries(filledParts) } : null;
}

/** A user's change of a party's delivery addresses: the list when the form was opened, and the list now. */
export interface AddressListEdit {
  readonly filled: readonly StoredAddress[];
  readonly typed: readonly StoredAddress[];
}

/** Addresses have no ids, so they are compared by their contents. A changed address counts as a new one. */
const addressKey = (stored: unknown) => JSON.stringify(addressJson(toAddress(stored) ?? {}));

/**
 * Merges a user's change into the stored addresses, which another device may have changed since the form was opened.
 * Returns the new JSON for the column.
 */
export async function editedAddresses(tx: DbReader, partyId: string, { filled, typed }: AddressListEdit) {
  const party = await tx.get('SELECT shipping_addresses FROM parties WHERE id = ?', [partyId]);
  return JSON.stringify(mergedList<unknown>(filled, typed, jsonList(str(party, 'shipping_addresses')), addressKey));
}
