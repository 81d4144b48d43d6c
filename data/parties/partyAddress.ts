import { mergedList } from '@/domain/shared/mergedList';
import type { DbReader } from '../store/database';
import { jsonList } from '../store/jsonText';
import { str } from '../store/rowReaders';

/** The parts of an address as its form holds them. */
export interface AddressInput {
  readonly label?: string;
  readonly line1?: string;
  readonly line2?: string;
  readonly city?: string;
  readonly pincode?: string;
  readonly stateCode?: string;
}

/** A stored address as it is read back. */
export interface PartyAddress extends AddressInput {
  readonly line1: string;
}

/** The stored names of the parts, in the order in which they are written. */
const parts = [
  ['label', 'label'],
  ['line1', 'line1'],
  ['line2', 'line2'],
  ['city', 'city'],
  ['pincode', 'pincode'],
  ['stateCode', 'state_code'],
] as const;

export type StoredAddress = Partial<Record<(typeof parts)[number][1], string>>;

/** The address as parties store it: without its empty parts. */
export function addressJson(address: AddressInput): StoredAddress {
  return Object.fromEntries(
    parts.flatMap(([part, stored]) => {
      const value = address[part]?.trim();
      return value ? [[stored, value]] : [];
    }),
  );
}

/** Null for an address with nothing in it, and for whatever else other versions of the app may have left there. */
export function toAddress(stored: unknown): PartyAddress | null {
  if (typeof stored !== 'object' || stored === null) return null;
  const values = stored as Readonly<Record<string, unknown>>;
  const found = parts.flatMap(([part, name]) => (typeof values[name] === 'string' ? [[part, values[name]]] : []));
  return found.some(([, value]) => value !== '') ? { line1: '', ...Object.fromEntries(found) } : null;
}

/** What someone made of a party's delivery addresses: as their form was filled, and as it is now. */
export interface AddressListEdit {
  readonly filled: readonly StoredAddress[];
  readonly typed: readonly StoredAddress[];
}

/** Addresses have no ids: two with the same parts are one, and one that was changed is another. */
const addressKey = (stored: unknown) => JSON.stringify(addressJson(toAddress(stored) ?? {}));

/** The column as it is once the change is applied to the addresses that are stored by now. */
export async function editedAddresses(tx: DbReader, partyId: string, { filled, typed }: AddressListEdit) {
  const party = await tx.get('SELECT shipping_addresses FROM parties WHERE id = ?', [partyId]);
  return JSON.stringify(mergedList<unknown>(filled, typed, jsonList(str(party, 'shipping_addresses')), addressKey));
}
